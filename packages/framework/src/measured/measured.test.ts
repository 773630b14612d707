import { afterEach, beforeEach, expect, test } from 'vitest';
import { Tracker, type TrackingRecord } from '../tracking/tracking';
import { criticalTransactionRecord, measured } from './measured';

const records: TrackingRecord[] = [];
let remove: () => void;
beforeEach(() => {
  remove = Tracker.collectors.add((record) => records.push(record));
  Tracker.collectors.enable();
  records.length = 0;
});
afterEach(() => {
  remove();
  Tracker.collectors.disable();
});

test('A measurement ends once, whether the work succeeds or fails', async () => {
  const record = {
    category: 'TimeApp',
    tags: ['admin', 'load'],
    criticalTransaction: criticalTransactionRecord('LOAD', '1'),
  };
  await expect(measured('Load [TimeApp]', record, async () => 5)).resolves.toBe(5);
  await expect(
    measured('Load [TimeApp]', record, () => Promise.reject(new Error('No'))),
  ).rejects.toThrow('No');
  const throws = () => {
    throw new Error('At once');
  };
  await expect(measured('Load [TimeApp]', record, throws)).rejects.toThrow('At once');
  const data = {
    category: 'TimeApp',
    tags: 'admin, load',
    label: 'Load [TimeApp]',
    variable: 'Performance',
    // Requests with these headers belong to the measurement.
    criticalTransaction: {
      name: 'LOAD',
      headers: [{ 'X-vndl-bizpn': 'LOAD' }, { 'X-vndl-txid': '1' }],
    },
  };
  expect(records).toHaveLength(3);
  for (const record of records)
    expect(record).toMatchObject({ type: 'timer', label: 'Load [TimeApp]', data });
});

test('Marks are deleted by a pattern, in which brackets are escaped', () => {
  for (const name of ['Load [Time]', 'Load [Pay]']) Tracker.marks.set(name);
  Tracker.marks.clearMarks('Load \\[Time\\]');
  records.length = 0;
  for (const name of ['Load [Time]', 'Load [Pay]']) Tracker.marks.measure(`Since ${name}`, name);
  expect(records.map(({ label }) => label)).toEqual(['Since Load [Pay]']);
});
