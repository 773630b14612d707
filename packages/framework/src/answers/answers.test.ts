import { expect, test, vi } from 'vitest';
import { CalendarDate } from '../calendar-date/calendar-date';
import { get, restService } from '../rest-service/rest-service';
import { done, idsAsStrings, optionalRecord, page, record, recordWithEnvelope, rows, storedRecord } from './answers';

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
const answering = (answer: unknown) =>
  vi.stubGlobal('fetch', async () => (typeof answer === 'string' ? new Response(answer) : Response.json(answer)));

const goal = { id: 7, title: 'Bake' };
const attributes = (members: Record<string, unknown>) => ({
  ns: 'com.vandrel.Goal',
  attrs: Object.entries(members).map(([name, value]) => ({ name, value })),
});

test.each([
  ['bare', goal],
  ['in a list', [goal]],
  ['in content', { content: goal, metadata: { status: 'OK' }, messages: [] }],
  ['in content, beside what nobody knows', { content: [goal], personal: { partyId: 'P7' } }],
  ['in value', { value: [goal] }],
  ['in items', { items: goal }],
  ['with nulls', { content: [null, { ...goal, owner: null }], errors: null }],
  ['as attributes', { content: attributes(goal) }],
  ['as a text', JSON.stringify({ content: [goal] })],
])('a record and a list of one read the same %s', async (_, answer) => {
  answering(answer);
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
])('nothing is %j, which is enough for what is done', async (answer) => {
  answering(answer);
  await expect(goals.record()).rejects.toThrow('nothing');
  expect(await goals.maybe()).toBeUndefined();
  await goals.done();
  expect(await goals.rows()).toEqual([]);
});

test.each([
  ['<!doctype html><title>Sign in</title>'],
  [{ errors: [{ code: 'NOT_TODAY' }] }],
  [{ content: null, messages: [{ messageText: 'Not today.', status: 'ERROR' }] }],
])('%j has done nothing', async (answer) => {
  answering(answer);
  const { joined: _, ...others } = goals;
  for (const call of Object.values(others)) await expect(call()).rejects.toThrow();
});

test('what is entered anew is stored where the service says so, with or without the record; an empty record says nothing', async () => {
  for (const [answer, told] of [
    [goal, goal],
    ['', undefined],
    [true, undefined],
  ]) {
    answering(answer);
    expect(await goals.stored()).toEqual(told);
  }
  answering({});
  await expect(goals.stored()).rejects.toThrow('stored');
});

test('members that are called as an envelope’s belong to the record', async () => {
  const note = { id: 3, content: 'Called', status: 'SENT' };
  for (const answer of [note, { content: note }]) {
    answering(answer);
    expect(await goals.record()).toEqual(note);
  }
  answering({ status: 'READY' });
  expect(await goals.record()).toEqual({ status: 'READY' });
});

test('a record without anything in it is there: nothing has been told of its lists', async () => {
  for (const answer of [{ goals: null }, { content: {} }, { content: { goals: null } }, attributes({ goals: null })]) {
    answering(answer);
    expect(await goals.record()).toEqual({});
  }
});

test.each([
  [{ goals: [goal], total: 1 }],
  [{ content: [{ goals: [goal] }, { goals: null }] }],
  [{ content: { items: { goals: goal }, messages: [] } }],
  [{ content: [goal] }],
  [attributes({ goals: [attributes(goal)] })],
])('a list may stand under a name, which some leave out: %j', async (answer) => {
  answering(answer);
  expect(await goals.named()).toEqual([goal]);
  expect(await goals.one()).toEqual(goal);
  for (const none of [{ goals: null }, true, 'OK']) {
    answering(none);
    expect(await goals.named()).toEqual([]);
    expect(await goals.one()).toBeUndefined();
  }
  answering({ content: 4711 });
  expect(await goals.one()).toBe(4711);
});

test.each([
  ['beside the record', { items: goal, messageGroup: { messages: ['Late'] } }, { ...goal, messageGroup: { messages: ['Late'] } }],
  ['among its members', { ...goal, messages: ['Late'] }, { ...goal, messages: ['Late'] }],
  ['alone', { messages: [{ messageText: 'Late', status: 'ERROR' }] }, { messages: [{ messageText: 'Late', status: 'ERROR' }] }],
  ['nowhere', '', {}],
])('messages are joined to their record: %s', async (_, answer, told) => {
  answering(answer);
  expect(await goals.joined()).toEqual(told);
});

test('what the service hides is left out, and dates are dates', async () => {
  const date = { ns: CalendarDate.ns, year: 2026, month: 12, date: 24 };
  const { ns, attrs } = attributes({ id: 7, title: 'Secret', due: date });
  answering({ ns, attrs: attrs.map((one) => (one.name === 'title' ? { ...one, partialMaskType: 1 } : one)) });
  const found = await goals.record();
  expect(found).toEqual({ id: 7, due: new CalendarDate(2026, 12, 24) });
});

test('ids and keys may be numbers: whoever asks gets texts', async () => {
  answering({ content: { id: 7, places: [{ locationId: { entityKey: 8000120 } }] } });
  const { one } = restService('goals.url', { one: record(get<object>()(address)) }, idsAsStrings);
  expect(await one()).toEqual({ id: '7', places: [{ locationId: { entityKey: '8000120' } }] });
});

test('a page tells how many there are, and what could not be read', async () => {
  answering({ content: [goal], metadata: { pagination: { total: 40 } }, errors: [{ code: 'TOO_OLD' }] });
  expect(await goals.page()).toMatchObject({ rows: [goal], total: 40, errors: [{ code: 'TOO_OLD' }] });
  answering([goal]);
  expect(await goals.page()).toMatchObject({ rows: [goal], total: undefined, errors: [] });
});
