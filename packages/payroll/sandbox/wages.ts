import type { CheckRecord, PayComponentRecord } from '../src/records/records';
import { payComponent, salaryId } from './companies/catalogue';

/** Earnings that somebody has entered. Zero is an entry, too: whoever is to get no hours has it. What is only noted pays nothing. */
export const enteredEarningsOf = ({ payComponents }: CheckRecord): PayComponentRecord[] =>
  payComponents.filter(
    ({ kind, memoOnly, hours, units, amount, overrideAmount }) =>
      kind === 'earning' && !memoOnly && [hours, units, amount, overrideAmount].some((figure) => figure !== null),
  );

/** It pays for time or work, also for time off. All else, such as a bonus, comes on top of that. */
export const isWage = ({ kind, payRateTypeId, reportCode }: PayComponentRecord): boolean =>
  kind === 'earning' && (payRateTypeId !== 'AMOUNT' || reportCode === payComponent(salaryId)!.reportCode);
export const paysWages = (check: CheckRecord): boolean => enteredEarningsOf(check).some(isWage);
