import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { punchTypes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { GeoPunchLocation, PlacesQuery } from '../../src/places/places';

test('Punch locations of a pay period load page by page without duplicates, and can be filtered', async () => {
  const { world, companyOf } = signIn('staff');
  world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(companyOf('A10120'));
  const loadPage = (query: Partial<PlacesQuery>) =>
    account.call('ADMIN.TIMECARD.GET_PUNCH_LOCATIONS_BY_DATE', {
      fromDate: '2026-03-01T00:00:00',
      toDate: '2026-03-14T00:00:00',
      transactionTypes: [],
      userIds: [],
      filterId: 0,
      maxPunchRecords: 500,
      refTimeSlicePreID: 0,
      ...query,
    });
  const all: GeoPunchLocation[] = [];
  let page = await loadPage({});
  all.push(...page.Punches!);
  while (page.MoreDataExist) {
    page = await loadPage({ refTimeSlicePreID: all.at(-1)!.TimeSlicePreID });
    all.push(...page.Punches!);
    // Without this, a page that comes again and again would never end the test.
    expect(all.length).toBeLessThan(3000);
  }
  expect(all.length).toBe(page.TotalPunches);
  expect(all.length).toBeGreaterThan(2000);
  expect(new Set(all.map(({ TimeSlicePreID }) => TimeSlicePreID)).size).toBe(all.length);

  const { UserID } = all[0]!;
  const { Punches } = await loadPage({
    userIds: [UserID!],
    transactionTypes: [punchTypes.CLOCK_IN],
  });
  const clockInsOfEmployee = all.filter(
    (one) => one.UserID === UserID && one.TransactionType === punchTypes.CLOCK_IN,
  );
  expect(Punches).toEqual(clockInsOfEmployee);
});
