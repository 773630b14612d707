import { Action } from '@vandrel/framework/action';
import { openDrawer } from '@vandrel/framework/drawers';
import { GlobalStateService, isAppAvailable } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { placeOf } from '@vandrel/framework/place';
import { keepScreenState, openAppWithTrail } from '@vandrel/framework/way-back';
import { accountNumberOf } from '@vandrel/payroll/account-number';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import type { CheckStubRecord } from '@vandrel/payroll/records';
import { appIds } from '../shared/app-ids';
import { toPayeeDisplay } from '../shared/payees';
import type { VoidCheckContext } from '../void-check/void-check-controller';

export interface StubDrawerContext {
  caid: string;
  stubId: string;
  /** True if the user runs payroll, and it isn't their own check. */
  isAdmin: boolean;
}

export const openStub = (context: StubDrawerContext): void =>
  openDrawer('vandrel.app.payroll.drawer.checkStub', context);

const documentAction = new Action((caid: string, { id, checkNumber }: CheckStubRecord) => {
  // The check number is only used in the name of the file.
  const parameters = { clientId: accountNumberOf(caid), stubId: id, checkNumber };
  return processedCheckService.stubDocument(parameters);
});
export const openDocument = documentAction.run;
/**
 * False if the net pay is hidden from the user. Amounts can't be removed from a PDF, so they don't
 * get the file at all.
 */
export const canOpenDocument = ({ netPayAmount }: CheckStubRecord): boolean =>
  netPayAmount !== null;

/**
 * If the service doesn't say whether the check can be voided, a paid check can be tried. The
 * voiding screen then finds out.
 */
export const canVoid = ({ isVoidable, status, payee }: CheckStubRecord) =>
  (isVoidable ?? status === 'PAID') &&
  toPayeeDisplay(payee).id !== '' &&
  isAppAvailable(appIds.VOID_CHECK);

/**
 * The name under which a screen stores its open check, so that it is open again when the user comes
 * back.
 */
export const keptStubKey = 'stub';

/** Opens the screen that voids a check. Its back link leads to this check again. */
export function openVoidCheck(stub: CheckStubRecord, source: VoidCheckContext['source']): void {
  const state = inject(GlobalStateService);
  keepScreenState(keptStubKey, placeOf(state.getState().app?.id ?? ''), stub.id);
  const context: VoidCheckContext = {
    source,
    payee: toPayeeDisplay(stub.payee),
    check: { stubId: stub.id, checkDate: stub.checkDate ?? null },
  };
  openAppWithTrail('stubs.title', { app: appIds.VOID_CHECK }, context);
}
