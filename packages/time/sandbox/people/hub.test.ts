import { sum } from 'es-toolkit';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { punchSources, punchTypes, statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { TimeTotals } from '../../src/operations/hub';

const hour = 3600;
const week = { fromDate: '2026-03-02T00:00:00.000', toDate: '2026-03-08T23:59:59.999' };
const at = (time: string) => new Date(`2026-03-05T${time}:00-05:00`);

/**
 * Returns the totals of the bakery's week on Thursday at ten. Its baker has been working since
 * four, or hasn't come.
 */
async function weekOfBakery(isAtWork: boolean) {
  const { world, company } = signIn('admin');
  const bakery = world.company(company.caid)!;
  const book = world.book('time', bakery);
  world.setClock(at('04:00'));
  const where = { LaborLevelDetailID: 111, JobCostingDetailID: -1, LaborDistributionDetailID: -1 };
  if (isAtWork)
    book.punch(bakery.people[0]!, {
      ...where,
      type: punchTypes.CLOCK_IN,
      source: punchSources.EMPLOYEE_STAGE,
    });
  world.setClock(at('10:00'));
  const account = timeAccount(company);
  return {
    totals: await account.call('ADMIN.HUB.GET_TIME_TOTALS', week),
    days: await account.call('ADMIN.HUB.GET_TIME_TOTALS_BY_DAY', week),
  };
}

test('Employees who are still clocked in already count toward the week’s hours and costs', async () => {
  const without = await weekOfBakery(false);
  const together = await weekOfBakery(true);
  // The clock of the sandbox runs on between the two requests, so the values are only nearly the
  // same.
  const [before, now] = [without, together].map(({ totals }) => totals as TimeTotals) as [
    TimeTotals,
    TimeTotals,
  ];
  expect((now.totalActualSeconds - before.totalActualSeconds) / hour).toBeCloseTo(6, 1);
  expect(now.totalRegularSeconds + now.totalOvertimeSeconds).toBe(now.totalActualSeconds);
  const [workedBefore] = Object.values(without.days).filter(Array.isArray);
  const [worked, planned] = Object.values(together.days).filter(Array.isArray);
  expect((worked![3]! - workedBefore![3]!) / hour).toBeCloseTo(6, 1);
  expect(together.days.totalEarnings![3]! - without.days.totalEarnings![3]!).toBeCloseTo(
    6 * 24.5,
    -1,
  );
  expect(sum(planned!)).toBe(now.totalScheduledSeconds);
});

test('An employee can’t see the company’s total hours', async () => {
  const asked = timeAccount(signIn('employee').company).call('ADMIN.HUB.GET_TIME_TOTALS', week);
  await expect(asked).rejects.toMatchObject({ statusCode: statusCodes.ACCESS_DENIED });
});
