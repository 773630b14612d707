import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import type { AccessTemplate } from '@vandrel/time/records';
import { expect, test } from 'vitest';
import { cardPersonMatcher, type DetailsFilterValues } from '../details/details-filters';
import { nextDayActionOf } from './judging';
import { quickFilterIn, quickFilterValuesOf } from './quick-filter';

const usual = {
  ApplyToDate: '2026-03-03T00:00:00',
  TimeCardShiftDetails: [{ TimeSlicePostID: 1 } as AdminShift],
  MissingPunchCount: 0,
  ManagerApprovalStatus: 'PENDING_REVIEW',
  IsTimeCardClosed: false,
  IsTimeCardLocked: false,
} as TimeCardDay;
const everything = { HasFullAccess: true } as AccessTemplate;
const nothing = { HasFullAccess: false } as AccessTemplate;

test.each<
  [
    what: string,
    day: Partial<TimeCardDay>,
    step: string | undefined,
    more?: { access?: AccessTemplate; canApproveTime?: boolean },
  ]
>([
  ['waits for a manager', {}, 'menu.approve'],
  ['is approved', { ManagerApprovalStatus: 'APPROVED' }, 'menu.unapprove'],
  ['lacks a punch', { MissingPunchCount: 1 }, 'fix'],
  ['lacks a punch, for a reader', { MissingPunchCount: 1 }, undefined, { access: nothing }],
  [
    'lacks a punch, for somebody who approves nothing',
    { MissingPunchCount: 1 },
    'fix',
    { canApproveTime: false },
  ],
  ['is closed', { IsTimeCardClosed: true, ManagerApprovalStatus: 'APPROVED' }, undefined],
  ['is empty', { TimeCardShiftDetails: [] }, undefined],
  ['is nothing that a manager has a say in', { ManagerApprovalStatus: 'NO_STATUS' }, undefined],
  ['is looked at by somebody who approves nothing', {}, undefined, { canApproveTime: false }],
])(
  'Finds the next action for a day that %s',
  (_what, day, step, { access = everything, canApproveTime = true } = {}) => {
    const approval = {
      approver: { canApproveTime },
      togglingDay: { isRunningFor: () => false },
      isRunning: false,
    };
    const found = nextDayActionOf(
      {
        approval: approval as never,
        access,
        context: {} as never,
        addMissingPunch: () => undefined,
      },
      { ...usual, ...day },
    );
    expect(found?.text).toBe(step && `vandrel.app.time.card.${step}`);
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
  expect(
    [true, undefined, false].map((IsUnapproved) => isMeant({ UserID: 1, IsUnapproved })),
  ).toEqual([true, true, false]);
});
