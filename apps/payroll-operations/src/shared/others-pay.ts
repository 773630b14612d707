import { asSeen, type Guards, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import type { CheckStubDetails, CheckStubLine } from '@vandrel/payroll/records';

const line: Guards<CheckStubLine, 'pay'> = { amount: 'pay', yearToDate: 'pay' };
const stub: Guards<CheckStubDetails, 'pay'> = {
  netPayAmount: 'pay',
  grossAmount: 'pay',
  taxAmount: 'pay',
  deductionAmount: 'pay',
  earnings: line,
  taxes: line,
  deductions: line,
};

/** Others' checks for somebody who runs the payroll. Everybody sees their own. */
export const othersStubs = async <T extends Partial<CheckStubDetails> | readonly Partial<CheckStubDetails>[]>(
  caid: string,
  stubs: T,
): Promise<T> => asSeen(await rightsOrNone(caid, rightCodes), stub as Guards<T, 'pay'>, stubs);
