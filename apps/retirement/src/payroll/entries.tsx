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

const amount = (text: Key, value: (entry: Entry) => number | undefined) =>
  ({ text, value, money: true, sort: 'desc' }) as const;

const figures = {
  salary: amount('retirement.annualTotals.editEntry.modal.salary', ({ salary }) => salary),
  hours: {
    text: 'retirement.annualTotals.editEntry.modal.hours',
    sort: 'desc',
    align: 'end',
    draw: ({ row: { hours } }) => (hours === undefined ? '' : qelCurrency(hours)),
  },
  contributions: amount('retirement.payrolls.contributions', contributedBy),
} as const satisfies Columns<Entry>;
const total = amount('retirement.payrolls.withdrawn', withdrawnFor);

const loanNames = ['A', 'B'] as const;
const loanTexts = {
  A: ['retirement.payrolls.loanNumber.A', 'retirement.payrolls.loanAmount.A'],
  B: ['retirement.payrolls.loanNumber.B', 'retirement.payrolls.loanAmount.B'],
} as const satisfies Record<string, readonly Key[]>;

/** Returns two columns for each loan. The number of loans depends on the plan. */
function loanColumns(slots: number): Columns<Entry> {
  const all = loanNames.slice(0, slots).map((one, index) => {
    const [number, payment] = loanTexts[one];
    return {
      [`loanNumber${one}`]: {
        text: number,
        value: (entry: Entry) => loansInOrder(entry)[index]?.loanNumber,
      },
      [`loanAmount${one}`]: amount(payment, (entry) => loansInOrder(entry)[index]?.loanAmount),
    };
  });
  return Object.assign({}, ...all);
}

/** The columns for a payroll with a row for each employee. */
export const entryColumns = { name, payrollNumber, ...figures } as const satisfies Columns<Entry>;
export const loanAndTotalColumns = (slots: number): Columns<Entry> => ({
  ...loanColumns(slots),
  total,
});

/** Both values are missing if the user may not see pay. */
const hasPay = ({ salary, contributions }: Entry) =>
  salary !== undefined || contributions !== undefined;

/** An employee's entry as a card, for narrow screens. */
export const EntryCard = ({
  row,
  ...beside
}: { row: Entry } & Pick<RowCardProps, 'more' | 'actions'>) => (
  <RowCard name={<EntryName row={row} />} {...beside}>
    <Fact label={total.text}>{hasPay(row) && amountText(withdrawnFor(row))}</Fact>
    <Fact label={figures.salary.text}>{hasPay(row) && amountText(row.salary)}</Fact>
    {loansInOrder(row).map(({ loanColumn, loanNumber, loanAmount }) => (
      <Fact key={loanColumn} label={loanTexts[loanColumn === 'A' ? 'A' : 'B'][1]}>
        {amountText(loanAmount)} ({loanNumber ?? '--'})
      </Fact>
    ))}
  </RowCard>
);
