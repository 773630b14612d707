import { asSeen, type Guards, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import type { CheckStubDetails, CheckStubLine } from '@vandrel/payroll/records';

const line: Guards<CheckStubLine, 'pay'> = { amount: 'pay', yearToDate: 'pay' };
const stub: Guards<Partial<CheckStubDetails>, 'pay'> = {
  grossAmount: 'pay',
  taxAmount: 'pay',
  deductionAmount: 'pay',
  earnings: line,
  taxes: line,
  deductions: line,
};

/**
 * Removes the amounts that the user may not see from other employees' checks. Where pay is hidden,
 * the net pay is always `null`, as this also blocks the check's PDF.
 */
export async function withHiddenPay<S extends Partial<CheckStubDetails>>(
  caid: string,
  stubs: readonly S[],
): Promise<S[]> {
  const rights = await rightsOrNone(caid, rightCodes);
  const hidden = rights.pay.isMasked && { netPayAmount: null };
  return stubs.map((one) => ({ ...asSeen(rights, stub as Guards<S, 'pay'>, one), ...hidden }));
}
