import { inject } from '@vandrel/framework/injector';
import { changedMeanwhileError } from '@vandrel/framework/known-record';
import { isSameTotal, type PayrollPayee } from '../model/payroll-payee';
import { QuickPayService } from '../services/pay-entry-services';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { hasRate } from '../time-cards/time-cards';
import type { PayAllAnswer, PayAllContext } from './drawer-contexts';

export type WhoIsPaid = 'unpaid' | 'changed' | 'all';

/** Whom standard pay would go to, as far as this page knows: the service has the last word. */
export interface PayAllCandidates {
  /** Some may have a bonus or the like, which stays: they get a further check. */
  unpaid: readonly PayrollPayee[];
  /** Their time cards have changed since their checks were filled in. */
  changed: readonly PayrollPayee[];
  all: readonly PayrollPayee[];
}

export function payAllCandidatesOf({ workerPK }: Pick<PayAllContext, 'workerPK'>): PayAllCandidates {
  const payees = inject(PayrollState).payeeList;
  const keys = new Set(workerPK);
  // Without a rate there is nothing to pay.
  const all = payees.filter(({ id, worker }) => worker && hasRate(worker) && (keys.size === 0 || keys.has(id)));
  return {
    all,
    unpaid: all.filter(({ isUnpaid }) => isUnpaid),
    changed: all.filter(({ isTimeCardChanged }) => isTimeCardChanged),
  };
}

/**
 * As things stand by now. Whoever has been paid meanwhile, such as by a first try whose answer was lost, isn’t paid twice, and keeps what was
 * entered since. Nobody replaces pay that they were not told of.
 */
async function stillToPay(who: WhoIsPaid, chosen: readonly string[]): Promise<readonly string[]> {
  const state = inject(PayrollState);
  const wanted = new Set(chosen);
  const payees = state.payeeList.filter(({ id }) => wanted.has(id));
  const before = payees.map(({ totals }) => totals);
  await Promise.all([inject(PayEntryStateManager).reload(), state.mustBeOpen()]);
  if (who !== 'all') return payAllCandidatesOf({ workerPK: chosen })[who].map(({ id }) => id);
  if (payees.some(({ totals }, at) => totals.checkCount > 0 && !isSameTotal(totals, before[at]!))) throw changedMeanwhileError();
  return chosen;
}

/**
 * Pays those whose keys these are. Without any the service would pay whoever it has by then, also people whom nobody has seen here.
 * Resolves with nothing when another payroll has been opened meanwhile.
 */
export async function payAll(who: WhoIsPaid, chosen: readonly string[], { payPeriod }: PayAllContext): Promise<PayAllAnswer | undefined> {
  const state = inject(PayrollState);
  const entry = inject(PayEntryStateManager);
  const { key } = state;
  // Without any key, the service would pay everybody.
  if (chosen.length === 0) return { success: true };
  const pks = await stillToPay(who, chosen);
  if (pks.length === 0) return { success: true };
  const answer = await inject(QuickPayService).payStandard(payPeriod, pks, { isForUnpaid: who === 'unpaid', isBrief: true });
  if (!state.isOpen(key)) return undefined;
  void entry.receivePaidPayees(answer);
  return { success: true };
}
