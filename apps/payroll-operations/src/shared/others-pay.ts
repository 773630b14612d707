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

type Stub = Partial<CheckStubDetails>;
/** It tells whether the user may have the check's document: hidden it is also where the service has left it out. */
const withNetPay = <S extends Stub>(stub: S): S => ({ ...stub, netPayAmount: stub.netPayAmount ?? null });

/** Others' checks for somebody who runs the payroll. Everybody sees their own. */
export async function othersStubs<T extends Stub | readonly Stub[]>(caid: string, stubs: T): Promise<T> {
  const rights = await rightsOrNone(caid, rightCodes);
  if (!rights.pay.isMasked) return stubs;
  return asSeen(rights, stub as Guards<T, 'pay'>, (Array.isArray(stubs) ? stubs.map(withNetPay) : withNetPay(stubs as Stub)) as T);
}
