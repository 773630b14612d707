import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { BetaEligibilitySwitchService, isSwitchedOn } from '@vandrel/framework/switches';
import { useEffect, useState } from 'react';
import { PayrollState } from '../state/payroll-state';
import { PayrollClientService } from './payroll-client-service';

/** The application that reads hours out of whatever a company has them in, and makes checks of them. */
export const timeImportComponentId = 'IntelligentTimeTrackingStandalone';

const importSwitch = 'PAYROLL_ITT_TOGGLE';
/** With this switch there is a way to it in a payroll that has been started, too. */
const entryPointSwitch = 'PAYROLL_ITT_MORE_OPTIONS_ENTRYPOINT';

/** Whether the company takes part in trying it out. */
export async function loadBetaFlag(caid: string): Promise<boolean> {
  return (await inject(BetaEligibilitySwitchService).isBetaEligibilityTruthyOnClients([caid], 'PAYROLL_ITT', importSwitch)) ?? false;
}

/** Not for companies whose hours arrive from time keeping, or are distributed over jobs. */
export function shouldShowAIBanner({ client, payrollSecurity: security }: PayrollState, hasBetaFlag: boolean): boolean {
  const products = inject(PayrollClientService);
  if (!client || !hasBetaFlag || !isSwitchedOn(importSwitch) || !findScreen('components', timeImportComponentId)) return false;
  if (isSwitchedOn(entryPointSwitch) && (!security?.canSubmit() || security.hasAccessGroups())) return false;
  return !products.hasJCLD(client.displayId) && !products.hasQuonTime(client.displayId) && !products.hasSLD();
}

/** For whoever comes by an address, which leads there also where no button does. */
export const mayImport = async (state: PayrollState): Promise<boolean> =>
  shouldShowAIBanner(state, await loadBetaFlag(state.client?.caid ?? ''));

/** For a payroll that is under way: a file may be corrected, and a voided check starts a payroll before anybody has chosen how. */
export function useMayImport(): boolean {
  const state = inject(PayrollState);
  const caid = state.client?.caid ?? '';
  const [hasBetaFlag, setHasBetaFlag] = useState(false);
  useEffect(() => {
    loadBetaFlag(caid).then(setHasBetaFlag, logAndSwallow('The import is not offered.'));
  }, [caid]);
  return isSwitchedOn(entryPointSwitch) && shouldShowAIBanner(state, hasBetaFlag);
}
