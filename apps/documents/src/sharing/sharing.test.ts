import { expect, test } from 'vitest';
import { defaultShareAllId as everyoneAnywhere } from '../data/codes';
import { type Distribution, distributionMetadataOf, isReady } from './distribution';
import { notificationIn, overridesOf } from './notification';
import {
  isSameSharing,
  type Sharing,
  sharedWithNobody,
  sharingChangeOf,
  sharingIn,
  targetsOf,
} from './sharing';

const everyone = 'G1';
const some: Sharing = { everyoneGroupId: undefined, groupIds: ['L1', 'P1'], weids: ['W1', 'W2'] };
const all: Sharing = { ...sharedWithNobody, everyoneGroupId: everyone };

test.each<
  [what: string, from: Sharing, to: Sharing, change: Partial<ReturnType<typeof sharingChangeOf>>]
>([
  [
    'nothing, in whatever order',
    some,
    { ...some, groupIds: ['P1', 'L1'], weids: ['W2', 'W1'] },
    {},
  ],
  [
    'only what differs',
    some,
    { everyoneGroupId: undefined, groupIds: ['L1', 'L2'], weids: ['W2', 'W3'] },
    { groupsAdded: ['L2'], groupsRemoved: ['P1'], workersAdded: ['W3'], workersRemoved: ['W1'] },
  ],
  [
    'everyone in place of groups',
    some,
    { ...some, everyoneGroupId: everyone },
    { groupsAdded: [everyone], groupsRemoved: ['L1', 'P1'] },
  ],
  ['no groups while everyone stays', all, { ...all, groupIds: ['L1'] }, {}],
  [
    'groups in place of everyone',
    all,
    { ...sharedWithNobody, groupIds: ['L1'] },
    { groupsAdded: ['L1'], groupsRemoved: [everyone] },
  ],
  [
    'nobody any more',
    { ...some, everyoneGroupId: everyone, weids: [] },
    sharedWithNobody,
    { groupsRemoved: ['L1', 'P1', everyone] },
  ],
])('Changing who a document is shared with sends %s', (_what, from, to, change) => {
  expect(sharingChangeOf(from, to)).toEqual({
    groupsAdded: [],
    groupsRemoved: [],
    workersAdded: [],
    workersRemoved: [],
    ...change,
  });
  expect(isSameSharing(from, to)).toBe(Object.keys(change).length === 0);
});

test.each([sharedWithNobody, some, all, { ...all, weids: ['W1'] }])(
  'The sharing settings %j are read back as they were sent',
  (sharing) => {
    expect(sharingIn(targetsOf(sharing), everyone)).toEqual(sharing);
  },
);

test('A document for everyone in several companies is shared with everyone in each of them', () => {
  const stored = sharingIn({ sharedGroups: [everyoneAnywhere] }, everyone);
  expect(sharingChangeOf(stored, all)).toEqual(sharingChangeOf(all, all));
  expect(sharingChangeOf(stored, sharedWithNobody).groupsRemoved).toEqual([everyoneAnywhere]);
});

test('Notifications use the chosen methods in a fixed order, or each person’s own preference', () => {
  expect(overridesOf({ isOverridden: true, methods: ['sms', 'email'] })).toEqual(['email', 'sms']);
  expect(overridesOf({ isOverridden: false, methods: ['sms'] })).toEqual([]);
  expect(notificationIn(['sms']).isOverridden).toBe(true);
  expect(notificationIn([]).isOverridden).toBe(false);
});

const plain: Distribution = { caids: ['1'], category: 'GENERAL', sharing: all };

test.each<[what: string, settings: Partial<Distribution>, isReady: boolean]>([
  ['all that is needed', {}, true],
  ['no category', { category: '' }, false],
  ['one day', { start: '2026-03-05', end: '2026-03-05' }, true],
  ['an end before its start', { start: '2026-03-05', end: '2026-03-04' }, false],
  [
    'no place where anybody finds it',
    { placement: { onboarding: false, myDocuments: false } },
    false,
  ],
  [
    'a day where nobody sees it',
    { placement: { onboarding: true, myDocuments: false }, daysUntilDue: 5 },
    false,
  ],
  [
    'a day where people see it',
    { placement: { onboarding: true, myDocuments: true }, daysUntilDue: 5 },
    true,
  ],
  ['no way to tell people', { notification: { isOverridden: true, methods: [] } }, false],
  ['everybody’s own way', { notification: { isOverridden: false, methods: [] } }, true],
])('Checks whether a document with %s can be sent', (_what, settings, expected) => {
  expect(isReady({ ...plain, ...settings })).toBe(expected);
});

test('Settings that aren’t offered aren’t sent, and missing dates are sent as the extreme dates', () => {
  const always = {
    category: 'GENERAL',
    sharedGroups: [everyone],
    sharedWorkers: [],
    startDate: '1970-01-01T00:00:00.000Z',
  };
  expect(distributionMetadataOf(plain)).toEqual({ ...always, endDate: '9999-12-31T00:00:00.000Z' });
  const placement = { onboarding: true, myDocuments: false };
  expect(
    distributionMetadataOf({
      ...plain,
      caids: ['1', '2'],
      end: '2026-12-31',
      placement,
      notification: notificationIn(['sms']),
    }),
  ).toEqual({
    ...always,
    caIds: ['1', '2'],
    endDate: '2026-12-31T00:00:00.000Z',
    onboarding: true,
    myDocumentsHide: true,
    notificationOverrides: ['sms'],
  });
});
