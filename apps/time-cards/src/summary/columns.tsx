import { HiddenValue } from '@vandrel/framework/kit/secret';
import type { Column, Columns } from '@vandrel/framework/list';
import { displayDuration } from '@vandrel/time/clock';
import type { CustomLayoutColumn, PayCategory, SummaryEmployee } from '@vandrel/time/operations';
import { sortBy } from 'es-toolkit';
import { cellOf, hiddenCell } from './cells';
import { Figure, StatusCell, TotalPaid } from './employee-cells';
import {
  allAdjustmentsCategory,
  canSeeCategory,
  explanationOf,
  isStatus,
  titleOf,
} from './layouts/pay-categories';
import type { SummaryHost } from './summary-controller';
import type { Key } from './texts/en';

type SummaryColumn = Column<SummaryEmployee>;
interface ColumnOptions extends Pick<SummaryHost, 'preference' | 'rights' | 'isClassic'> {
  /** Returns true if the period hasn't ended, so that more hours can follow. */
  isUnderWay(): boolean;
}
/** Undefined for the standard layout. */
export type CustomColumns = readonly CustomLayoutColumn[] | undefined;

const idPrefix = 'vandrel.app.time.cards.column';

const statusColumn = ({ rights, isUnderWay }: ColumnOptions): SummaryColumn => ({
  text: `${idPrefix}.status`,
  value: () => '',
  draw: ({ row }) => <StatusCell row={row} rights={rights} isUnderWay={isUnderWay()} />,
});

/** The newer summary shows hours to all users who can open it. */
const canSeeHours = ({ isClassic, rights }: ColumnOptions) => !isClassic || rights.timeCards;

export function standardColumns(options: ColumnOptions): Columns<SummaryEmployee> {
  const { preference, rights, isClassic } = options;
  const time = (
    text: Key,
    secondsOf: (employee: SummaryEmployee) => number | undefined,
    more?: Partial<SummaryColumn>,
  ): SummaryColumn => ({
    text,
    value: (employee) => displayDuration(secondsOf(employee), preference),
    align: 'end',
    phone: false,
    ...more,
  });
  return {
    ...(isClassic &&
      rights.adjustments && {
        adjustments: {
          ...columnOf(allAdjustmentsCategory, options),
          text: `${idPrefix}.adjustments`,
        },
      }),
    ...(canSeeHours(options) && {
      regular: time(`${idPrefix}.regular`, ({ SumShiftRegSecs }) => SumShiftRegSecs, {
        explanation: isClassic ? `${idPrefix}.regular.about` : undefined,
      }),
      unpaid: time(`${idPrefix}.unpaid`, ({ SumShiftUnpaidSecs }) => SumShiftUnpaidSecs),
      overtime: time(`${idPrefix}.overtime`, ({ SumShiftOTSecs }) => SumShiftOTSecs),
      totalPaid: time(
        `${idPrefix}.totalPaid`,
        ({ SumShiftTotalPaidSecs }) => SumShiftTotalPaidSecs,
        {
          phone: undefined,
          draw: ({ row }) => <TotalPaid row={row} preference={preference} />,
        },
      ),
    }),
    status: statusColumn(options),
  };
}

/** Converts a column of a layout. Phones only have room for a few columns. */
function columnOf(
  column: PayCategory,
  options: ColumnOptions,
  { isOnPhones = false } = {},
): SummaryColumn {
  const { preference, rights, isClassic } = options;
  const readCell = (employee: SummaryEmployee) =>
    cellOf(employee, column, { preference, canSeeAdjustments: rights.adjustments });
  const text = titleOf(column);
  return {
    text,
    explanation: isClassic ? explanationOf(column) : undefined,
    // Only used to calculate the column width.
    value: (employee) => {
      const cell = readCell(employee);
      return cell === hiddenCell ? '••••••' : cell;
    },
    draw: ({ row }) => {
      const cell = readCell(row);
      const content = cell === hiddenCell ? <HiddenValue /> : (cell ?? '—');
      return isOnPhones ? <Figure name={text}>{content}</Figure> : content;
    },
    align: 'end',
    phone: isOnPhones ? undefined : false,
  };
}

/** Returns the columns of a user's own layout, in the chosen order. */
export function columnsOf(
  columns: readonly CustomLayoutColumn[],
  options: ColumnOptions,
): Columns<SummaryEmployee> {
  const visible = columns.filter(
    (column) => !options.isClassic || canSeeCategory(column, options.rights),
  );
  const entries = sortBy(visible, ['OrdinalPosition']).map((column, index) => {
    const key = `${column.TypeID}-${column.EntityID}-${column.OrdinalPosition}`;
    const converted = isStatus(column)
      ? statusColumn(options)
      : columnOf(column, options, { isOnPhones: index < 2 });
    return [key, converted];
  });
  return Object.fromEntries(entries);
}
