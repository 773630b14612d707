import { expect, test, vi } from 'vitest';
import { timeAccount } from '../account/account';
import { signIn } from '../for-tests/for-tests';
import { bookedAsUsual } from './segments';
import { IdempotentShiftSave, readShifts, type ShiftEntry } from './shift-entry';

test('A saved shift is published only once, even if the service makes a draft of every change', async () => {
  const { world, company, conditions } = signIn('admin');
  world.setClock('2026-03-04T12:00:00-05:00');
  const account = timeAccount(company);
  // This service ignores `IsPublished`, and makes a draft.
  const call = account.call.bind(account);
  vi.spyOn(account, 'call').mockImplementation(async (name, params, options) => {
    const { IsPublished, ...knownParams } = params as { IsPublished?: boolean };
    const answer = await call(name, knownParams, options);
    return IsPublished ? { Success: true } : answer;
  });
  const book = world.book('time', 'A10071');
  const { UserID: userId } = book.nameOf(book.person('Dubois'));
  const sunday = '2026-03-15';
  const entry: ShiftEntry = {
    startDay: sunday,
    start: '08:00',
    endDay: sunday,
    end: '12:00',
    userId,
    meals: [],
    transfers: [],
    details: bookedAsUsual,
    note: '',
  };
  const publishedShifts = async () => {
    const shifts = await readShifts(account, [userId], { from: sunday, to: sunday });
    return shifts.map(({ StartDateTime, Note = '' }) => [StartDateTime.slice(11, 16), Note]);
  };

  const drawer = new IdempotentShiftSave();
  conditions.add({ address: 'PUBLISH_DRAFTED_WORKER_SCHEDULES', refusal: 'Not now.', times: 1 });
  await expect(drawer.save(account, entry, undefined)).rejects.toThrow();
  expect(await publishedShifts()).toEqual([]);
  await drawer.save(account, entry, undefined);
  expect(await publishedShifts()).toEqual([['08:00', '']]);

  const [before] = await readShifts(account, [userId], { from: sunday, to: sunday });
  const changed = { ...entry, start: '09:00', note: 'Bring the keys.' };
  await new IdempotentShiftSave().save(account, changed, before);
  expect(await publishedShifts()).toEqual([['09:00', 'Bring the keys.']]);
});
