import { sortBy } from 'es-toolkit';
import { sumOf } from '../shared/amounts';
import type { ImportedEmployee } from '../shared/contribution-records';

export const contributedBy = ({ contributions = [] }: ImportedEmployee): number =>
  sumOf(contributions.map(({ amount }) => amount));

/** Returns the amount that is debited for an employee: contributions and loan payments. */
export function withdrawnFor(employee: ImportedEmployee): number {
  const { loans = [] } = employee;
  const loanPayments = loans.map(({ loanAmount }) => loanAmount);
  return sumOf([contributedBy(employee), ...loanPayments]);
}

/** A plan may allow more loans, but a payroll has only two columns for them. */
const maxLoanColumns = 2;
/** Without the number of allowed loans, it is the largest number that an employee has. */
export function loanColumnCount(
  employees: readonly ImportedEmployee[],
  allowedLoans?: number,
): number {
  const mostLoans = Math.max(0, ...employees.map(({ loans = [] }) => loans.length));
  return Math.min(maxLoanColumns, allowedLoans ?? mostLoans);
}

export const loansInOrder = ({ loans = [] }: ImportedEmployee) => sortBy(loans, ['loanColumn']);
