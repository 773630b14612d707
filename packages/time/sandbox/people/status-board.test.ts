import { maxBy, sumBy } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { employmentStatuses, serviceStatusCodes, statusTypes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';

const hour = 3600;
const active = { UserSearchString: '', EmployeeStatuses: [employmentStatuses.ACTIVE] };

test('The status board, totals, employee details and punch log show the same weekly hours', async () => {
  const { company, world } = signIn('group', 'A10120');
  world.setClock('2026-03-06T12:10:00-05:00');
  const account = timeAccount(company);
  const board = await account.page('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', active, {
    query: { orderby: 'StatusType asc' },
  });
  const busiest = maxBy(board.rows, ({ WeeklySecs }) => WeeklySecs!);
  expect(busiest!.WeeklySecs).toBeGreaterThan(40 * hour);
  const totals = await account.call('ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS', {});
  expect(sumBy(Object.values(statusTypes), (status) => totals[status] ?? 0)).toBe(board.total);

  const details = await account.call('ADMIN.HUB.GET_EMPLOYEE_DETAILS', { UserID: busiest!.UserID });
  expect(sumBy(details.days!, ({ seconds }) => seconds!)).toBeCloseTo(busiest!.WeeklySecs!, -1);
  const log = await account.rows(
    'ADMIN.HUB.GET_PUNCH_LOG',
    {
      UserSearchString: busiest!.EmpIdentifier!,
      fromDate: details.days![0]!.date!,
      toDate: details.days!.at(-1)!.date!,
    },
    { query: { orderby: 'TransactionDateTime desc' } },
  );
  expect(log.map(({ TransactionDateTime }) => TransactionDateTime)).toEqual(
    details.punches!.map(({ dateTime }) => dateTime),
  );
});

test('The status board can list the employees with the most overtime first', async () => {
  // The clock must stand still, as the overtime of working employees grows every minute.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { company, world } = signIn('group', 'A10120');
  world.setClock('2026-03-06T12:10:00-05:00');
  const rows = await timeAccount(company).rows('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', active, {
    query: { orderby: 'OvertimeSecs desc' },
  });
  // Employees who get no overtime have no threshold, and come last.
  const overtime = rows.map(
    ({ WeeklySecs, OvertimeThresholdSecs }) => WeeklySecs! - (OvertimeThresholdSecs ?? Infinity),
  );
  const mostFirst = overtime.toSorted((one, other) => (one === other ? 0 : other - one));
  expect(overtime).toEqual(mostFirst);
  expect(overtime[0]!).toBeGreaterThan(0);
  expect(overtime.at(-1)).toEqual(-Infinity);
});

test('An employee can’t see the status or punches of colleagues', async () => {
  const account = timeAccount(signIn('employee').company);
  const denied = { statusCode: serviceStatusCodes.ACCESS_DENIED };
  await expect(account.rows('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', active)).rejects.toMatchObject(
    denied,
  );
  await expect(
    account.call('ADMIN.HUB.GET_EMPLOYEE_DETAILS', { UserID: 1001 }),
  ).rejects.toMatchObject(denied);
});

test('A supervisor sees only the employees of her own unit', async () => {
  const account = timeAccount(signIn('supervisor').company);
  const rows = await account.rows('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', active);
  const names = rows.map(({ FirstName }) => FirstName);
  expect(names).toContain('Marisol');
  for (const other of ['Tove', 'Luca', 'Cole']) expect(names).not.toContain(other);
  const managerId = 1001;
  await expect(
    account.call('ADMIN.HUB.GET_EMPLOYEE_DETAILS', { UserID: managerId }),
  ).rejects.toMatchObject({ statusCode: serviceStatusCodes.USER_NOT_FOUND });
});
