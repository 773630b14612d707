import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { payTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { readCard } from '../read-card';
import type { OpenTimeCard } from './card-context';
import { entriesOf } from './change-card';
import { fieldsOf, newEntry } from './entry';
import { EntrySaver } from './save-entry';

const day = '2026-03-08';
const usual = { DefaultStart: '2000-01-01T08:00:00', DefaultShiftLengthSecs: 8 * 3600 };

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
  let isDark = false;
  const call: TimeAccount['call'] = async (name, ...rest) => {
    if (isDark) throw new Error('No connection');
    isDark = name === 'ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY';
    return account.call(name, ...rest);
  };

  const saver = new EntrySaver(await contextOf({ call }), undefined, () => undefined);
  const typed = { ...newEntry(day, usual), payType: payTypes.UNPAID, hours: '4' };
  loseNextAnswer('SAVE_NON_WORK_ENTRY');
  await expect(saver.save(typed)).rejects.toThrow();
  const colleague = await contextOf();
  const [entry] = entriesOf(colleague.card);
  await new EntrySaver(colleague, entry, () => undefined).save({ ...fieldsOf(entry!), hours: '3' });
  isDark = false;
  await expect(saver.save(typed)).rejects.toThrow();
  expect(await hours()).toEqual([3]);
  isDark = false;
  await saver.save(typed);
  expect(await hours()).toEqual([3, 4]);
});

test('Hours changed with a lost response can be changed back', async () => {
  const { read, contextOf, hours, loseNextAnswer, conditions } = open();
  const context = await contextOf();
  await new EntrySaver(context, undefined, () => undefined).save({
    ...newEntry(day, usual),
    payType: payTypes.UNPAID,
    hours: '8',
  });

  const [entry] = entriesOf(await read());
  const saver = new EntrySaver(context, entry, () => undefined);
  loseNextAnswer('SAVE_NON_WORK_ENTRY');
  conditions.add({ address: 'GET_TIMECARD', refusal: 'Not now.', times: 1 });
  await expect(saver.save({ ...fieldsOf(entry!), hours: '6' })).rejects.toThrow();
  await saver.save(fieldsOf(entry!));
  expect(await hours()).toEqual([8]);
});

test('Repeating an entry fails first if a colleague has added work on one of its days', async () => {
  const { contextOf, hours } = open('2026-03-15');
  const before = await hours();
  const saver = new EntrySaver(await contextOf(), undefined, () => undefined);
  await new EntrySaver(await contextOf(), undefined, () => undefined).save(
    newEntry('2026-03-14', usual),
  );
  const typed = { ...newEntry('2026-03-13', usual), repeat: '2', saturdays: true };
  await expect(saver.save(typed)).rejects.toThrow();
  expect(await hours()).toEqual([...before, 8]);
  await saver.save(typed);
  expect(await hours()).toEqual([...before, 8, 8, 8]);
});
