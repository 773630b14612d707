import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { punchTypes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { GeoPunchLocation, PlacesQuery } from '../../src/places/places';

test('Punch locations of a pay period load page by page without duplicates, and can be filtered', async () => {
  const { world, companyOf } = signIn('staff');
  world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(companyOf('A10120'));
  const ask = (more: Partial<PlacesQuery>) =>
    account.call('ADMIN.TIMECARD.GET_PUNCH_LOCATIONS_BY_DATE', {
      fromDate: '2026-03-01T00:00:00',
      toDate: '2026-03-14T00:00:00',
      transactionTypes: [],
      userIds: [],
      filterId: 0,
      maxPunchRecords: 500,
      refTimeSlicePreID: 0,
      ...more,
    });
  const all: GeoPunchLocation[] = [];
  for (let isMore = true; isMore; ) {
    const page = await ask({ refTimeSlicePreID: all.at(-1)?.TimeSlicePreID ?? 0 });
    all.push(...page.Punches!);
    isMore = page.MoreDataExist!;
    expect(page.TotalPunches).toBeLessThan(3000);
    if (!isMore) expect(all.length).toBe(page.TotalPunches);
  }
  expect(all.length).toBeGreaterThan(2000);
  expect(new Set(all.map(({ TimeSlicePreID }) => TimeSlicePreID)).size).toBe(all.length);

  const { UserID } = all[0]!;
  const { Punches } = await ask({ userIds: [UserID!], transactionTypes: [punchTypes.CLOCK_IN] });
  const meant = all.filter(
    (one) => one.UserID === UserID && one.TransactionType === punchTypes.CLOCK_IN,
  );
  expect(Punches).toEqual(meant);
});
