import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { Answer, CheckStubDetails, CheckStubRecord } from '@vandrel/payroll/records';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import type { ChatCheckStub } from '../src/records/chat';

const maxStubs = 3;

/**
 * Returns the user's latest check stubs, for a month such as "2026-11" or for any month. The data
 * comes from the payroll area of the sandbox.
 */
export function checkStubsOf(
  asked: SandboxUserRequest,
  company: Company,
  month = '',
): ChatCheckStub[] {
  const payroll = asked.world.areas.find(({ name }) => name === 'check-stubs');
  if (!payroll?.canAsk?.(asked.user, company)) return [];
  const ask = <T>(path: string, parameters: Record<string, string>): T => {
    const route = payroll.routes![`GET /payroll-rem/${path}`] as (asked: unknown) => Answer<T>;
    return route({ ...asked, company, parameters }).data;
  };
  const allStubs = ask<CheckStubRecord[]>('checkstubs', { own: 'true' });
  const stubs = allStubs.filter(({ status }) => status === 'PAID');
  const stubsOfMonth = stubs.filter(({ checkDate }) => checkDate?.startsWith(month));
  return stubsOfMonth.slice(0, maxStubs).map(({ id }) => {
    const details = ask<CheckStubDetails>('checkstubs/:stubId', { stubId: id });
    const { checkNumber, checkDate, startDate, endDate, netPayAmount, earnings } = details;
    const hours = (earnings ?? []).reduce(
      (sum, one) => sum.plus(new BigDecimal(one.hours ?? 0)),
      BigDecimal.ZERO,
    );
    return {
      checkNumber: checkNumber ?? '',
      checkDate: checkDate ?? undefined,
      startDate: startDate ?? undefined,
      endDate: endDate ?? undefined,
      netPay: netPayAmount ?? 0,
      hoursWorked: hours.toString(),
    };
  });
}
