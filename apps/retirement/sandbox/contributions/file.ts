import { typedFigure } from '@vandrel/framework/money';
import { xlsx } from '@vandrel/framework/spreadsheet';
import { tableRowsIn } from '@vandrel/sandbox/tables';
import type { ImportedEmployee, ImportedLoan } from '../../src/shared/contribution-records';
import type { PlanTerms } from '../accounts/terms';
import type { Member } from '../member';
import { contributionCodesOf, contributionKinds } from './contribution-kinds';
import type { Finding } from './findings';

const id = 'Employee ID';
const taxId = 'Social Security number';
const salary = 'Salary';
const hours = 'Hours';
const socSecWages = 'Social Security wages';
const names = ['First name', 'Last name'];
const loanColumns = ['A', 'B'] as const;
const loanHeads = (at: number) => [`Loan ${at + 1} number`, `Loan ${at + 1} payment`] as const;
const loansIn = ({ maxLoans }: PlanTerms) => loanColumns.slice(0, maxLoans);

const headsFor = (terms: PlanTerms): string[] => [
  id,
  taxId,
  ...names,
  salary,
  hours,
  socSecWages,
  ...contributionCodesOf(terms).map((code) => contributionKinds[code].column),
  ...loansIn(terms).flatMap((_, index) => loanHeads(index)),
];
export const payrollTemplate = (terms: PlanTerms): Uint8Array =>
  xlsx({ columns: headsFor(terms), textColumns: [id, taxId], rows: [] });

export interface FileRead {
  findings: Finding[];
  employees: ImportedEmployee[];
  /** Includes the rows that were skipped. */
  rowCount: number;
}

/**
 * Returns undefined for an empty cell, and NaN for an invalid amount. A comma is only allowed as a
 * thousands separator. Otherwise "117,60" would become 11,760.
 */
const amountIn = (text = ''): number | undefined => {
  if (!text.trim()) return undefined;
  const written = typedFigure(text, 2, false);
  return written && !written.startsWith('-') ? Math.round(Number(written) * 100) / 100 : Number.NaN;
};
const digits = (text = '') => text.replace(/\D/g, '');

/** Reads a payroll file. It is an export from payroll software, or the completed template. */
export async function readPayroll(
  file: File,
  terms: PlanTerms,
  members: readonly Member[],
): Promise<FileRead> {
  const [head, ...rows] = (await tableRowsIn(file)) ?? [];
  if (!head) return { findings: [{ code: 'unreadable' }], employees: [], rowCount: 0 };
  const columnIndexOf = (title: string) =>
    head.findIndex((one) => one.trim().toLowerCase() === title.toLowerCase());
  const missing = [salary, hours, socSecWages].filter((title) => columnIndexOf(title) < 0);
  if (columnIndexOf(id) < 0 && columnIndexOf(taxId) < 0) missing.unshift(id);
  if (missing.length > 0)
    return {
      findings: [{ code: 'columnsMissing', names: missing }],
      employees: [],
      rowCount: rows.length,
    };

  const people = members.map(({ employeeNumber, details }) => ({ employeeNumber, ...details }));
  const byId = new Map(people.flatMap((one) => (one.displayId ? [[one.displayId, one]] : [])));
  const byTaxId = new Map(
    people.flatMap((one) => (one.taxPayerId ? [[digits(one.taxPayerId), one]] : [])),
  );
  const employees = new Map<number, ImportedEmployee>();
  const unknown: string[] = [];
  const repeated: string[] = [];
  for (const [index, row] of rows.entries()) {
    const cell = (title: string) => row[columnIndexOf(title)] ?? '';
    const person = byId.get(cell(id)) ?? byTaxId.get(digits(cell(taxId)));
    // The first row has the column titles.
    const rowNumber = `${index + 2}`;
    if (!person) unknown.push(rowNumber);
    else if (employees.has(person.employeeNumber)) repeated.push(rowNumber);
    else {
      const loans = loansIn(terms).flatMap((loanColumn, order): ImportedLoan[] => {
        const [number, amount] = loanHeads(order).map((title) => amountIn(cell(title)));
        return number === undefined && amount === undefined
          ? []
          : [{ loanColumn, loanNumber: number, loanAmount: amount }];
      });
      employees.set(person.employeeNumber, {
        employeeNumber: person.employeeNumber,
        payrollNumber: person.displayId,
        firstName: person.firstName,
        lastName: person.lastName,
        salary: amountIn(cell(salary)),
        hours: amountIn(cell(hours)),
        socSecWages: amountIn(cell(socSecWages)),
        contributions: contributionCodesOf(terms).map((contributionCode) => ({
          contributionCode,
          amount: amountIn(cell(contributionKinds[contributionCode].column)) ?? 0,
        })),
        loans,
      });
    }
  }
  const findings: Finding[] = [
    ...(unknown.length > 0 ? [{ code: 'peopleUnknown' as const, names: unknown }] : []),
    ...(repeated.length > 0 ? [{ code: 'peopleRepeated' as const, names: repeated }] : []),
    ...(employees.size === 0 ? [{ code: 'nobody' as const }] : []),
  ];
  return { findings, employees: [...employees.values()], rowCount: rows.length };
}
