import { expect, test } from 'vitest';
import { builders } from '../companies-for-tests';
import { openPayroll } from '../payroll-for-tests';
import { loadTimeCardApprovals } from './time-cards';

test('All time card approvals are loaded, even if the service returns smaller pages than requested', async () => {
  const { fetch, alter } = await openPayroll({ headcount: 40 });
  const known = async () => Object.keys((await loadTimeCardApprovals()) ?? {});
  const all = await known();
  expect(all.length).toBeGreaterThan(10);
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation((address, init) => {
    const isList = `${address}`.includes('GET_TIMECARD_SUMMARY_DATA');
    return answer(
      address,
      isList
        ? { ...init, body: `${init?.body}`.replace(/"ItemsPerPage":\d+/, '"ItemsPerPage":10') }
        : init,
    );
  });
  expect(await known()).toEqual(all);
  alter('GET_TIMECARD_SUMMARY_DATA', (list) => {
    delete list.TotalEmployees;
  });
  expect(await known(), 'nor how many there are').toEqual(all);
});

test('Time card approvals are loaded for the payroll’s company, even if the page still shows another one', async () => {
  const { bodiesSentTo, user } = await openPayroll({ username: 'group', client: builders });
  expect(user.clients[0]!.caid).not.toBe(builders.caid);
  await loadTimeCardApprovals();
  expect(bodiesSentTo('/time-rem/token')).toMatchObject([{ ssoCaid: builders.caid }]);
});
