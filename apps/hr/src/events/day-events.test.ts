import { expect, test } from 'vitest';
import type { CalendarEvent } from '../data/records';
import { byDay, linesOf, morePeopleCountIn, withChange } from './day-events';
import { eventFactsOf, findInvitees, formOf, inputOf } from './event-form';

const person = (
  type: 'Birthday' | 'Anniversary' | 'NextRaise',
  firstName: string,
  eventDate = '6/15/2027',
): CalendarEvent => ({
  type,
  firstName,
  lastName: 'Lee',
  eventDate,
});
const custom = (eventId: number, eventTitle: string): CalendarEvent => ({
  type: 'Custom',
  eventId,
  eventTitle,
  isCompanyWide: true,
  eventDate: '6/15/2027',
});

test('Events of the same type share a line, and a full day shows how many more there are', () => {
  const birthdays = ['Ann', 'Bo', 'Cy'].map((name) => person('Birthday', name));
  const events = [
    ...birthdays,
    person('NextRaise', 'Di'),
    custom(1, 'Audit'),
    custom(2, 'Picnic'),
    person('Anniversary', 'Ed'),
  ];
  const lines = linesOf(events);
  expect(lines.map((line) => [line.kind, line.events.length])).toEqual([
    ['Custom', 1],
    ['Custom', 1],
    ['Birthday', 3],
    ['Anniversary', 1],
    ['NextRaise', 1],
  ]);
  // The line with three birthdays names only the first person.
  expect(morePeopleCountIn(lines)).toBe(2);
  expect(linesOf(events, { areCustomEventsTogether: true })).toHaveLength(4);
});

test('An event with an invalid date or an unknown type doesn’t affect the others', () => {
  const odd = { ...person('Birthday', 'Bo'), type: 'constructor' } as unknown as CalendarEvent;
  const days = byDay([
    person('Birthday', 'Ann', '3/7/2027'),
    person('Birthday', 'Cy', 'soon'),
    odd,
  ]);
  expect([...days.keys()]).toEqual(['2027-03-07']);
});

test('A saved event replaces its former version, and a deleted one is removed', () => {
  const saved = { ...custom(2, 'Picnic at noon') } as Extract<CalendarEvent, { type: 'Custom' }>;
  const events = [custom(1, 'Audit'), custom(2, 'Picnic')];
  expect(withChange(events, { caid: 'A', eventId: 2, saved })).toEqual([custom(1, 'Audit'), saved]);
  expect(withChange(events, { caid: 'A', eventId: 1 })).toEqual([custom(2, 'Picnic')]);
  expect(withChange([], { caid: 'A', eventId: 2, saved })).toEqual([saved]);
});

const ann = { displayName: 'Ann Lee', employeeId: 'A12' } as const;
const bo = { displayName: 'Bo Anders', employeeId: '7' } as const;

test.each([
  ['', [ann, bo]],
  ['AN', [ann, bo]],
  ['a12', [ann]],
  [' lee ', [ann]],
  ['x', []],
])('Searching for "%s" finds employees by name or number', (text, found) => {
  expect(findInvitees(text, [ann, bo])).toEqual(found);
});

test('An event for the whole company is sent without a guest list', () => {
  const form = { ...formOf({}, '2027-06-15'), title: ' Picnic ', people: [ann] };
  expect(inputOf(form)).toMatchObject({
    eventTitle: 'Picnic',
    eventStartDate: '2027-06-15',
    workerList: ['A12'],
  });
  expect(inputOf({ ...form, isCompanyWide: true }).workerList).toEqual([]);
  expect(eventFactsOf(form).fieldsChanged).toEqual(['eventStartDate', 'eventTitle', 'workerList']);
});
