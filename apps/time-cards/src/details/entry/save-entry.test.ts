import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { payTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { readCard } from '../read-card';
import type { OpenTimeCard } from './card-context';
import { entriesOf } from './change-card';
import { fieldsOf, newEntryFields } from './entry';
import { EntrySaver } from './save-entry';

const day = '2026-03-08';
const usualHours = { DefaultStart: '2000-01-01T08:00:00', DefaultShiftLengthSecs: 8 * 3600 };

const saverOf = (context: OpenTimeCard, entry?: AdminShift) =>
  new EntrySaver(context, entry, () => undefined);

/** Opens the time card from March 8. */
function open(to = day) {
  const { world, company, ...services } = signIn('admin');
  world.setClock('2026-03-12T15:00:00-04:00');
  const book = world.book('time', company.caid);
  const person = book.nameOf(book.person('Dubois'));
  const account = timeAccount(company);
  const read = () => readCard(account, person.UserID, { from: day, to });
  const contextOf = async ({ call }: Pick<TimeAccount, 'call'> = account) =>
    ({
      account: { call },
      person,
      card: await read(),
      onChange: async () => undefined,
    }) as unknown as OpenTimeCard;
  const hours = async () =>
    entriesOf(await read()).map(({ DurationSecs = 0 }) => DurationSecs / 3600);
  return { ...services, account, read, contextOf, hours };
}

test('Hours saved without a response and corrected by a colleague aren’t added again without a warning', async () => {
  const { account, contextOf, hours, loseNextAnswer } = open();
  let isOffline = false;
  const call: TimeAccount['call'] = async (name, ...rest) => {
    if (isOffline) throw new Error('No connection');
    isOffline = name === 'ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY';
    return account.call(name, ...rest);
  };

  const saver = saverOf(await contextOf({ call }));
  const typed = { ...newEntryFields(day, usualHours), payType: payTypes.UNPAID, hours: '4' };
  loseNextAnswer('SAVE_NON_WORK_ENTRY');
  await expect(saver.save(typed)).rejects.toThrow();
  const colleague = await contextOf();
  const [entry] = entriesOf(colleague.card);
  await saverOf(colleague, entry).save({ ...fieldsOf(entry!), hours: '3' });

  isOffline = false;
  await expect(saver.save(typed)).rejects.toThrow();
  expect(await hours()).toEqual([3]);
  isOffline = false;
  await saver.save(typed);
  expect(await hours()).toEqual([3, 4]);
});

test('Hours changed with a lost response can be changed back', async () => {
  const { read, contextOf, hours, loseNextAnswer, conditions } = open();
  const context = await contextOf();
  await saverOf(context).save({
    ...newEntryFields(day, usualHours),
    payType: payTypes.UNPAID,
    hours: '8',
  });

  const [entry] = entriesOf(await read());
  const saver = saverOf(context, entry);
  loseNextAnswer('SAVE_NON_WORK_ENTRY');
  conditions.add({ address: 'GET_TIMECARD', refusal: 'Not now.', times: 1 });
  await expect(saver.save({ ...fieldsOf(entry!), hours: '6' })).rejects.toThrow();
  await saver.save(fieldsOf(entry!));
  expect(await hours()).toEqual([8]);
});

test('Repeating an entry fails first if a colleague has added work on one of its days', async () => {
  const { contextOf, hours } = open('2026-03-15');
  const hoursBefore = await hours();
  const saver = saverOf(await contextOf());
  const colleague = saverOf(await contextOf());
  await colleague.save(newEntryFields('2026-03-14', usualHours));
  const typed = { ...newEntryFields('2026-03-13', usualHours), repeat: '2', saturdays: true };
  await expect(saver.save(typed)).rejects.toThrow();
  expect(await hours()).toEqual([...hoursBefore, 8]);
  await saver.save(typed);
  expect(await hours()).toEqual([...hoursBefore, 8, 8, 8]);
});
