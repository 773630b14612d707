import './month-grid.css';
import { today as browserDay, type Day } from '@vandrel/core/day';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { useNarrow } from '@vandrel/framework/narrow';
import { parseISO } from 'date-fns';
import { type ReactNode, useRef } from 'react';
import { DayList, type DayMark } from '../day-list/day-list';
import { RangeBar } from '../range-bar/range-bar';
import { useGridText } from '../texts/texts';
import { daysOf, type Month, monthOf, moveMonth } from './month';
import { MonthTable } from './month-table';

export type { DayMark } from '../day-list/day-list';
export { daysOf, type Month, monthOf, moveMonth, weeksOf } from './month';

export interface MonthGridProps<Item> {
  /** What it shows, for a screen reader. */
  label: string;
  month: Month;
  /** Somebody wants another one. */
  onMonthChange(month: Month): void;
  /** Where the company is. Without it, where the browser stands. */
  today?: Day;
  /** The first day of a week. 0 is Sunday. */
  weekStart: number;
  items(day: Day): readonly Item[];
  /** Within a button: texts and pictures. */
  render(item: Item, day: Day): ReactNode;
  mark?(day: Day): DayMark | undefined;
  /** So many items show in a cell; of the others their number. */
  maxItems?: number;
  /** "2 more". */
  moreText(count: number, day: Day): ReactNode;
  /** A day was pressed. */
  onOpen(day: Day): void;
  /** Its days are on their way. */
  isLoading?: boolean;
  /** Beside the month. */
  children?: ReactNode;
}

/**
 * A month with what is on each day; where there is no room for a table, a list that begins with today. It knows no area's
 * records, and stays while they are on their way: who walks it with the keyboard keeps the focus.
 */
export function MonthGrid<Item>({ isLoading, children, ...props }: MonthGridProps<Item>) {
  const text = useGridText();
  useDates();
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place);
  const { month, onMonthChange, today = browserDay() } = props;
  const title = dateFormat({ month: 'long', year: 'numeric' }).format(parseISO(month));
  return (
    <div ref={place} className="month-grid">
      <RangeBar
        title={title}
        previous={text('schedule.grid.previousMonth')}
        next={text('schedule.grid.nextMonth')}
        onMove={(by) => onMonthChange(moveMonth(month, by))}
        onToday={() => onMonthChange(monthOf(today))}
        isLoading={isLoading}
      >
        {children}
      </RangeBar>
      {isNarrow && <DayList {...props} days={daysOf(month)} today={today} />}
      {isNarrow === false && <MonthTable {...props} today={today} />}
    </div>
  );
}
