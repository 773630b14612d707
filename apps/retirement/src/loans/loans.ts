import type { EmployeeLoans, Loan } from '../shared/account-records';
import { type loanStatuses, rels } from '../shared/codes';
import type { Participant, StatusVariant } from '../shared/records';
import { ask } from '../shared/remote';
import type { Key } from './texts/en';

export const loadLoans = (employee: Participant): Promise<EmployeeLoans> =>
  ask.record<EmployeeLoans>(employee, rels.employeeLoans);

/** The service's statuses, and `late` for a loan with late payments. */
type LoanState = (typeof loanStatuses)[number] | 'late';

export const loanTexts = {
  late: 'retirement.loanState.late',
  repayment: 'retirement.loanState.repayment',
  requested: 'retirement.loanState.requested',
  paidOff: 'retirement.loanState.paidOff',
  defaulted: 'retirement.loanState.defaulted',
} as const satisfies Record<LoanState, Key>;

export const loanLooks: Readonly<Record<LoanState, StatusVariant>> = {
  late: 'warning',
  repayment: 'informational',
  requested: 'neutral',
  paidOff: 'affirmative',
  defaulted: 'danger',
};

export const loanState = ({ status, numberOfPaymentsInArrears = 0 }: Loan): string | undefined =>
  status === 'repayment' && numberOfPaymentsInArrears > 0 ? 'late' : status;
