import { sortBy } from 'es-toolkit';
import { sumOf } from '../shared/amounts';
import type { ImportedEmployee } from '../shared/contribution-records';

export const contributedBy = ({ contributions = [] }: ImportedEmployee): number => sumOf(contributions.map(({ amount }) => amount));

/** What the plan takes for one person: contributions, and what they pay back. */
export const withdrawnFor = (employee: ImportedEmployee): number =>
  sumOf([contributedBy(employee), ...(employee.loans ?? []).map(({ loanAmount }) => loanAmount)]);

/** A plan may allow more, but a payroll has room for two. */
const mostLoans = 2;
export const loanColumnCount = (allowed: number | undefined, employees: readonly ImportedEmployee[]): number =>
  Math.min(mostLoans, allowed ?? Math.max(0, ...employees.map(({ loans = [] }) => loans.length)));

export const loansInOrder = ({ loans = [] }: ImportedEmployee) => sortBy(loans, ['loanColumn']);
