import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { BetaEligibilitySwitchService, isSwitchedOn } from '@vandrel/framework/switches';
import { useEffect, useState } from 'react';
import { PayrollState } from '../state/payroll-state';
import { PayrollClientService } from './payroll-client-service';

/** The application that imports hours from a company's files, and creates checks from them. */
export const timeImportComponentId = 'IntelligentTimeTrackingStandalone';

const importSwitch = 'PAYROLL_ITT_TOGGLE';
/** With this feature switch, the import is also offered after a payroll was started. */
const entryPointSwitch = 'PAYROLL_ITT_MORE_OPTIONS_ENTRYPOINT';

export async function loadBetaFlag(caid: string): Promise<boolean> {
  return (
    (await inject(BetaEligibilitySwitchService).isBetaEligibilityTruthyOnClients(
      [caid],
      'PAYROLL_ITT',
      importSwitch,
    )) ?? false
  );
}

/**
 * True if the import is offered. Companies that get hours from time keeping, or distribute them
 * over jobs, can't use it.
 */
export function shouldShowAIBanner(
  { client, payrollSecurity: security }: PayrollState,
  hasBetaFlag: boolean,
): boolean {
  const products = inject(PayrollClientService);
  const isInstalled = findScreen('components', timeImportComponentId) !== undefined;
  if (!client || !hasBetaFlag || !isSwitchedOn(importSwitch) || !isInstalled) return false;
  const maySubmitAll = security?.canSubmit() && !security.hasAccessGroups();
  if (isSwitchedOn(entryPointSwitch) && !maySubmitAll) return false;
  return (
    !products.hasJCLD(client.displayId) &&
    !products.hasQuonTime(client.displayId) &&
    !products.hasSLD()
  );
}

/**
 * True if the user may use the import. Checked when they open it by its URL, even if no button
 * leads there.
 */
export const mayImport = async (state: PayrollState): Promise<boolean> =>
  shouldShowAIBanner(state, await loadBetaFlag(state.client?.caid ?? ''));

/**
 * Returns true if the import is offered in a started payroll. The file may have been corrected. Or
 * a voided check has started the payroll before the user could choose how.
 */
export function useMayImport(): boolean {
  const state = inject(PayrollState);
  const caid = state.client?.caid ?? '';
  const [hasBetaFlag, setHasBetaFlag] = useState(false);
  useEffect(() => {
    loadBetaFlag(caid).then(setHasBetaFlag, logAndSwallow('The import is not offered.'));
  }, [caid]);
  return isSwitchedOn(entryPointSwitch) && shouldShowAIBanner(state, hasBetaFlag);
}
