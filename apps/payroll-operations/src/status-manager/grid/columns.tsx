import type { Columns } from '@vandrel/framework/list';
import type { PayrollInfo } from '../records';
import {
  branchOf,
  holdReasonText,
  holdSetByText,
  holdSetDay,
  nameOf,
  payrollStatusText,
} from './cells';
import { CompanyCell } from './company-cell';
import { HoldCell, HoldCommentCell } from './hold-cells';

/** The last part of the automation id of each column's cells. */
export const PayrollColumnId = {
  COMPANY_INFO: 'companyInfoColumn',
  CLUSTER_BRANCH: 'clusternBranchColumn',
  PRIMARY_SPECIALIST: 'primarySpecialistColumn',
  CHECK_DATE: 'checkDateColumn',
  PAYROLL_STATUS: 'payrollStatusColumn',
  HOLD_REASON: 'holdReasonColumn',
  HOLD_COMMENT: 'holdCommentColumn',
  HOLD_SET_BY: 'holdSetByColumn',
  HOLD_SET_DATE: 'holdSetDateColumn',
  PAYROLL_SUBMITTED_BY: 'payrollSubmittedbyColumn',
  WORK_GROUP_LEADER: 'workGroupleaderColumn',
} as const;

export const payrollColumns = {
  COMPANY_INFO: {
    text: 'psm.column.company',
    value: ({ client }) => client.name,
    draw: CompanyCell,
    sort: 'asc',
    search: true,
  },
  CLUSTER_BRANCH: { text: 'psm.column.branch', value: branchOf, sort: 'asc' },
  PRIMARY_SPECIALIST: {
    text: 'psm.column.specialist',
    value: (row) => nameOf(row.primarySpecialist),
    sort: 'asc',
  },
  CHECK_DATE: {
    text: 'psm.column.checkDate',
    value: (row) => row.payPeriodCheckDate,
    date: 'medium',
    sort: 'asc',
  },
  PAYROLL_STATUS: { text: 'psm.column.status', value: payrollStatusText, sort: 'asc' },
  HOLD_REASON: { text: 'psm.column.hold', value: holdReasonText, draw: HoldCell, sort: 'asc' },
  HOLD_COMMENT: { text: 'psm.column.comment', value: () => '', draw: HoldCommentCell },
  HOLD_SET_BY: { text: 'psm.column.setBy', value: holdSetByText, sort: 'asc' },
  HOLD_SET_DATE: {
    text: 'psm.column.setOn',
    value: holdSetDay,
    date: 'medium',
    sort: 'desc',
  },
  PAYROLL_SUBMITTED_BY: {
    text: 'psm.column.submittedBy',
    value: (row) => nameOf(row.payrollLastSubmittedBy),
    sort: 'asc',
  },
  WORK_GROUP_LEADER: {
    text: 'psm.column.leader',
    value: (row) => nameOf(row.workGroupLeader),
    sort: 'asc',
  },
} as const satisfies Record<keyof typeof PayrollColumnId, Columns<PayrollInfo>[string]>;

const grid = 'vandrel.payroll.statusManager.table';
export const gridIds = {
  onlyAttribute: 'data-testid',
  cell: (index: number, column: string) =>
    `${grid}.${index}.${PayrollColumnId[column as keyof typeof PayrollColumnId]}`,
} as const;
