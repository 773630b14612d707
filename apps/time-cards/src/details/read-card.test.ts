import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { placeName } from '../person-records/place-name';
import { entriesOf } from './entry/change-card';
import { readCard } from './read-card';

test('Entries show the name of their department even if the time card contains only its id', async () => {
  const { world, company, alter } = signIn('admin');
  world.setClock('2026-03-12T15:00:00-04:00');
  const book = world.book('time', company.caid);
  const { UserID } = book.nameOf(book.person('Dubois'));
  const readDubois = () =>
    readCard(timeAccount(company), UserID, { from: '2026-03-02', to: '2026-03-06' });
  const places = async () => {
    const entries = entriesOf(await readDubois());
    return entries.map((entry) => placeName(entry));
  };
  const before = await places();
  expect(before.filter(Boolean)).not.toHaveLength(0);
  alter('ADMIN.TIMECARD.GET_TIMECARD', ({ TimeCard }) => {
    for (const { TimeCardShiftDetails = [] } of TimeCard?.Days ?? [])
      for (const unit of TimeCardShiftDetails.flatMap(({ LaborLevels = [] }) => LaborLevels))
        delete unit.DetailName;
  });
  expect(await places()).toEqual(before);
});
