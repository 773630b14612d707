import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { BetaEligibilitySwitchService, FeatureSwitchService } from '@vandrel/framework/switches';
import { PayrollClientService } from '../services/payroll-client-service';
import type { PayrollState } from '../state/payroll-state';

/** The application that reads hours out of whatever a company has them in, and makes checks of them. */
export const importComponent = 'IntelligentTimeTrackingStandalone';

const importSwitch = 'PAYROLL_ITT_TOGGLE';

/** Whether the company takes part in trying it out. */
export async function loadBetaFlag(caid: string): Promise<boolean> {
  return (await inject(BetaEligibilitySwitchService).isBetaEligibilityTruthyOnClients([caid], 'PAYROLL_ITT', importSwitch)) ?? false;
}

/** Not for companies whose hours arrive from time keeping, or are distributed over jobs. */
export function shouldShowAIBanner({ client, payrollSecurity: security }: PayrollState, hasBetaFlag: boolean): boolean {
  const switches = inject(FeatureSwitchService);
  const products = inject(PayrollClientService);
  if (!client || !hasBetaFlag || !switches.isActive(importSwitch) || !findScreen('components', importComponent)) return false;
  if (switches.isActive('PAYROLL_ITT_MORE_OPTIONS_ENTRYPOINT') && (!security?.canSubmit() || security.hasAccessGroups())) return false;
  return !products.hasJCLD(client.displayId) && !products.hasQuonTime(client.displayId) && !products.hasSLD();
}
