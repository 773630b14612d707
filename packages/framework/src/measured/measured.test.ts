import { afterEach, expect, test } from 'vitest';
import { Tracker, type TrackingRecord } from '../tracking/tracking';
import { criticalTransaction, measured } from './measured';

const records: TrackingRecord[] = [];
const remove = Tracker.collectors.add((record) => records.push(record));
afterEach(() => {
  remove();
  Tracker.collectors.disable();
});

test('a measure ends once, with its record, whether the work succeeds or fails', async () => {
  Tracker.collectors.enable();
  records.length = 0;
  const record = { category: 'TimeApp', tags: ['admin', 'load'], criticalTransaction: criticalTransaction('LOAD', '1') };
  await expect(measured('Load [TimeApp]', record, async () => 5)).resolves.toBe(5);
  await expect(measured('Load [TimeApp]', record, () => Promise.reject(new Error('No')))).rejects.toThrow('No');
  const throws = () => {
    throw new Error('At once');
  };
  await expect(measured('Load [TimeApp]', record, throws)).rejects.toThrow('At once');
  const data = { category: 'TimeApp', tags: 'admin, load', label: 'Load [TimeApp]', variable: 'Performance' };
  expect(records).toHaveLength(3);
  for (const told of records) expect(told).toMatchObject({ type: 'timer', label: 'Load [TimeApp]', data });
});
