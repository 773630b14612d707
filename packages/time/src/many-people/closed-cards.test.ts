import { expect, test } from 'vitest';
import type { AccessTemplate } from '../records/records';
import { peopleWithClosedCards } from './closed-cards';

const people = [
  { UserID: 1, TimeCardClosedThru: '2026-03-01T23:59:59' },
  {
    UserID: 2,
    TimeCardClosedThru: '2026-02-15T23:59:59Z',
    TimeCardLockedThru: '2026-03-08T23:59:59',
  },
  { UserID: 3 },
  { UserID: 4, TimeCardClosedThru: '2026-03-02T08:00:00' },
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
  { what: 'a closed day', time: '2026-03-01T09:00:00', mayEditLocked: true, ids: [1, 4] },
  {
    what: 'the minute before a card is open',
    time: '2026-03-02T07:59:00',
    mayEditLocked: true,
    ids: [4],
  },
  {
    what: 'the minute from which the card is open',
    time: '2026-03-02T08:00:00',
    mayEditLocked: true,
    ids: [],
  },
  {
    what: 'a locked day, for users who may not edit it',
    time: '2026-03-02T08:00:00',
    mayEditLocked: false,
    ids: [2],
  },
])('Finds employees whose time cards can’t be changed: $what', ({ time, mayEditLocked, ids }) => {
  const found = peopleWithClosedCards(people, time, { access: access(mayEditLocked) });
  expect(found.map(({ UserID }) => UserID)).toEqual(ids);
});
