import { sum } from 'es-toolkit';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { punchSources, punchTypes, serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { TimeTotals } from '../../src/operations/hub';

const hour = 3600;
const week = { fromDate: '2026-03-02T00:00:00.000', toDate: '2026-03-08T23:59:59.999' };
const at = (time: string) => new Date(`2026-03-05T${time}:00-05:00`);

/** Returns the totals of the bakery's week on Thursday at ten. */
async function loadWeek({ hasBakerSinceFour }: { hasBakerSinceFour: boolean }) {
  const { world, company } = signIn('admin');
  const bakery = world.company(company.caid)!;
  const book = world.book('time', bakery);
  world.setClock(at('04:00'));
  const workDetails = {
    LaborLevelDetailID: 111,
    JobCostingDetailID: -1,
    LaborDistributionDetailID: -1,
  };
  if (hasBakerSinceFour)
    book.punch(bakery.people[0]!, {
      ...workDetails,
      type: punchTypes.CLOCK_IN,
      source: punchSources.EMPLOYEE_STAGE,
    });
  world.setClock(at('10:00'));
  const account = timeAccount(company);
  const totals = (await account.call('ADMIN.HUB.GET_TIME_TOTALS', week)) as TimeTotals;
  const days = await account.call('ADMIN.HUB.GET_TIME_TOTALS_BY_DAY', week);
  // The names of these fields differ between services, but their order doesn't.
  const [worked, planned] = Object.values(days).filter(Array.isArray);
  return {
    totals,
    secondsOnThursday: worked![3]!,
    earningsOnThursday: days.totalEarnings![3]!,
    plannedSeconds: sum(planned!),
  };
}

test('Employees who are still clocked in already count toward the week’s hours and costs', async () => {
  const without = await loadWeek({ hasBakerSinceFour: false });
  const withBaker = await loadWeek({ hasBakerSinceFour: true });
  const { totals } = withBaker;
  // The clock of the sandbox runs on between the two requests, so the values are only nearly the
  // same.
  const secondsAdded = totals.totalActualSeconds - without.totals.totalActualSeconds;
  expect(secondsAdded / hour).toBeCloseTo(6, 1);
  expect(totals.totalRegularSeconds + totals.totalOvertimeSeconds).toBe(totals.totalActualSeconds);
  const secondsAddedOnThursday = withBaker.secondsOnThursday - without.secondsOnThursday;
  expect(secondsAddedOnThursday / hour).toBeCloseTo(6, 1);
  const hourlyPay = 24.5;
  const earningsAdded = withBaker.earningsOnThursday - without.earningsOnThursday;
  expect(earningsAdded).toBeCloseTo(6 * hourlyPay, -1);
  expect(withBaker.plannedSeconds).toBe(totals.totalScheduledSeconds);
});

test('An employee can’t see the company’s total hours', async () => {
  const { company } = signIn('employee');
  await expect(timeAccount(company).call('ADMIN.HUB.GET_TIME_TOTALS', week)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
});
