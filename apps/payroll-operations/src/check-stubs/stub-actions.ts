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
  /** Who looks at it runs the payroll, and is not the one who was paid. */
  isAdmin: boolean;
}

export const openStub = (context: StubDrawerContext): void => openDrawer('vandrel.app.payroll.drawer.checkStub', context);

const opening = new Action((caid: string, { id, checkNumber }: CheckStubRecord) => {
  // Its number is for the file's name alone.
  const asked = { clientId: accountNumberOf(caid), stubId: id, checkNumber };
  return processedCheckService.stubDocument(asked);
});
export const openDocument = opening.run;
/** Nothing can be taken out of it: whoever may not see what somebody is paid doesn’t get it. */
export const canOpenDocument = ({ netPayAmount }: CheckStubRecord): boolean => netPayAmount !== null;

/** Where the service doesn't say whether it can be voided, the screen that does it finds out. */
export const canVoid = ({ isVoidable, status, payee }: CheckStubRecord) =>
  (isVoidable ?? status === 'PAID') && toPayeeDisplay(payee).id !== '' && isAppAvailable(appIds.VOID_CHECK);

/** Under this name a screen keeps the check that somebody comes back to. */
export const keptStubKey = 'stub';

/** The way back leads to the check. */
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
