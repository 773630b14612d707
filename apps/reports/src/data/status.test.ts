import { expect, test } from 'vitest';
import { hasFailed, hasFile, isRunning } from './status';

test.each([
  ['PROCESSING', 'running'],
  ['In progress', 'running'],
  ['ERROR', 'failed'],
  ['Failed', 'failed'],
  ['COMPLETE', 'ready'],
  ['Processed', 'ready'],
  ['Delivered', 'ready'],
])('A report run with the status “%s” is %s', (reportStatus, expected) => {
  const run = { id: 'a', runDate: '2026-12-24', clientIds: [], customInfo: { reportStatus } };
  const states = { running: isRunning(run), failed: hasFailed(run), ready: hasFile(run) };
  expect(states).toEqual({ running: false, failed: false, ready: false, [expected]: true });
});
