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

test.each<{
  what: string;
  TypeID: CustomLayoutColumn['TypeID'];
  EntityID: string;
  cell: unknown;
  canSeeAdjustments?: boolean;
}>([
  { what: 'all work, including unpaid time', TypeID: 1, EntityID: 'total', cell: '9.00' },
  { what: 'all other time, without unpaid time', TypeID: 2, EntityID: 'total', cell: '4.00' },
  { what: 'vacation', TypeID: 2, EntityID: '20', cell: '3.00' },
  { what: 'a type of time without calculated hours', TypeID: 2, EntityID: '21', cell: undefined },
  { what: 'all pay adjustments', TypeID: 5, EntityID: 'total', cell: '$1,040.50' },
  {
    what: 'all pay adjustments, without the right to see them',
    TypeID: 5,
    EntityID: 'total',
    cell: undefined,
    canSeeAdjustments: false,
  },
  { what: 'a hidden pay adjustment', TypeID: 5, EntityID: '2', cell: hiddenCell },
  { what: 'a pay adjustment that is partly hidden', TypeID: 5, EntityID: '4', cell: '$12.00' },
  { what: 'hidden earnings', TypeID: 6, EntityID: '2', cell: hiddenCell },
  { what: 'an unknown figure', TypeID: 6, EntityID: '5', cell: undefined },
])('The column shows $what', ({ TypeID, EntityID, cell, canSeeAdjustments = true }) => {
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

test.each<{
  hours: Approval;
  adjustments: Approval;
  rights: SummaryRights;
  status: string | undefined;
}>([
  { hours: 'all', adjustments: '-', rights: fullRights, status: 'approved' },
  { hours: 'all', adjustments: 'all', rights: fullRights, status: 'approved' },
  { hours: 'all', adjustments: 'none', rights: fullRights, status: 'partly' },
  { hours: 'some', adjustments: '-', rights: fullRights, status: 'partly' },
  { hours: 'none', adjustments: 'none', rights: fullRights, status: 'none' },
  { hours: '-', adjustments: 'all', rights: fullRights, status: 'approved' },
  { hours: '-', adjustments: '-', rights: fullRights, status: undefined },
  { hours: 'none', adjustments: 'all', rights: onlyAdjustments, status: 'approved' },
])(
  'Shows an employee’s own approval, with hours approved: $hours, and pay adjustments approved: $adjustments',
  ({ hours, adjustments, rights, status }) => {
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

test.each<{
  what: string;
  fields: Partial<SummaryEmployee>;
  rights: SummaryRights;
  status: string | undefined;
}>([
  {
    what: 'a missing punch comes first',
    fields: { MissingPunchCount: 1, MgrApprovalIn: true },
    rights: fullRights,
    status: 'missingPunches',
  },
  {
    what: 'some hours aren’t approved',
    fields: { MgrApprovalIn: true, MgrUnapprovalIn: true },
    rights: fullRights,
    status: 'pending',
  },
  {
    what: 'only the hours are approved',
    fields: { MgrApprovalIn: true, ManagerPayAdjustmentsApprovalStatus: false },
    rights: fullRights,
    status: 'adjustments',
  },
  {
    what: 'everything is approved',
    fields: { MgrApprovalIn: true, ManagerPayAdjustmentsApprovalStatus: true },
    rights: fullRights,
    status: 'approved',
  },
  {
    what: 'nothing to approve',
    fields: { MgrApprovalIn: null },
    rights: fullRights,
    status: undefined,
  },
  {
    what: 'hours that the user can’t see don’t count',
    fields: { MissingPunchCount: 1, MgrUnapprovalIn: true },
    rights: onlyAdjustments,
    status: undefined,
  },
])('Shows the status of a manager’s approval: $what', ({ fields, rights, status }) => {
  expect(managerStatusOf({ ...nobody, ...fields }, rights)).toBe(status);
});
