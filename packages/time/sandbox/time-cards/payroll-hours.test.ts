import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { approvalRoles, employeeFilterTypes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';

test('once a time card is approved, payroll pays its hours and adjustments; of one that lacks a punch, none', async () => {
  const { world, company, fetch } = signIn('admin');
  // Nobody is at work.
  world.setClock(new Date('2026-03-15T23:30:00-04:00'));
  const account = timeAccount(company);
  const bakery = world.company('A10071')!;
  const payroll = world.book('payroll', bakery);
  const payPeriod = payroll.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const { startDate, endDate, primaryId } = payPeriod;
  const { Employees: cards = [] } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
    FromDate: `${startDate.day}T00:00:00`,
    ToDate: `${endDate.day}T23:59:59`,
    UserSearchString: '',
    CustomLayoutID: -1,
    EmployeeFilterTypes: [employeeFilterTypes.UNSPECIFIED],
    EmployeeCustomFilterId: 0,
    SelectedOrgFilterIds: [],
    SelectedEmployeeStatusFilterIds: [],
    IncludedEmployeesUserIds: [],
    ItemsPerPage: 100,
    PageNumber: 1,
    SortAscending: true,
  });
  await account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', {
    managerApprovalRole: approvalRoles.ADMIN,
    approveActions: ['APPROVE_TIMECARD', 'APPROVE_PAY_ADJUSTMENT'],
    empIdAndHashDict: Object.fromEntries(cards.map(({ UserID, HashCode }) => [UserID, HashCode!])),
    fromDateNoTZ: `${startDate.day}T00:00:00.000Z`,
    toDateNoTZ: `${endDate.day}T00:00:00.000Z`,
  });

  const address = `/payroll-rem/quickpayroll/autopay/${primaryId.entityKey}?cltacctnbrs=ca:0071 4482`;
  await fetch(address, { method: 'POST', body: '{}' });
  const byHour = bakery.people.filter(({ pay }) => pay.type === 'hourly').map(({ employeeNumber }) => employeeNumber);
  const paid = payroll.payeesOf(payPeriod).flatMap((payee) => {
    const { employeeNumber: number = '' } = payee.person ?? {};
    const hours = Number(payroll.totalsOf(payPeriod, [payee]).hours);
    return byHour.includes(number) && hours > 0 ? [[number, hours]] : [];
  });
  const worked = cards.flatMap(({ EmpIdentifier: number, MissingPunchCount, SumShiftTotalPaidSecs: seconds = 0 }) =>
    byHour.includes(number!) && MissingPunchCount === 0 && seconds > 0 ? [[number, expect.closeTo(seconds / 3600, 1)]] : [],
  );
  expect(worked.length).toBeGreaterThan(10);
  expect(paid).toEqual(worked);

  const lines = payroll
    .allChecks(payPeriod)
    .flatMap(({ payee, check }) => check.payComponents.map(({ name, amount }) => [payee.person?.lastName, name, amount]));
  expect(lines).toContainEqual(['Bennett', 'Tool allowance', 17.5]);
  // He didn't come on March 10, and had asked for no time off.
  const absent = bakery.people.find(({ lastName }) => lastName === 'Dubois')!;
  const punched = world.book('time', bakery).paidOn(absent, startDate.day!, endDate.day!) / 3600;
  expect(paid).toContainEqual([absent.employeeNumber, expect.closeTo(punched, 1)]);
  // A contractor has no time card, though he drives, too.
  const driver = bakery.people.find(({ lastName }) => lastName === 'Farouk')!;
  expect(world.book('time', bakery).approvedPay(driver, '2026-03-12', '2026-03-12')).toBeUndefined();
});
