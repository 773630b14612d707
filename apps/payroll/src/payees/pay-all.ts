import { inject } from '@vandrel/framework/injector';
import { changedMeanwhileError } from '@vandrel/framework/known-record';
import { isSameTotal, type PayrollPayee } from '../model/payroll-payee';
import { QuickPayService } from '../services/pay-entry-services';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { hasRate } from '../time-cards/time-cards';
import type { PayAllAnswer, PayAllContext } from './drawer-contexts';

export type WhoIsPaid = 'unpaid' | 'changed' | 'all';

/**
 * The payees who can get standard pay, as far as this page knows. The service makes the final
 * decision.
 */
export interface PayAllCandidates {
  /**
   * Payees without regular pay. If they have a bonus, it is kept, and they get an additional check.
   */
  unpaid: readonly PayrollPayee[];
  /** Payees whose time cards have changed since their checks were filled in. */
  changed: readonly PayrollPayee[];
  all: readonly PayrollPayee[];
}

export function payAllCandidatesOf({
  workerPK,
}: Pick<PayAllContext, 'workerPK'>): PayAllCandidates {
  const payees = inject(PayrollState).payeeList;
  const listedIds = new Set(workerPK);
  const isListed = ({ id }: PayrollPayee) => listedIds.size === 0 || listedIds.has(id);
  // Payees without a rate can't get standard pay.
  const all = payees.filter((payee) => payee.worker && hasRate(payee.worker) && isListed(payee));
  return {
    all,
    unpaid: all.filter(({ isUnpaid }) => isUnpaid),
    changed: all.filter(({ isTimeCardChanged }) => isTimeCardChanged),
  };
}

/**
 * Returns who should still be paid, with the latest data. It excludes payees who were paid
 * meanwhile, for example by a first request whose response was lost. So nobody is paid twice, and
 * no entries are replaced that the user hasn't seen.
 */
async function findPayeesToPay(
  who: WhoIsPaid,
  chosenIds: readonly string[],
): Promise<readonly string[]> {
  const state = inject(PayrollState);
  const chosen = new Set(chosenIds);
  const payees = state.payeeList.filter(({ id }) => chosen.has(id));
  const totalsBefore = payees.map(({ totals }) => totals);
  await inject(PayEntryStateManager).mustBeCurrent();
  if (who !== 'all') return payAllCandidatesOf({ workerPK: chosenIds })[who].map(({ id }) => id);
  const isPayChanged = payees.some(
    ({ totals }, index) => totals.checkCount > 0 && !isSameTotal(totals, totalsBefore[index]!),
  );
  if (isPayChanged) throw changedMeanwhileError();
  return chosenIds;
}

/**
 * Enters standard pay for the chosen payees. The keys must be sent, because without them the
 * service would pay everybody, including people who were added meanwhile. Resolves with undefined
 * if another payroll was opened.
 */
export async function payAll(
  who: WhoIsPaid,
  chosenIds: readonly string[],
  { payPeriod }: PayAllContext,
): Promise<PayAllAnswer | undefined> {
  const state = inject(PayrollState);
  const entry = inject(PayEntryStateManager);
  const { key } = state;
  // Without keys, the service would pay everybody.
  if (chosenIds.length === 0) return { success: true };
  const pks = await findPayeesToPay(who, chosenIds);
  if (pks.length === 0) return { success: true };
  const answer = await inject(QuickPayService).payStandard(payPeriod, pks, {
    isForUnpaid: who === 'unpaid',
    isBrief: true,
  });
  if (!state.isOpen(key)) return undefined;
  void entry.receivePaidPayees(answer);
  return { success: true };
}
