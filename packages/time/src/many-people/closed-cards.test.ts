import { expect, test } from 'vitest';
import type { AccessTemplate } from '../records/records';
import { peopleWithClosedCards } from './closed-cards';

const person = (UserID: number, TimeCardClosedThru?: string, TimeCardLockedThru?: string) => ({
  UserID,
  FirstName: 'Ana',
  LastName: 'Ruiz',
  TimeCardClosedThru,
  TimeCardLockedThru,
});
const people = [
  person(1, '2026-03-01T23:59:59'),
  person(2, '2026-02-15T23:59:59Z', '2026-03-08T23:59:59'),
  person(3),
  person(4, '2026-03-02T08:00:00'),
];
const access = (AllowEdit: boolean): AccessTemplate => ({
  HasFullAccess: false,
  FeatureAccessTemplateDetails: [
    {
      SectionType: 'CANEDITLOCKEDTIMECARDS',
      AllowView: true,
      AllowAdd: false,
      AllowEdit,
      AllowDelete: false,
    },
  ],
  FeatureAccessTemplateDetailSettings: [],
});

test.each([
  ['a closed day', '2026-03-01T09:00:00', true, [1, 4]],
  ['the minute before a card is open again', '2026-03-02T07:59:00', true, [4]],
  ['the minute from which it is open', '2026-03-02T08:00:00', true, []],
  ['a locked day, for whoever may not change it', '2026-03-02T08:00:00', false, [2]],
])('Finds employees whose time cards can’t be changed: %s', (_, from, mayEditLocked, ids) => {
  expect(
    peopleWithClosedCards(people, from, { access: access(mayEditLocked) }).map(
      ({ UserID }) => UserID,
    ),
  ).toEqual(ids);
});
