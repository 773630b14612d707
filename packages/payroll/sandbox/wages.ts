import type { CheckRecord, PayComponentRecord } from '../src/records/records';
import { payComponent, salaryId } from './companies/catalogue';

/**
 * Returns the earnings that were entered. Zero counts as an entry, and means no hours. Unpaid hours
 * are left out.
 */
export const enteredEarningsOf = ({ payComponents }: CheckRecord): PayComponentRecord[] =>
  payComponents.filter(
    ({ kind, memoOnly, hours, units, amount, overrideAmount }) =>
      kind === 'earning' &&
      !memoOnly &&
      [hours, units, amount, overrideAmount].some((figure) => figure !== null),
  );

/** True for pay for hours or work, including time off. False for extras such as a bonus. */
export const isWage = ({ kind, payRateTypeId, reportCode }: PayComponentRecord): boolean =>
  kind === 'earning' &&
  (payRateTypeId !== 'AMOUNT' || reportCode === payComponent(salaryId)!.reportCode);
export const paysWages = (check: CheckRecord): boolean => enteredEarningsOf(check).some(isWage);
