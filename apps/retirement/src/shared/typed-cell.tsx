import type { Day } from '@vandrel/core/day';
import { dates } from '@vandrel/framework/kit/dates';
import { formats } from '@vandrel/quon/formats';
import { QuonStatus } from '@vandrel/quon/react/status';
import type { TypedCellProps } from './records';

const nothing = '--';
/** In tables "2026-03-05" is 03/05/2026. */
export const slashedDayText = (day: Day | undefined): string => {
  const [year, month, date] = (day ?? '').slice(0, 10).split('-');
  return date ? [month, date, year].join('/') : nothing;
};
/** In sentences and titles. */
export const dayText = (day: Day | undefined): string => dates.day(day) || nothing;
/** An amount of 0 is one. */
export const amountText = (amount: string | number | undefined): string =>
  amount === undefined || amount === '' || Number.isNaN(Number(amount)) ? nothing : formats.currency.display(amount);

/** What a table of a plan's loans, payments and withdrawals shows in a cell. */
export function TypedCell(cell: TypedCellProps) {
  switch (cell.type) {
    case 'statusCell':
      return cell.value ? <QuonStatus data-variant={cell.variant}>{cell.value}</QuonStatus> : nothing;
    case 'dateCell':
      return slashedDayText(cell.value);
    case 'currencyCell':
      return amountText(cell.value);
    default:
      return cell.value || nothing;
  }
}
