import { Fact } from '@vandrel/framework/kit/facts';
import type { Column, Columns } from '@vandrel/framework/list';
import { qelCurrency } from '@vandrel/framework/money';
import type { ImportedEmployee } from '../shared/contribution-records';
import { RowCard, type RowCardProps } from '../shared/row-card';
import { nameColumn, rowPersonWithNumber } from '../shared/row-person';
import { amountText } from '../shared/typed-cell';
import { contributedBy, loansInOrder, withdrawnFor } from './sums';
import type { Key } from './texts/en';

type Entry = ImportedEmployee;
const EntryName = rowPersonWithNumber(
  'retirement.payrollHistoryDetails.table.employeeId' satisfies Key,
);
const name = nameColumn('retirement.payrolls.employee' satisfies Key, EntryName);
const payrollNumber = {
  text: 'retirement.payrolls.employee',
  search: true,
  hidden: true,
} as const satisfies Column<Entry>;

const amountColumn = (text: Key, value: (entry: Entry) => number | undefined) =>
  ({ text, value, money: true, sort: 'desc' }) as const;

const figures = {
  salary: amountColumn('retirement.annualTotals.editEntry.modal.salary', ({ salary }) => salary),
  hours: {
    text: 'retirement.annualTotals.editEntry.modal.hours',
    sort: 'desc',
    align: 'end',
    draw: ({ row: { hours } }) => (hours === undefined ? '' : qelCurrency(hours)),
  },
  contributions: amountColumn('retirement.payrolls.contributions', contributedBy),
} as const satisfies Columns<Entry>;
const total = amountColumn('retirement.payrolls.withdrawn', withdrawnFor);

const loanNames = ['A', 'B'] as const;
const loanTexts = {
  A: { number: 'retirement.payrolls.loanNumber.A', amount: 'retirement.payrolls.loanAmount.A' },
  B: { number: 'retirement.payrolls.loanNumber.B', amount: 'retirement.payrolls.loanAmount.B' },
} as const satisfies Record<string, { number: Key; amount: Key }>;

/** Returns two columns for each loan. The number of loans depends on the plan. */
function loanColumns(loanCount: number): Columns<Entry> {
  const columns: Record<string, Column<Entry>> = {};
  for (const [index, name] of loanNames.slice(0, loanCount).entries()) {
    const loanOf = (entry: Entry) => loansInOrder(entry)[index];
    columns[`loanNumber${name}`] = {
      text: loanTexts[name].number,
      value: (entry) => loanOf(entry)?.loanNumber,
    };
    columns[`loanAmount${name}`] = amountColumn(
      loanTexts[name].amount,
      (entry) => loanOf(entry)?.loanAmount,
    );
  }
  return columns;
}

/** The columns for a payroll with a row for each employee. */
export const entryColumns = { name, payrollNumber, ...figures } as const satisfies Columns<Entry>;
export const loanAndTotalColumns = (loanCount: number): Columns<Entry> => ({
  ...loanColumns(loanCount),
  total,
});

/** Both values are missing if the user may not see pay. */
const hasPay = ({ salary, contributions }: Entry) =>
  salary !== undefined || contributions !== undefined;

interface EntryCardProps extends Pick<RowCardProps, 'more' | 'actions'> {
  row: Entry;
}

/** An employee's entry as a card, for narrow screens. */
export const EntryCard = ({ row, more, actions }: EntryCardProps) => (
  <RowCard name={<EntryName row={row} />} more={more} actions={actions}>
    <Fact label={total.text}>{hasPay(row) && amountText(withdrawnFor(row))}</Fact>
    <Fact label={figures.salary.text}>{hasPay(row) && amountText(row.salary)}</Fact>
    {loansInOrder(row).map(({ loanColumn, loanNumber, loanAmount }) => (
      <Fact key={loanColumn} label={loanTexts[loanColumn === 'A' ? 'A' : 'B'].amount}>
        {amountText(loanAmount)} ({loanNumber ?? '--'})
      </Fact>
    ))}
  </RowCard>
);
