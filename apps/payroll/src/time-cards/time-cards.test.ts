import { expect, test } from 'vitest';
import { builders } from '../companies-for-tests';
import { openPayroll } from '../payroll-for-tests';
import { loadTimeCardApprovals } from './time-cards';

test('All time card approvals are loaded, even if the service returns smaller pages than requested', async () => {
  const { fetch, alter } = await openPayroll({ headcount: 40 });
  const loadEmployeeIds = async () => Object.keys((await loadTimeCardApprovals()) ?? {});
  const allIds = await loadEmployeeIds();
  expect(allIds.length).toBeGreaterThan(10);

  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation((address, init) => {
    if (!`${address}`.includes('GET_TIMECARD_SUMMARY_DATA')) return answer(address, init);
    const body = `${init?.body}`.replace(/"ItemsPerPage":\d+/, '"ItemsPerPage":10');
    return answer(address, { ...init, body });
  });
  expect(await loadEmployeeIds()).toEqual(allIds);

  alter('GET_TIMECARD_SUMMARY_DATA', (list) => {
    delete list.TotalEmployees;
  });
  expect(await loadEmployeeIds(), 'without the total number').toEqual(allIds);
});

test('Time card approvals are loaded for the payroll’s company, even if the page still shows another one', async () => {
  const { bodiesSentTo, user } = await openPayroll({ username: 'group', client: builders });
  expect(user.clients[0]!.caid).not.toBe(builders.caid);
  await loadTimeCardApprovals();
  expect(bodiesSentTo('/time-rem/token')).toMatchObject([{ ssoCaid: builders.caid }]);
});
