import type { CustomLayoutColumn, SummaryEmployee } from '@vandrel/time/operations';
import { expect, test } from 'vitest';
import { cellOf, hiddenCell } from './cells';
import { managerStatusOf, ownApprovalOf, type SummaryRights } from './statuses';

const hour = 3600;
const nobody = {
  CustomLayoutWorkTypeColumn: [],
  CustomLayoutOvertimeTypeColumn: [],
  CustomLayoutShiftDiffTypeColumn: [],
  CustomLayoutMiscTypeColumn: [],
} as unknown as SummaryEmployee;
const employee: SummaryEmployee = {
  ...nobody,
  CustomLayoutWorkTypeColumn: [
    {
      IsTotal: true,
      IsWorkType: true,
      PayTypeID: 0,
      RegDurationSecs: 8 * hour,
      UnpaidDurationSecs: hour,
    },
    {
      IsTotal: true,
      IsWorkType: false,
      PayTypeID: 0,
      RegDurationSecs: 99,
      TotalPaidDurationSecs: 4 * hour,
    },
    { IsTotal: false, IsWorkType: false, PayTypeID: 20, RegDurationSecs: 3 * hour },
    { IsTotal: false, IsWorkType: false, PayTypeID: 21, UnpaidDurationSecs: 3 * hour },
  ],
  CustomLayoutPayAdjustmentTypeColumn: [
    {
      IsTotal: true,
      PayAdjustmentID: 0,
      Amount: 1040.5,
      AmountWithMasking: null,
      PAAmountContainMasking: false,
    },
    {
      IsTotal: false,
      PayAdjustmentID: 2,
      Amount: null,
      AmountWithMasking: null,
      PAAmountContainMasking: true,
    },
    {
      IsTotal: false,
      PayAdjustmentID: 4,
      Amount: 99,
      AmountWithMasking: '12',
      PAAmountContainMasking: true,
    },
  ],
  CustomLayoutMiscTypeColumn: [
    { EntityID: '2', RegularSecs: 0, TotalEarnings: null, TotalPaidSecs: 0, UnpaidSecs: 0 },
    { EntityID: '5', RegularSecs: 0, TotalEarnings: 1, TotalPaidSecs: 0, UnpaidSecs: 0 },
  ],
};

test.each<
  [
    what: string,
    TypeID: CustomLayoutColumn['TypeID'],
    EntityID: string,
    cell: unknown,
    canSeeAdjustments?: boolean,
  ]
>([
  ['all work, also what is unpaid', 1, 'total', '9.00'],
  ['all other time, as far as it is paid', 2, 'total', '4.00'],
  ['vacation', 2, '20', '3.00'],
  ['a kind of time that nobody has reckoned', 2, '21', undefined],
  ['all pay adjustments', 5, 'total', '$1,040.50'],
  ['the same for those who may not see them', 5, 'total', undefined, false],
  ['one that is hidden', 5, '2', hiddenCell],
  ['one of which only a part may be seen', 5, '4', '$12.00'],
  ['hidden earnings', 6, '2', hiddenCell],
  ['a figure that nobody knows', 6, '5', undefined],
])('%s', (_what, TypeID, EntityID, cell, canSeeAdjustments = true) => {
  const column = { TypeID, EntityID, IsTotal: EntityID === 'total', Name: '', OrdinalPosition: 1 };
  const reader = { preference: { TimeDurationType: 1 }, canSeeAdjustments };
  expect(cellOf(employee, column, reader)).toBe(cell);
  expect(cellOf(nobody, column, reader)).toBeUndefined();
});

const all: SummaryRights = { timeCards: true, adjustments: true };
const onlyAdjustments = { ...all, timeCards: false };
/**
 * The approval of an employee: "yes" is all, "some" is a part, "no" is nothing. "-" means that
 * there is nothing to approve.
 */
const flags = {
  yes: [true, false],
  some: [true, true],
  no: [false, true],
  '-': [null, null],
} as const;
type Flags = keyof typeof flags;

test.each<[ofCard: Flags, ofAdjustments: Flags, rights: SummaryRights, status: string | undefined]>(
  [
    ['yes', '-', all, 'approved'],
    ['yes', 'yes', all, 'approved'],
    ['yes', 'no', all, 'partly'],
    ['some', '-', all, 'partly'],
    ['no', 'no', all, 'none'],
    ['-', 'yes', all, 'approved'],
    ['-', '-', all, undefined],
    ['no', 'yes', onlyAdjustments, 'approved'],
  ],
)(
  'Shows an employee’s own approval, with hours approved: %s, and pay adjustments approved: %s',
  (ofCard, ofAdjustments, rights, status) => {
    const [has, lacks] = flags[ofCard];
    const [hasAdjustments, lacksAdjustments] = flags[ofAdjustments];
    const told = {
      EmpApprovalIn: has,
      EmpApprovalOut: has,
      EmpUnapprovalIn: lacks,
      EmpUnapprovalOut: lacks,
      EmployeePayAdjustmentsApprovalStatus: hasAdjustments,
      EmployeePayAdjustmentsUnapprovalStatus: lacksAdjustments,
    };
    expect(ownApprovalOf({ ...nobody, ...told }, rights)).toBe(status);
  },
);

test.each<
  [what: string, told: Partial<SummaryEmployee>, rights: SummaryRights, status: string | undefined]
>([
  [
    'a missing punch comes first',
    { MissingPunchCount: 1, MgrApprovalIn: true },
    all,
    'missingPunches',
  ],
  ['a part of the hours', { MgrApprovalIn: true, MgrUnapprovalIn: true }, all, 'pending'],
  [
    'the hours, not the adjustments',
    { MgrApprovalIn: true, ManagerPayAdjustmentsApprovalStatus: false },
    all,
    'adjustments',
  ],
  [
    'everything',
    { MgrApprovalIn: true, ManagerPayAdjustmentsApprovalStatus: true },
    all,
    'approved',
  ],
  ['nothing to approve', { MgrApprovalIn: null }, all, undefined],
  [
    'hours that the reader does not see',
    { MissingPunchCount: 1, MgrUnapprovalIn: true },
    onlyAdjustments,
    undefined,
  ],
])('Shows the status of a manager’s approval: %s', (_what, told, rights, status) => {
  expect(managerStatusOf({ ...nobody, ...told }, rights)).toBe(status);
});
