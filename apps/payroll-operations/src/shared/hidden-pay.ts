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
 * Others' checks for somebody who runs the payroll. Everybody sees their own. Where pay is hidden, net pay is null also if the service has
 * left it out: that closes the check's document, too.
 */
export async function withHiddenPay<S extends Partial<CheckStubDetails>>(caid: string, stubs: readonly S[]): Promise<S[]> {
  const rights = await rightsOrNone(caid, rightCodes);
  const hidden = rights.pay.isMasked && { netPayAmount: null };
  return stubs.map((one) => ({ ...asSeen(rights, stub as Guards<S, 'pay'>, one), ...hidden }));
}
