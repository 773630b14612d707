import { sortBy } from 'es-toolkit';
import { sumOf } from '../shared/amounts';
import type { ImportedEmployee } from '../shared/contribution-records';

export const contributedBy = ({ contributions = [] }: ImportedEmployee): number =>
  sumOf(contributions.map(({ amount }) => amount));

/** Returns the amount that is debited for an employee: contributions and loan payments. */
export const withdrawnFor = (employee: ImportedEmployee): number =>
  sumOf([contributedBy(employee), ...(employee.loans ?? []).map(({ loanAmount }) => loanAmount)]);

/** A plan may allow more loans, but a payroll has only two columns for them. */
const mostLoans = 2;
export const loanColumnCount = (
  allowed: number | undefined,
  employees: readonly ImportedEmployee[],
): number =>
  Math.min(mostLoans, allowed ?? Math.max(0, ...employees.map(({ loans = [] }) => loans.length)));

export const loansInOrder = ({ loans = [] }: ImportedEmployee) => sortBy(loans, ['loanColumn']);
