import { expect, test, vi } from 'vitest';
import { CalendarDate } from '../calendar-date/calendar-date';
import { get, restService } from '../rest-service/rest-service';
import {
  done,
  idsAsStrings,
  optionalRecord,
  page,
  record,
  recordWithEnvelope,
  rows,
  storedRecord,
} from './answers';

interface Goal {
  id: number;
  title?: string;
}
const address = '/goals-rem/goals';
const goals = restService('goals.url', {
  record: record(get<Goal>()(address)),
  maybe: optionalRecord(get<Goal>()(address)),
  rows: rows(get<Goal>()(address)),
  page: page(get<Goal>()(address)),
  joined: recordWithEnvelope(get<Goal>()(address)),
  stored: storedRecord(get<Goal>()(address)),
  named: rows(get<Goal>()(address), 'goals'),
  one: optionalRecord(get<Goal>()(address), 'goals'),
  done: done(get()(address)),
});
const respondWith = (answer: unknown) =>
  vi.stubGlobal('fetch', async () =>
    typeof answer === 'string' ? new Response(answer) : Response.json(answer),
  );

const goal = { id: 7, title: 'Bake' };
const attributes = (members: Record<string, unknown>) => ({
  ns: 'com.vandrel.Goal',
  attrs: Object.entries(members).map(([name, value]) => ({ name, value })),
});

test.each([
  ['bare', goal],
  ['in a list', [goal]],
  ['in content', { content: goal, metadata: { status: 'OK' }, messages: [] }],
  ['in content, beside an unknown member', { content: [goal], personal: { partyId: 'P7' } }],
  ['in value', { value: [goal] }],
  ['in items', { items: goal }],
  ['with nulls', { content: [null, { ...goal, owner: null }], errors: null }],
  ['as attributes', { content: attributes(goal) }],
  ['as a text', JSON.stringify({ content: [goal] })],
])('Reads one record and a list of one record alike when they arrive %s', async (_, answer) => {
  respondWith(answer);
  expect(await goals.record()).toEqual(goal);
  expect(await goals.maybe()).toEqual(goal);
  expect(await goals.rows()).toEqual([goal]);
});

test.each([
  [null],
  [''],
  [{}],
  [[]],
  [{ content: null }],
  [{ content: [] }],
  [{ content: null, status: 'OK' }],
  [{ metadata: {} }],
  [true],
  ['OK'],
  [{ status: 'OK' }],
  [{ success: true }],
])('The response %j contains no record, but confirms a change', async (answer) => {
  respondWith(answer);
  await expect(goals.record()).rejects.toThrow('nothing');
  expect(await goals.maybe()).toBeUndefined();
  await goals.done();
  expect(await goals.rows()).toEqual([]);
});

test.each([
  ['<!doctype html><title>Sign in</title>'],
  [{ errors: [{ code: 'NOT_TODAY' }] }],
  [{ content: null, messages: [{ messageText: 'Not today.', status: 'ERROR' }] }],
])('The response %j counts as a failure', async (answer) => {
  respondWith(answer);
  const { joined: _, ...others } = goals;
  for (const call of Object.values(others)) await expect(call()).rejects.toThrow();
});

test('A created record may be returned or not, but an empty record in the response is an error', async () => {
  for (const [answer, expected] of [
    [goal, goal],
    ['', undefined],
    [true, undefined],
  ]) {
    respondWith(answer);
    expect(await goals.stored()).toEqual(expected);
  }
  respondWith({});
  await expect(goals.stored()).rejects.toThrow('stored');
});

test('Fields named like those of a response envelope stay in the record', async () => {
  const note = { id: 3, content: 'Called', status: 'SENT' };
  for (const answer of [note, { content: note }]) {
    respondWith(answer);
    expect(await goals.record()).toEqual(note);
  }
  respondWith({ status: 'READY' });
  expect(await goals.record()).toEqual({ status: 'READY' });
});

test('A record whose lists are empty or missing is still returned', async () => {
  for (const answer of [
    { goals: null },
    { content: {} },
    { content: { goals: null } },
    attributes({ goals: null }),
  ]) {
    respondWith(answer);
    expect(await goals.record()).toEqual({});
  }
});

test.each([
  [{ goals: [goal], total: 1 }],
  [{ content: [{ goals: [goal] }, { goals: null }] }],
  [{ content: { items: { goals: goal }, messages: [] } }],
  [{ content: [goal] }],
  [attributes({ goals: [attributes(goal)] })],
])('Finds a list with or without its name in the response %j', async (answer) => {
  respondWith(answer);
  expect(await goals.named()).toEqual([goal]);
  expect(await goals.one()).toEqual(goal);
  for (const none of [{ goals: null }, true, 'OK']) {
    respondWith(none);
    expect(await goals.named()).toEqual([]);
    expect(await goals.one()).toBeUndefined();
  }
  respondWith({ content: 4711 });
  expect(await goals.one()).toBe(4711);
});

test.each([
  [
    'beside the record',
    { items: goal, messageGroup: { messages: ['Late'] } },
    { ...goal, messageGroup: { messages: ['Late'] } },
  ],
  ['among its members', { ...goal, messages: ['Late'] }, { ...goal, messages: ['Late'] }],
  [
    'alone',
    { messages: [{ messageText: 'Late', status: 'ERROR' }] },
    { messages: [{ messageText: 'Late', status: 'ERROR' }] },
  ],
  ['nowhere', '', {}],
])('Returns the record together with its messages: %s', async (_, answer, expected) => {
  respondWith(answer);
  expect(await goals.joined()).toEqual(expected);
});

test('Leaves out fields that the service has masked, and converts dates', async () => {
  const date = { ns: CalendarDate.ns, year: 2026, month: 12, date: 24 };
  const { ns, attrs } = attributes({ id: 7, title: 'Secret', due: date });
  respondWith({
    ns,
    attrs: attrs.map((one) => (one.name === 'title' ? { ...one, partialMaskType: 1 } : one)),
  });
  const found = await goals.record();
  expect(found).toEqual({ id: 7, due: new CalendarDate(2026, 12, 24) });
});

test('Converts numeric ids and keys to text', async () => {
  respondWith({ content: { id: 7, places: [{ locationId: { entityKey: 8000120 } }] } });
  const { one } = restService('goals.url', { one: record(get<object>()(address)) }, idsAsStrings);
  expect(await one()).toEqual({ id: '7', places: [{ locationId: { entityKey: '8000120' } }] });
});

test('A page of rows has the total count and the errors of unreadable rows', async () => {
  respondWith({
    content: [goal],
    metadata: { pagination: { total: 40 } },
    errors: [{ code: 'TOO_OLD' }],
  });
  expect(await goals.page()).toMatchObject({
    rows: [goal],
    total: 40,
    errors: [{ code: 'TOO_OLD' }],
  });
  respondWith([goal]);
  expect(await goals.page()).toMatchObject({ rows: [goal], total: undefined, errors: [] });
});
