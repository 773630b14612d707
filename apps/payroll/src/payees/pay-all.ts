import { inject } from '@vandrel/framework/injector';
import { changedMeanwhile } from '@vandrel/framework/known';
import type { ChecksItem } from '../model/checks-item';
import { QuickPayService } from '../services/pay-entry-services';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { hasRate } from '../time-cards/time-cards';
import type { PayAllAnswer, PayAllContext } from './drawer-contexts';

export type WhoIsPaid = 'unpaid' | 'changed' | 'all';

/** Whom standard pay would go to, as far as this page knows: the service has the last word. */
export interface Paid {
  /** Some may have a bonus or the like, which stays: they get a further check. */
  unpaid: readonly ChecksItem[];
  /** Their time cards have changed since their checks were filled in. */
  changed: readonly ChecksItem[];
  all: readonly ChecksItem[];
}

export function paidBy({ workerPK }: PayAllContext): Paid {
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

/** Nobody replaces pay that they were not told of, since a colleague has entered it meanwhile. */
async function lookForOthersPay(pks: readonly string[]): Promise<void> {
  const wanted = new Set(pks);
  const payees = inject(PayrollState).payeeList.filter(({ id }) => wanted.has(id));
  /** Nothing, extra pay, or all. */
  const standingOf = ({ totals, isUnpaid }: ChecksItem) => (isUnpaid ? Math.min(totals.checkCount, 1) : 2);
  const before = payees.map(standingOf);
  await inject(PayEntryStateManager).reload();
  if (payees.some((item, at) => standingOf(item) > before[at]!)) throw changedMeanwhile();
}

/** Whose hours have been taken over meanwhile, such as by a first try whose answer was lost, keeps what was entered since. */
async function stillChanged(pks: readonly string[]): Promise<string[]> {
  const wanted = new Set(pks);
  const isChanged = ({ isTimeCardChanged }: ChecksItem) => isTimeCardChanged;
  const changed = inject(PayrollState).payeeList.filter((item) => wanted.has(item.id) && isChanged(item));
  await inject(PayEntryStateManager).reload();
  return changed.filter(isChanged).map(({ id }) => id);
}

/**
 * Pays those whose keys these are. Without any the service would pay whoever it has by then, also people whom nobody has seen here.
 * Resolves with nothing when another payroll has been opened meanwhile.
 */
export async function payAll(who: WhoIsPaid, chosen: readonly string[], { payPeriod }: PayAllContext): Promise<PayAllAnswer | undefined> {
  const state = inject(PayrollState);
  const entry = inject(PayEntryStateManager);
  const { key } = state;
  if (who === 'all') await lookForOthersPay(chosen);
  const pks = who === 'changed' ? await stillChanged(chosen) : chosen;
  // Without any key, the service would pay everybody.
  if (pks.length === 0) return { success: true };
  const answer = await inject(QuickPayService).payStandard(payPeriod, pks, { isForUnpaid: who === 'unpaid', isBrief: true });
  if (!state.isOpen(key)) return undefined;
  void entry.receivePaidPayees(answer);
  // Some had been paid already: by somebody else, or by a first try whose answer was lost.
  if (answer.payees.length < pks.length) void entry.lookAgain();
  return { success: true };
}
