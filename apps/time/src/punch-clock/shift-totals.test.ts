import { type StatusType, statusTypes } from '@vandrel/time/codes';
import type { Seconds } from '@vandrel/time/records';
import { beforeEach, expect, test, vi } from 'vitest';
import { ShiftTotals } from './shift-totals';

const { WORKING, OUT, AT_MEAL } = statusTypes;
const hour = 3600;

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-05T12:00:00Z') }));

test('The current shift is counted once in today’s hours, before and after the service includes it', async () => {
  let counted: Seconds | undefined = 4 * hour;
  const totals = new ShiftTotals(async () => counted);
  const receive = (StatusType: StatusType, since: string) =>
    totals.receive({ StatusType, TransactionUTCDateTime: `2026-03-05T${since}:00Z` });
  const shownHours = () => [totals.shift, totals.today].map((seconds) => seconds && seconds / hour);

  receive(WORKING, '11:00');
  expect(shownHours()).toEqual([1, undefined]);
  await totals.refresh();
  expect(shownHours()).toEqual([1, 5]);

  vi.setSystemTime(new Date('2026-03-05T13:00:00Z'));
  totals.tick();
  expect(shownHours()).toEqual([2, 6]);
  // A slow response to an older request must be ignored.
  const older = totals.refresh();
  totals.freeze();
  await older;
  receive(OUT, '13:00');
  expect(shownHours()).toEqual([undefined, 6]);
  counted = 6 * hour;
  await totals.refresh();
  expect(shownHours()).toEqual([undefined, 6]);
});

test('If today’s hours can’t be loaded, the hours of the current shift are shown', async () => {
  const totals = new ShiftTotals(() => Promise.reject(new Error('No answer')));
  await totals.refresh();
  expect(totals.today).toBeUndefined();
  totals.receive({ StatusType: WORKING, TransactionUTCDateTime: '2026-03-05T10:00:00Z' });
  expect(totals.today).toBe(2 * hour);
  totals.receive({ StatusType: AT_MEAL, TransactionUTCDateTime: '2026-03-05T11:30:00Z' });
  expect(totals.shift).toEqual(0.5 * hour);
  expect(totals.today).toEqual(1.5 * hour);
});

test('After midnight, the punch clock shows the hours of the new day without any user action', async () => {
  const counts = [8 * hour, 0];
  const totals = new ShiftTotals(async () => counts.shift());
  totals.receive({
    StatusType: OUT,
    TransactionUTCDateTime: '2026-03-05T11:00:00Z',
    TransactionDateTime: '2026-03-05T06:00:00',
  });
  await totals.refresh();
  vi.setSystemTime(new Date('2026-03-06T04:59:00Z'));
  totals.tick();
  expect(totals.today).toBe(8 * hour);
  vi.setSystemTime(new Date('2026-03-06T05:01:00Z'));
  totals.tick();
  await expect.poll(() => totals.today).toBe(0);
});
