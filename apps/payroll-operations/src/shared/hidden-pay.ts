import { asSeen, type Guards, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import type { CheckStubDetails, CheckStubLine } from '@vandrel/payroll/records';

const lineGuards: Guards<CheckStubLine, 'pay'> = { amount: 'pay', yearToDate: 'pay' };
const stubGuards: Guards<Partial<CheckStubDetails>, 'pay'> = {
  grossAmount: 'pay',
  taxAmount: 'pay',
  deductionAmount: 'pay',
  earnings: lineGuards,
  taxes: lineGuards,
  deductions: lineGuards,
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
  const guards = stubGuards as Guards<S, 'pay'>;
  const seenStubs = stubs.map((stub) => asSeen(rights, guards, stub));
  if (!rights.pay.isMasked) return seenStubs;
  return seenStubs.map((stub) => ({ ...stub, netPayAmount: null }));
}
