import { expect, test, vi } from 'vitest';
import { timeAccount } from '../account/account';
import { signIn } from '../for-tests/for-tests';
import { usualPlace } from './segments';
import { IdempotentShiftSave, type ShiftEntry, shiftsOf } from './shift-entry';

test('A saved shift is published only once, even if the service makes a draft of every change', async () => {
  const { world, company, conditions } = signIn('admin');
  world.setClock('2026-03-04T12:00:00-05:00');
  const account = timeAccount(company);
  const call = account.call.bind(account);
  vi.spyOn(account, 'call').mockImplementation(async (name, params, options) => {
    const { IsPublished, ...known } = params as { IsPublished?: boolean };
    const answer = await call(name, known, options);
    return IsPublished ? { Success: true } : answer;
  });
  const book = world.book('time', 'A10071');
  const { UserID: userId } = book.nameOf(book.person('Dubois'));
  const sunday = '2026-03-15';
  const times = { startDay: sunday, start: '08:00', endDay: sunday, end: '12:00' };
  const entry: ShiftEntry = {
    ...times,
    userId,
    meals: [],
    transfers: [],
    details: usualPlace,
    note: '',
  };
  const seen = async () => {
    const shifts = await shiftsOf(account, [userId], { from: sunday, to: sunday });
    return shifts.map(({ StartDateTime, Note = '' }) => [StartDateTime.slice(11, 16), Note]);
  };

  const once = new IdempotentShiftSave();
  conditions.add({ address: 'PUBLISH_DRAFTED_WORKER_SCHEDULES', refusal: 'Not now.', times: 1 });
  await expect(once.save(account, entry, undefined)).rejects.toThrow();
  expect(await seen()).toEqual([]);
  await once.save(account, entry, undefined);
  expect(await seen()).toEqual([['08:00', '']]);

  const [before] = await shiftsOf(account, [userId], { from: sunday, to: sunday });
  await new IdempotentShiftSave().save(
    account,
    { ...entry, start: '09:00', note: 'Bring the keys.' },
    before,
  );
  expect(await seen()).toEqual([['09:00', 'Bring the keys.']]);
});
