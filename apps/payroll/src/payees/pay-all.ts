import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { ChecksItem } from '../model/checks-item';
import { QuickPayService } from '../services/pay-entry-services';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import type { PayAllAnswer, PayAllContext } from './drawer-contexts';

export type WhoIsPaid = 'unpaid' | 'all';

/** Whom standard pay would go to, as far as this page knows: the service has the last word. */
export interface Paid {
  unpaid: readonly ChecksItem[];
  all: readonly ChecksItem[];
  /** Nobody has entered what they are paid by. */
  unrated: readonly ChecksItem[];
}

export const isOnLeave = ({ worker }: ChecksItem) => worker?.employmentStatusType?.name === 'Inactive';

/** Where the user may not see rates, nobody knows whether there is one. */
const hasRate = ({ worker }: ChecksItem) => worker?.allPayRates === null || Object.keys(worker?.allPayRates ?? {}).length > 0;

export function paidBy({ workerPK }: PayAllContext, payees = inject(PayrollState).payeeList): Paid {
  const keys = new Set(workerPK);
  const workers = payees.filter((item) => item.worker && (keys.size === 0 || keys.has(item.id)));
  const all = workers.filter(hasRate);
  return { all, unpaid: all.filter(({ totals }) => totals.checkCount === 0), unrated: workers.filter((item) => !hasRate(item)) };
}

/** Resolves with nothing when another payroll has been opened meanwhile. */
export async function payAll(who: WhoIsPaid, context: PayAllContext): Promise<PayAllAnswer | undefined> {
  const { workerPK, payPeriod } = context;
  const state = inject(PayrollState);
  const entry = inject(PayEntryStateManager);
  const { key } = state;
  const expected = paidBy(context)[who].length;
  const answer = await inject(QuickPayService).payStandard(payPeriod, workerPK, { isForUnpaid: who === 'unpaid', isBrief: true });
  if (!state.isOpen(key)) return undefined;
  void entry.receivePaidPayees(answer);
  // Some had been paid already: by somebody else, or by a first try whose answer was lost.
  if (answer.payees.length < expected) void entry.reload().catch(logAndSwallow('The payees were not loaded again.'));
  return { success: true };
}
