import { timeAccount } from '@vandrel/time/account';
import { punchTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { uniq } from 'es-toolkit';
import { expect, test } from 'vitest';
import { PunchPlaces, pageSize } from './punch-places';

const operation = 'GET_PUNCH_LOCATIONS_BY_DATE';
/** A user who administers several companies. One of them has hundreds of employees. */
const administrator = 'group';
const largeCompany = 'A10120';

function openPunchPlaces() {
  const visitor = signIn(administrator, largeCompany);
  visitor.world.setClock('2026-03-12T15:00:00-04:00');
  const places = new PunchPlaces(timeAccount(visitor.company), {
    from: '2026-03-02',
    to: '2026-03-15',
  });
  places.connect();
  return { ...visitor, places };
}

test('Paging loads each punch once, and new filters start over without the earlier results', async () => {
  const { places, bodiesSentTo } = openPunchPlaces();
  await places.pages.more();
  await places.pages.more();
  const loadedCount = 2 * pageSize;
  const { rows, total } = places.pages;
  expect(rows.length).toBe(loadedCount);
  expect(total).toBeGreaterThan(1000);
  expect(new Set(rows.map(({ TimeSlicePreID }) => TimeSlicePreID)).size).toBe(loadedCount);

  const lateResponse = places.pages.more();
  places.filters.edit({ punch: ['clockOut'] });
  places.filters.apply();
  await Promise.all([lateResponse, places.pages.more()]);
  const shownTypes = places.pages.rows.map(({ TransactionType }) => TransactionType);
  expect(uniq(shownTypes)).toEqual([punchTypes.CLOCK_OUT]);
  expect(bodiesSentTo(operation).at(-1)).toMatchObject({
    refTimeSlicePreID: 0,
    transactionTypes: [punchTypes.CLOCK_OUT],
  });
});

test('A filter that matches no employees finds no punches', async () => {
  const { places, bodiesSentTo } = openPunchPlaces();
  places.filters.edit({ employee: [{ id: '1', name: 'Nobody' }] });
  places.filters.apply();
  await places.pages.more();
  await expect.poll(() => places.pages.isEmpty).toBe(true);
  expect(bodiesSentTo(operation)).toEqual([]);
});
