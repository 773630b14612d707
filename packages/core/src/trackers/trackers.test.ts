import { beforeEach, expect, test, vi } from 'vitest';
import { error } from '../errors/errors';
import { absoluteNow, create, type TrackingRecord } from './trackers';

let records: TrackingRecord[];
const subscriber = (record: TrackingRecord) => records.push(record);

beforeEach(() => {
  records = [];
});

test('an event is one frozen record, with the context in its data', () => {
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

test('an error remembers how often it was tracked', () => {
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

test('no pay figure, identity number or search of an error, its answer or its causes goes into a record', () => {
  const answer = { status: 422, statusText: 'Ana Diaz (123-45-6789) earns 52,000', data: { salary: 5150.5 }, meta: { token: 'secret' } };
  const refused = error(answer.statusText, {
    response: answer,
    request: { method: 'GET', url: '/pay-rem/workers?ssn=123456789&name=Diaz' },
    args: [{ ssn: '123456789' }, 'Diaz'],
    amount: 5150.5,
  });
  create(subscriber).error(
    Object.assign(new Error('Paid $18 to 123456789', { cause: refused }), { causedBy: { status: 422, data: answer } }),
  );
  // Leaves out the id and the times of the records, because they can contain any digits.
  const told = records.map(({ label, data }) => ({ label, data }));
  expect(JSON.stringify(told)).not.toMatch(/6789|52,000|5150|\$18|secret|Diaz&|name=|salary/);
  expect(records[0]).toMatchObject({
    label: 'Paid # to #',
    data: { causedBy: { status: 422 }, cause: { response: { status: 422 }, request: { method: 'GET', url: '/pay-rem/workers?…' } } },
  });
});

test('nothing that is told can fail the one who tells it', () => {
  const tracker = create(subscriber);
  const worker: Record<string, unknown> = { name: 'Ana' };
  tracker.event('saved', Object.assign(worker, { manager: worker }));
  tracker.error(Object.freeze(new Error('No answer')));
  expect(records).toMatchObject([{ data: { manager: { name: 'Ana' } } }, { label: 'No answer', count: 1 }]);
});

test('what is no error is only warned about', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  create(subscriber).error('a text');
  expect(warn).toHaveBeenCalledWith('A non-Error was passed to tracker.error:', 'a text');
  expect(records).toEqual([]);
});

test('each stop of a timer is a record of the same timer', () => {
  const stop = create(subscriber).start('load');
  stop();
  stop({ rows: 3 });
  const [first, second] = records;
  expect([first!.count, second!.count]).toEqual([1, 2]);
  expect(second!.id).toEqual(first!.id);
  expect(second!.start).toEqual(first!.start);
  expect(second).toMatchObject({ type: 'timer', label: 'load', duration: second!.stop - second!.start, data: { rows: 3 } });
});

test('a child adds to what its parents say, also when they say it later', () => {
  const parent = create(subscriber);
  const child = parent.child({ context: { component: 'a' } }).child();
  parent.context({ app: 'b', component: 'c', view: 'd' });
  child.event('saved', { view: 'e' });
  expect(records[0]!.data).toEqual({ component: 'a', app: 'b', view: 'e' });
});

test('a tracker without subscriber takes every call', () => {
  const tracker = create();
  tracker.event('a');
  tracker.start('b')();
  tracker.child().error(new Error('c'));
});

test('a timeline that refuses a name does not cost the record', () => {
  vi.spyOn(performance, 'mark').mockImplementation(() => {
    throw new SyntaxError('reserved');
  });
  create(subscriber).event('navigationStart');
  expect(records).toHaveLength(1);
});

test('the clock goes on where the platform has none of high resolution', () => {
  vi.stubGlobal('performance', undefined);
  const now = absoluteNow();
  vi.unstubAllGlobals();
  expect(Math.abs(now - Date.now())).toBeLessThan(5000);
});
