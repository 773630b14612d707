import { beforeEach, expect, test, vi } from 'vitest';
import { error } from '../errors/errors';
import { absoluteNow, create, type TrackingRecord } from './trackers';

let records: TrackingRecord[];
const subscriber = (record: TrackingRecord) => records.push(record);

beforeEach(() => {
  records = [];
});

test('Tracks an event as one read-only record that includes the context', () => {
  const tracker = create(subscriber).context({ app: { id: 'time' }, tags: ['a', 'b'] });
  tracker.event('saved', { app: { view: 'week' }, tags: ['c'] });
  const [record] = records;
  expect(record).toMatchObject({
    type: 'event',
    label: 'saved',
    duration: 0,
    count: 1,
    data: { app: { id: 'time', view: 'week' }, tags: ['c'] },
  });
  expect(record!.id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  expect(record!.start).toBe(record!.stop);
  expect(Math.abs(record!.start - Date.now())).toBeLessThan(5000);
  expect(Object.isFrozen(record)).toBe(true);
});

test('An error counts how often it was tracked', () => {
  const tracker = create(subscriber);
  const failure = error('No answer', { endpoint: '/pay' });
  tracker.error(failure);
  tracker.error(failure);
  expect(records.map(({ count }) => count)).toEqual([1, 2]);
  expect(failure.count).toBe(2);
  expect(records[0]).toMatchObject({
    type: 'error',
    label: 'No answer',
    data: { message: 'No answer', name: 'Error', severity: 'ERROR', endpoint: '/pay', count: 1 },
  });
  expect(records[0]!.data['stack']).toMatch(/trackers\.test/);
});

test('Error records contain no pay amounts, social security numbers or search terms', () => {
  const answer = {
    status: 422,
    statusText: 'Ana Diaz (123-45-6789) earns 52,000',
    data: { salary: 5150.5 },
    meta: { token: 'secret' },
  };
  const refused = error(answer.statusText, {
    response: answer,
    request: { method: 'GET', url: '/pay-rem/workers?ssn=123456789&name=Diaz' },
    args: [{ ssn: '123456789' }, 'Diaz'],
    amount: 5150.5,
  });
  create(subscriber).error(
    Object.assign(new Error('Paid $18 to 123456789', { cause: refused }), {
      causedBy: { status: 422, data: answer },
    }),
  );
  // Leaves out the id and the times of the records, because they can contain any digits.
  const sentRecords = records.map(({ label, data }) => ({ label, data }));
  expect(JSON.stringify(sentRecords)).not.toMatch(
    /6789|52,000|5150|\$18|secret|Diaz&|name=|salary/,
  );
  expect(records[0]).toMatchObject({
    label: 'Paid # to #',
    data: {
      causedBy: { status: 422 },
      cause: { response: { status: 422 }, request: { method: 'GET', url: '/pay-rem/workers?…' } },
    },
  });
});

test('Tracking never throws, even for circular data or frozen errors', () => {
  const tracker = create(subscriber);
  const worker: Record<string, unknown> = { name: 'Ana' };
  tracker.event('saved', Object.assign(worker, { manager: worker }));
  tracker.error(Object.freeze(new Error('No answer')));
  expect(records).toMatchObject([
    { data: { manager: { name: 'Ana' } } },
    { label: 'No answer', count: 1 },
  ]);
});

test('Tracking a value that isn’t an error only logs a warning', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  create(subscriber).error('a text');
  expect(warn).toHaveBeenCalledWith('A non-Error was passed to tracker.error:', 'a text');
  expect(records).toEqual([]);
});

test('Each stop of a timer creates a record with the same id and start', () => {
  const stop = create(subscriber).start('load');
  stop();
  stop({ rows: 3 });
  const [first, second] = records;
  expect(first!.count).toBe(1);
  expect(second!.count).toBe(2);
  expect(second!.id).toEqual(first!.id);
  expect(second!.start).toEqual(first!.start);
  expect(second).toMatchObject({
    type: 'timer',
    label: 'load',
    duration: second!.stop - second!.start,
    data: { rows: 3 },
  });
});

test('A child tracker adds its context to its parent’s, even if the parent’s changes later', () => {
  const parent = create(subscriber);
  const child = parent.child({ context: { component: 'a' } }).child();
  parent.context({ app: 'b', component: 'c', view: 'd' });
  child.event('saved', { view: 'e' });
  expect(records[0]!.data).toEqual({ component: 'a', app: 'b', view: 'e' });
});

test('A tracker without a subscriber accepts every call', () => {
  const tracker = create();
  tracker.event('a');
  tracker.start('b')();
  tracker.child().error(new Error('c'));
});

test('Records an event even if the browser rejects its name for a performance mark', () => {
  vi.spyOn(performance, 'mark').mockImplementation(() => {
    throw new SyntaxError('reserved');
  });
  create(subscriber).event('navigationStart');
  expect(records).toHaveLength(1);
});

test('Returns the current time even if the browser has no high-resolution clock', () => {
  vi.stubGlobal('performance', undefined);
  const now = absoluteNow();
  vi.unstubAllGlobals();
  expect(Math.abs(now - Date.now())).toBeLessThan(5000);
});
