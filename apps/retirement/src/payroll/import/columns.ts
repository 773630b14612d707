import { uniq } from 'es-toolkit';
import { type ImportedLoan, importColumns } from '../../shared/contribution-records';
import type { Key } from '../texts/en';

const kinds: readonly string[] = ['PSP', 'MPP'];

/** Returns the names that the service uses for errors in a loan. */
export function loanColumnsOf({ loanType = '', loanColumn }: ImportedLoan): {
  number: string;
  amount: string;
} {
  const kind = kinds.includes(loanType) ? (`${loanType}_` as 'PSP_' | 'MPP_') : '';
  const place = loanColumn === 'A' ? 1 : 2;
  return {
    number: importColumns[`${kind}LOAN_NUMBER_${place}`],
    amount: importColumns[`${kind}LOAN_PAYMENT_AMOUNT_${place}`],
  };
}

const names: readonly (readonly [has: RegExp, name: Key])[] = [
  [/LOAN_NUMBER/, 'retirement.import.payroll.column.loanNumber'],
  [/LOAN_PAYMENT/, 'retirement.import.payroll.column.loanAmount'],
  [/^SALARY$/, 'retirement.annualTotals.editEntry.modal.salary'],
  [/^HOURS$/, 'retirement.annualTotals.editEntry.modal.hours'],
  [/^SOC_SEC_WAGES$/, 'retirement.annualTotals.editEntry.modal.socSecWages'],
  [/^CONTRIBUTIONS$/, 'retirement.payrolls.contributions'],
];

/** Returns the names of the columns that have to be completed. */
export const columnNames = (columns: readonly string[]): Key[] =>
  uniq(
    columns.map(
      (column) =>
        names.find(([has]) => has.test(column))?.[1] ?? 'retirement.import.payroll.column.other',
    ),
  );
