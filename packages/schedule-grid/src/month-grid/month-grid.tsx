import './month-grid.css';
import { today as browserDay, type Day } from '@vandrel/core/day';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { useNarrow } from '@vandrel/framework/narrow';
import { parseISO } from 'date-fns';
import { type ReactNode, useRef } from 'react';
import { DayList, type DayMark } from '../day-list/day-list';
import { RangeBar } from '../range-bar/range-bar';
import { useGridText } from '../texts/texts';
import { daysOf, type Month, moveMonth, yearMonthOf } from './month';
import { MonthTable } from './month-table';

export type { DayMark } from '../day-list/day-list';
export { daysOf, type Month, moveMonth, weeksOf, yearMonthOf } from './month';

export interface MonthGridProps<Item> {
  /** The label for screen readers. */
  label: string;
  month: Month;
  /** Called when the user selects another month. */
  onMonthChange(month: Month): void;
  /** The current day in the company's time zone. By default, the browser's day. */
  today?: Day;
  /** The first weekday of the calendar. 0 is Sunday. */
  weekStart: number;
  items(day: Day): readonly Item[];
  /** Returns the content of a button: only text and images. */
  render(item: Item, day: Day): ReactNode;
  mark?(day: Day): DayMark | undefined;
  /**
   * The highest number of lines in a cell. If there are more items, the last line shows how many
   * are hidden.
   */
  maxItems?: number;
  /** Returns the text for hidden items, such as "2 more". */
  moreText(count: number, day: Day): ReactNode;
  onOpen(day: Day): void;
  isLoading?: boolean;
  /** Buttons next to the name of the month. */
  children?: ReactNode;
}

/**
 * A calendar month with the items of each day. On narrow screens, it is a list that begins with
 * today. It works with any kind of items. It stays visible while items are loading, so that
 * keyboard users keep the focus.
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
        onToday={() => onMonthChange(yearMonthOf(today))}
        isLoading={isLoading}
      >
        {children}
      </RangeBar>
      {isNarrow && <DayList {...props} days={daysOf(month)} today={today} />}
      {isNarrow === false && <MonthTable {...props} today={today} />}
    </div>
  );
}
