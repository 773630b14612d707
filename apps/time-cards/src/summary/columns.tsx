import { Hidden } from '@vandrel/framework/kit/secret';
import type { Column, Columns } from '@vandrel/framework/list';
import { displayDuration } from '@vandrel/time/clock';
import type { CustomLayoutColumn, SummaryEmployee } from '@vandrel/time/operations';
import { sortBy } from 'es-toolkit';
import { cellOf, hidden } from './cells';
import { Figure, StatusCell } from './employee-cells';
import type { SummaryHost } from './summary-controller';
import type { Key } from './texts/en';

type SummaryColumn = Column<SummaryEmployee>;
type Reader = Pick<SummaryHost, 'preference' | 'rights'>;
/** None where the standard layout is in force. */
export type CustomColumns = readonly CustomLayoutColumn[] | undefined;

const own = 'vandrel.app.time.cards.column';

const statusColumn = ({ rights }: Reader): SummaryColumn => ({
  text: `${own}.status` satisfies Key,
  value: () => '',
  draw: ({ row }) => <StatusCell row={row} rights={rights} />,
});

export function standardColumns(reader: Reader): Columns<SummaryEmployee> {
  const { preference } = reader;
  const time = (text: Key, of: (employee: SummaryEmployee) => number, more?: Partial<SummaryColumn>): SummaryColumn => ({
    text,
    value: (employee) => displayDuration(of(employee), preference),
    align: 'end',
    phone: false,
    ...more,
  });
  return {
    regular: time(`${own}.regular`, ({ SumShiftRegSecs }) => SumShiftRegSecs),
    unpaid: time(`${own}.unpaid`, ({ SumShiftUnpaidSecs }) => SumShiftUnpaidSecs),
    overtime: time(`${own}.overtime`, ({ SumShiftOTSecs }) => SumShiftOTSecs),
    totalPaid: time(`${own}.totalPaid`, ({ SumShiftTotalPaidSecs }) => SumShiftTotalPaidSecs, {
      phone: undefined,
      draw: ({ row }) => (
        <Figure name={`${own}.totalPaid` satisfies Key}>
          <strong>{displayDuration(row.SumShiftTotalPaidSecs, preference)}</strong>
        </Figure>
      ),
    }),
    status: statusColumn(reader),
  };
}

const totals: Partial<Record<CustomLayoutColumn['TypeID'], Key>> = {
  1: `${own}.workTotal`,
  2: `${own}.otherTotal`,
  3: `${own}.overtimeTotal`,
  4: `${own}.differentialTotal`,
  5: `${own}.adjustmentTotal`,
};
const figures: Readonly<Record<string, Key>> = {
  1: `${own}.regularHours`,
  2: `${own}.totalEarnings`,
  3: `${own}.totalPaidHours`,
  4: `${own}.unpaidHours`,
};
const titleOf = ({ TypeID, EntityID, IsTotal, Name }: CustomLayoutColumn): string =>
  (IsTotal ? totals[TypeID] : TypeID === 6 && figures[EntityID]) || Name;

const isStatus = ({ TypeID, EntityID }: CustomLayoutColumn) => TypeID === 7 && EntityID.toLowerCase() === 'status';

/** What a user has put together, in their order. */
export const columnsOf = (columns: readonly CustomLayoutColumn[], reader: Reader): Columns<SummaryEmployee> =>
  Object.fromEntries(
    sortBy(columns, ['OrdinalPosition']).map((column, at) => {
      const key = `${column.TypeID}-${column.EntityID}-${column.OrdinalPosition}`;
      if (isStatus(column)) return [key, statusColumn(reader)];
      const { preference, rights } = reader;
      const read = (employee: SummaryEmployee) => cellOf(employee, column, { preference, seesAdjustments: rights.adjustments });
      const text = titleOf(column);
      const isOnPhone = at < 2;
      const made: SummaryColumn = {
        text,
        // For the width.
        value: (employee) => {
          const cell = read(employee);
          return cell === hidden ? '••••••' : cell;
        },
        draw: ({ row }) => {
          const cell = read(row);
          const shown = cell === hidden ? <Hidden /> : (cell ?? '—');
          return isOnPhone ? <Figure name={text}>{shown}</Figure> : shown;
        },
        align: 'end',
        phone: isOnPhone ? undefined : false,
      };
      return [key, made];
    }),
  );
