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
  ['all work, including unpaid time', 1, 'total', '9.00'],
  ['all other time, without unpaid time', 2, 'total', '4.00'],
  ['vacation', 2, '20', '3.00'],
  ['a type of time without calculated hours', 2, '21', undefined],
  ['all pay adjustments', 5, 'total', '$1,040.50'],
  ['all pay adjustments, without the right to see them', 5, 'total', undefined, false],
  ['a hidden pay adjustment', 5, '2', hiddenCell],
  ['a pay adjustment that is partly hidden', 5, '4', '$12.00'],
  ['hidden earnings', 6, '2', hiddenCell],
  ['an unknown figure', 6, '5', undefined],
])('The column shows %s', (_what, TypeID, EntityID, cell, canSeeAdjustments = true) => {
  const column = { TypeID, EntityID, IsTotal: EntityID === 'total', Name: '', OrdinalPosition: 1 };
  const reader = { preference: { TimeDurationType: 1 }, canSeeAdjustments };
  expect(cellOf(employee, column, reader)).toBe(cell);
  expect(cellOf(nobody, column, reader)).toBeUndefined();
});

const fullRights: SummaryRights = { timeCards: true, adjustments: true };
const onlyAdjustments = { ...fullRights, timeCards: false };
/** What an employee has approved. "-" means that there is nothing to approve. */
const approvals = {
  all: { has: true, lacks: false },
  some: { has: true, lacks: true },
  none: { has: false, lacks: true },
  '-': { has: null, lacks: null },
} as const;
type Approval = keyof typeof approvals;

test.each<
  [hours: Approval, adjustments: Approval, rights: SummaryRights, status: string | undefined]
>([
  ['all', '-', fullRights, 'approved'],
  ['all', 'all', fullRights, 'approved'],
  ['all', 'none', fullRights, 'partly'],
  ['some', '-', fullRights, 'partly'],
  ['none', 'none', fullRights, 'none'],
  ['-', 'all', fullRights, 'approved'],
  ['-', '-', fullRights, undefined],
  ['none', 'all', onlyAdjustments, 'approved'],
])(
  'Shows an employee’s own approval, with hours approved: %s, and pay adjustments approved: %s',
  (hours, adjustments, rights, status) => {
    const row = {
      ...nobody,
      EmpApprovalIn: approvals[hours].has,
      EmpApprovalOut: approvals[hours].has,
      EmpUnapprovalIn: approvals[hours].lacks,
      EmpUnapprovalOut: approvals[hours].lacks,
      EmployeePayAdjustmentsApprovalStatus: approvals[adjustments].has,
      EmployeePayAdjustmentsUnapprovalStatus: approvals[adjustments].lacks,
    };
    expect(ownApprovalOf(row, rights)).toBe(status);
  },
);

test.each<
  [
    what: string,
    fields: Partial<SummaryEmployee>,
    rights: SummaryRights,
    status: string | undefined,
  ]
>([
  [
    'a missing punch comes first',
    { MissingPunchCount: 1, MgrApprovalIn: true },
    fullRights,
    'missingPunches',
  ],
  [
    'some hours aren’t approved',
    { MgrApprovalIn: true, MgrUnapprovalIn: true },
    fullRights,
    'pending',
  ],
  [
    'only the hours are approved',
    { MgrApprovalIn: true, ManagerPayAdjustmentsApprovalStatus: false },
    fullRights,
    'adjustments',
  ],
  [
    'everything is approved',
    { MgrApprovalIn: true, ManagerPayAdjustmentsApprovalStatus: true },
    fullRights,
    'approved',
  ],
  ['nothing to approve', { MgrApprovalIn: null }, fullRights, undefined],
  [
    'hours that the user can’t see don’t count',
    { MissingPunchCount: 1, MgrUnapprovalIn: true },
    onlyAdjustments,
    undefined,
  ],
])('Shows the status of a manager’s approval: %s', (_what, fields, rights, status) => {
  expect(managerStatusOf({ ...nobody, ...fields }, rights)).toBe(status);
});
