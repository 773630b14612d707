import { expect, test } from 'vitest';
import type { CommunicationDto, Recipient } from '../records';
import { communicationOf, finishedTodoOf } from './communication';

const todo: CommunicationDto = { id: 'todo', commType: 'TODO' };
const ada: Recipient = { firstName: 'Ada', lastName: 'Root', middleName: 'Ann', avatarId: 'ada', caids: ['A1'] };

test.each<[string, Recipient | undefined, Recipient]>([
  ['nobody', undefined, ada],
  ['nobody but the company', { firstName: '', lastName: '', caids: ['A2'] }, { ...ada, caids: ['A2'] }],
  ['the user in short', { firstName: 'Ada', lastName: 'Root' }, { ...ada, caids: undefined }],
  ['somebody else', { firstName: 'Eve', lastName: 'Root' }, { firstName: 'Eve', lastName: 'Root' }],
])('where a record names %s, nobody gets a stranger’s name or picture', (_, recipient, shown) => {
  expect(communicationOf({ ...todo, recipient }, ada).recipient).toEqual(shown);
});

test.each([
  ['TODO:17', '17'],
  ['TODO:17:A1', '17'],
  ['https://example.com:8080/a', undefined],
  ['TASKS', undefined],
  ['', undefined],
])('an update that leads to %s tells of the end of to-do %s', (callToActionLink, id) => {
  expect(finishedTodoOf(communicationOf({ id: 'update', commType: 'UPDATE', commContent: { callToActionLink } }))).toBe(id);
});
