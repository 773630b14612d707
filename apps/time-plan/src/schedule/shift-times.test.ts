import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { moveShift } from '@vandrel/time/schedule-client';
import { readCurrentShift, readShifts } from '@vandrel/time/shift-entry';
import { expect, test } from 'vitest';
import { ensureShiftUnchanged, spanOf, storeMove } from './shift-times';

const tuesday = '2026-03-17';
const monday = '2026-03-16';
const on = (day: string, start: string, end: string) => ({
  StartDateTime: `${day}T${start}:00`,
  EndDateTime: `${day}T${end}:00`,
});

/** The user's screen shows a shift from 4:00 to 12:30. */
async function open() {
  const { company, world, ...visitor } = signIn('admin');
  world.setClock('2026-03-11T09:00:00-04:00');
  const account = timeAccount(company);
  const [seen] = await readShifts(account, [1003], { from: tuesday, to: tuesday });
  const move = (to: ReturnType<typeof on>) => storeMove(account, { ...seen!, ...to }, seen!);
  return { ...visitor, account, seen: seen!, move };
}

test.each([
  {
    what: 'to another day keeps the hours that a colleague has given it',
    to: on(monday, '04:00', '12:30'),
    expected: on(monday, '06:00', '13:00'),
  },
  {
    what: 'to another hour keeps how long it has become',
    to: on(monday, '05:00', '13:30'),
    expected: on(monday, '05:00', '12:00'),
  },
])('A shift moved $what', async ({ to, expected }) => {
  const { account, seen, move } = await open();
  await moveShift(account, seen, { ...seen, ...on(tuesday, '06:00', '13:00') });
  const stored = await move(to);
  expect(spanOf((await readCurrentShift(account, stored))!)).toEqual(spanOf(expected));
});

test('A shift that a colleague has changed isn’t resized, and a reassigned one isn’t taken back', async () => {
  const { account, seen, move } = await open();
  await moveShift(account, seen, { ...seen, ...on(tuesday, '06:00', '13:00') });
  await expect(move(on(tuesday, '04:00', '14:00'))).rejects.toThrow();
  await moveShift(account, seen, { ...seen, UserID: 1004 });
  await expect(move(on(monday, '04:00', '12:30'))).rejects.toThrow();
  await expect(ensureShiftUnchanged(account, seen)).rejects.toThrow();
});

test('A move with a lost response succeeds if the shift was moved, and fails if it wasn’t', async () => {
  const { account, conditions, loseNextAnswer, move } = await open();
  loseNextAnswer('UPSERT_SHIFT', 504);
  const stored = await move(on(monday, '04:00', '12:30'));
  expect(spanOf((await readCurrentShift(account, stored))!)).toEqual(
    spanOf(on(monday, '04:00', '12:30')),
  );
  conditions.add({ address: 'UPSERT_SHIFT', status: 504, times: 1 });
  await expect(move(on(tuesday, '04:00', '12:30'))).rejects.toThrow();
});
