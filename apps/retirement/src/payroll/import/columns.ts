import { uniq } from 'es-toolkit';
import { type ImportedLoan, importColumns } from '../../shared/contribution-records';
import type { Key } from '../texts/en';

/** Other loans have no type in the names of their columns. */
const namedLoanTypes: readonly string[] = ['PSP', 'MPP'];

/** Returns the names that the service uses for errors in a loan. */
export function loanColumnsOf({ loanType = '', loanColumn }: ImportedLoan): {
  number: string;
  amount: string;
} {
  const prefix = namedLoanTypes.includes(loanType) ? (`${loanType}_` as 'PSP_' | 'MPP_') : '';
  const position = loanColumn === 'A' ? 1 : 2;
  return {
    number: importColumns[`${prefix}LOAN_NUMBER_${position}`],
    amount: importColumns[`${prefix}LOAN_PAYMENT_AMOUNT_${position}`],
  };
}

const columnTexts: Partial<Record<string, Key>> = {
  SALARY: 'retirement.annualTotals.editEntry.modal.salary',
  HOURS: 'retirement.annualTotals.editEntry.modal.hours',
  SOC_SEC_WAGES: 'retirement.annualTotals.editEntry.modal.socSecWages',
  CONTRIBUTIONS: 'retirement.payrolls.contributions',
};
function columnNameOf(column: string): Key {
  if (column.includes('LOAN_NUMBER')) return 'retirement.import.payroll.column.loanNumber';
  if (column.includes('LOAN_PAYMENT')) return 'retirement.import.payroll.column.loanAmount';
  return columnTexts[column] ?? 'retirement.import.payroll.column.other';
}

/** Returns the names of the columns that have to be completed. */
export const columnNames = (columns: readonly string[]): Key[] => uniq(columns.map(columnNameOf));
