import { afterEach, beforeEach, expect, test } from 'vitest';
import { Tracker, type TrackingRecord } from './tracking';

let records: TrackingRecord[];
let stop = () => undefined as unknown;
beforeEach(() => {
  stop = Tracker.collectors.add((record) => records.push(record));
  records = [];
  Tracker.collectors.enable();
  records = [];
});
afterEach(() => {
  stop();
  Tracker.collectors.disable();
  for (const name of ['screen', 'app']) Tracker.static.unsetContext(name);
});

test('Extra values of the context are tracked until the context changes', () => {
  Tracker.static.setContext('screen', 'Reports', { page: '/reports?token=secret', heap: true });
  Tracker.events.fire('Open');
  Tracker.static.setContext('screen', 'default');
  Tracker.events.fire('Close');
  expect(records.map(({ context }) => context)).toEqual([
    { screen: 'Reports', page: '/reports?…' },
    { screen: 'default' },
  ]);
});

test('Marks and timings can have their own start and end times', () => {
  const ended = Date.now();
  const begun = ended - 2000;
  Tracker.marks.set('loaded', { start: begun, stop: ended });
  Tracker.marks.set('drawn', { start: begun, stop: ended + 250 });
  Tracker.marks.measure('drawing', 'loaded', 'drawn');
  Tracker.marks.start('report');
  Tracker.marks.stop('report', { stop: Date.now() + 1500 });
  const [loaded, , drawing, report] = records;
  expect(loaded!['start']).toEqual(begun);
  expect(loaded!['duration']).toBe(2000);
  expect(drawing!['duration']).toBe(250);
  expect(Math.abs(report!['duration'] - 1500)).toBeLessThan(100);
});

test('A timing contains the data that was given at its start and its end', () => {
  Tracker.marks.start('report', { category: 'Payroll', label: 'begun' });
  const error = { toString: () => 'Taken' };
  Tracker.marks.stop('report', { label: 'ended', payees: { hourly: 19, salaried: 3 }, error });
  expect(records[0]!['data']).toEqual({
    category: 'Payroll',
    label: 'ended',
    payees: { hourly: 19, salaried: 3 },
    error: 'Taken',
  });
});
