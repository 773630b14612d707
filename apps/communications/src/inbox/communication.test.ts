import { expect, test } from 'vitest';
import type { CommunicationDto, Recipient } from '../records';
import { communicationOf, finishedTodoIdOf, justAfter } from './communication';

const todo: CommunicationDto = { id: 'todo', commType: 'TODO' };
const ada: Recipient = {
  firstName: 'Ada',
  lastName: 'Root',
  middleName: 'Ann',
  avatarId: 'ada',
  caids: ['A1'],
};

test.each<[string, Recipient | undefined, Recipient]>([
  ['nobody', undefined, ada],
  [
    'nobody but the company',
    { firstName: '', lastName: '', caids: ['A2'] },
    { ...ada, caids: ['A2'] },
  ],
  ['the user in short', { firstName: 'Ada', lastName: 'Root' }, { ...ada, caids: undefined }],
  ['somebody else', { firstName: 'Eve', lastName: 'Root' }, { firstName: 'Eve', lastName: 'Root' }],
])(
  'A to-do whose recipient is %s never shows the name or picture of the wrong person',
  (_, recipient, shown) => {
    expect(communicationOf({ ...todo, recipient }, ada).recipient).toEqual(shown);
  },
);

test.each([
  ['TODO:17', '17'],
  ['TODO:17:A1', '17'],
  ['https://example.com:8080/a', undefined],
  ['TASKS', undefined],
  ['', undefined],
])('An update that links to "%s" refers to the completed to-do %s', (callToActionLink, id) => {
  expect(
    finishedTodoIdOf(
      communicationOf({ id: 'update', commType: 'UPDATE', commContent: { callToActionLink } }),
    ),
  ).toBe(id);
});

test('Dates without a time zone don’t mark newer messages as seen', () => {
  const seen = ['2026-12-24T09:00:00', '2026-12-24T08:00:00Z'].map((firstVisibleDate) =>
    communicationOf({ id: 'news', commType: 'MESSAGE', commContent: { firstVisibleDate } }),
  );
  expect(justAfter(seen)).toBe('2026-12-24T09:00:00.001Z');
});
