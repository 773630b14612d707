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
  const allPunches: GeoPunchLocation[] = [];
  let page = await loadPage({});
  allPunches.push(...page.Punches!);
  while (page.MoreDataExist) {
    page = await loadPage({ refTimeSlicePreID: allPunches.at(-1)!.TimeSlicePreID });
    allPunches.push(...page.Punches!);
    // Without this, a page that comes again and again would never end the test.
    expect(allPunches.length).toBeLessThan(3000);
  }
  expect(allPunches.length).toBe(page.TotalPunches);
  expect(allPunches.length).toBeGreaterThan(2000);
  expect(new Set(allPunches.map(({ TimeSlicePreID }) => TimeSlicePreID)).size).toBe(
    allPunches.length,
  );

  const { UserID } = allPunches[0]!;
  const { Punches } = await loadPage({
    userIds: [UserID!],
    transactionTypes: [punchTypes.CLOCK_IN],
  });
  const clockInsOfEmployee = allPunches.filter(
    (one) => one.UserID === UserID && one.TransactionType === punchTypes.CLOCK_IN,
  );
  expect(Punches).toEqual(clockInsOfEmployee);
});
