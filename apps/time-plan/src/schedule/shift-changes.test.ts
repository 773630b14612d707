import type { TimeAccount } from '@vandrel/time/account';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { moveShift } from '@vandrel/time/schedule-client';
import { delay } from 'es-toolkit';
import { expect, test } from 'vitest';
import { ShiftChanges } from './shift-changes';

/**
 * A service that gives a shift a new id with each move, and refuses shifts that begin at midnight.
 */
function schedule() {
  let storedShift = {
    ScheduleID: 1,
    ScheduleDraftID: 0,
    StartDateTime: '2026-03-05T08:00:00',
  } as ScheduleShift;
  const call = async (
    _: string,
    { ScheduleId, NewShiftStart }: { ScheduleId: number; NewShiftStart: string },
  ) => {
    await delay(0);
    if (ScheduleId !== storedShift.ScheduleID) throw new Error(`There is no shift ${ScheduleId}.`);
    if (NewShiftStart.endsWith('T00:00:00')) throw new Error('Not at midnight.');
    storedShift = {
      ...storedShift,
      ScheduleID: storedShift.ScheduleID + 1,
      StartDateTime: NewShiftStart,
    };
    return { ScheduleID: storedShift.ScheduleID };
  };
  const account = { call } as unknown as TimeAccount;
  const changes = new ShiftChanges((shift, last = shift) => moveShift(account, last, shift));
  const first = storedShift;
  const move = (hour: string) =>
    changes.save({ ...first, StartDateTime: `2026-03-05T${hour}:00:00` });
  /** Applies the changes to a schedule that was requested after this number of saved changes. */
  const shown = (shift = first, savedCount = 0) =>
    changes.withChanges([shift], savedCount)[0]!.StartDateTime.slice(11, 13);
  return { changes, move, shown, read: () => storedShift };
}

test('A shift that is moved twice before it is saved stays where it was moved last', async () => {
  const { changes, move, shown, read } = schedule();
  const moves = [move('09'), move('10')];
  expect(shown()).toBe('10');
  expect(await Promise.all(moves)).toEqual([false, true]);
  expect(read().ScheduleID).toBe(3);
  expect(changes.keyOf(read())).toBe('1_0');
  // This response was sent before the last move was saved, so it doesn't contain the move.
  expect(shown({ ...read(), StartDateTime: '2026-03-05T09:00:00' }, 1)).toBe('10');
  expect(shown(read(), 2)).toBe('10');
  // Later changes by colleagues take priority.
  expect(shown({ ...read(), StartDateTime: '2026-03-05T11:00:00' }, 2)).toBe('11');
});

test('A refused move of a shift undoes only that move', async () => {
  const { move, shown, read } = schedule();
  const refused = move('00');
  const next = move('10');
  await expect(refused).rejects.toThrow('Not at midnight.');
  expect(shown()).toBe('10');
  await next;
  await expect(move('00')).rejects.toThrow();
  expect(shown(read(), 1)).toBe('10');
});
