import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import type { AccessTemplate } from '@vandrel/time/records';
import { expect, test } from 'vitest';
import { cardPersonMatcher, type DetailsFilterValues } from '../details/details-filters';
import { nextDayActionOf } from './day-actions';
import { quickFilterIn, quickFilterValuesOf } from './quick-filter';

const pendingDay = {
  ApplyToDate: '2026-03-03T00:00:00',
  TimeCardShiftDetails: [{ TimeSlicePostID: 1 } as AdminShift],
  MissingPunchCount: 0,
  ManagerApprovalStatus: 'PENDING_REVIEW',
  IsTimeCardClosed: false,
  IsTimeCardLocked: false,
} as TimeCardDay;
const fullAccess = { HasFullAccess: true } as AccessTemplate;
const noAccess = { HasFullAccess: false } as AccessTemplate;

test.each<
  [
    what: string,
    day: Partial<TimeCardDay>,
    textKey: string | undefined,
    more?: { access?: AccessTemplate; canApproveTime?: boolean },
  ]
>([
  ['waits for a manager', {}, 'menu.approve'],
  ['is approved', { ManagerApprovalStatus: 'APPROVED' }, 'menu.unapprove'],
  ['lacks a punch', { MissingPunchCount: 1 }, 'fix'],
  [
    'lacks a punch, without the right to edit it',
    { MissingPunchCount: 1 },
    undefined,
    { access: noAccess },
  ],
  [
    'lacks a punch, without the right to approve',
    { MissingPunchCount: 1 },
    'fix',
    { canApproveTime: false },
  ],
  ['is closed', { IsTimeCardClosed: true, ManagerApprovalStatus: 'APPROVED' }, undefined],
  ['is empty', { TimeCardShiftDetails: [] }, undefined],
  ['needs no approval', { ManagerApprovalStatus: 'NO_STATUS' }, undefined],
  ['waits for a manager, without the right to approve', {}, undefined, { canApproveTime: false }],
])(
  'Finds the next action for a day that %s',
  (_what, day, textKey, { access = fullAccess, canApproveTime = true } = {}) => {
    const approval = {
      approver: { canApproveTime },
      togglingDay: { isRunningFor: () => false },
      isRunning: false,
    };
    const action = nextDayActionOf(
      {
        approval: approval as never,
        access,
        context: {} as never,
        addMissingPunch: () => undefined,
      },
      { ...pendingDay, ...day },
    );
    expect(action?.text).toBe(textKey && `vandrel.app.time.card.${textKey}`);
  },
);

test('The quick filter is recognized from the applied filters, but not if another one is added', () => {
  const applied = (more: Partial<DetailsFilterValues> = {}) => ({
    ...quickFilterValuesOf('missingPunches'),
    search: 'a',
    ...more,
  });
  const saved = { id: '7', name: 'Nights' };
  expect(quickFilterIn(applied())).toBe('missingPunches');
  expect(quickFilterIn(applied({ unit: [{ id: '3', name: 'Shop' }] }))).toBeUndefined();
  expect(quickFilterIn({ ...quickFilterValuesOf(saved), search: '' })).toBe('saved 7');
});

test('The unapproved filter includes employees whose approval status is unknown', () => {
  const isMeant = cardPersonMatcher({
    ...quickFilterValuesOf('everybody'),
    data: ['unapproved'],
    search: '',
  });
  expect(isMeant({ UserID: 1, IsUnapproved: true })).toBe(true);
  expect(isMeant({ UserID: 1, IsUnapproved: undefined })).toBe(true);
  expect(isMeant({ UserID: 1, IsUnapproved: false })).toBe(false);
});
