import type { Day } from '@vandrel/core/day';
import { dates } from '@vandrel/framework/kit/dates';
import { formats } from '@vandrel/quon/formats';
import { QuonStatus } from '@vandrel/quon/react/status';
import type { TypedCellProps } from './records';

const nothing = '--';
/** Returns a date for tables: "2026-03-05" becomes 03/05/2026. */
export const slashedDayText = (day: Day | undefined): string => {
  const [year, month, date] = (day ?? '').slice(0, 10).split('-');
  return date ? [month, date, year].join('/') : nothing;
};
/** Returns a date for sentences and titles. */
export const dayText = (day: Day | undefined): string => dates.day(day) || nothing;
/** Returns an amount as text. 0 isn't treated as empty. */
export function amountText(amount: string | number | undefined): string {
  const isEmpty = amount === undefined || amount === '' || Number.isNaN(Number(amount));
  return isEmpty ? nothing : formats.currency.display(amount);
}

/** A table cell for loans, payments and distributions. */
export function TypedCell(cell: TypedCellProps) {
  switch (cell.type) {
    case 'statusCell':
      return cell.value ? (
        <QuonStatus data-variant={cell.variant}>{cell.value}</QuonStatus>
      ) : (
        nothing
      );
    case 'dateCell':
      return slashedDayText(cell.value);
    case 'currencyCell':
      return amountText(cell.value);
    default:
      return cell.value || nothing;
  }
}
