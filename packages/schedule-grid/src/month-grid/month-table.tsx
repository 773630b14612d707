import { addDays, type Day, weekStart } from '@vandrel/core/day';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { parseISO } from 'date-fns';
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { moveMonth, sameDayInMonth, weeksOf, yearMonthOf } from './month';
import type { MonthGridProps } from './month-grid';

interface MonthTableProps<Item> extends Omit<MonthGridProps<Item>, 'children' | 'isLoading'> {
  today: Day;
}

const usualMaxItems = 3;

/** The day to which each key moves the focus. */
const dayByKey: Record<string, (day: Day, firstWeekday: number) => Day> = {
  ArrowLeft: (day) => addDays(day, -1),
  ArrowRight: (day) => addDays(day, 1),
  ArrowUp: (day) => addDays(day, -7),
  ArrowDown: (day) => addDays(day, 7),
  Home: (day, firstWeekday) => weekStart(day, firstWeekday),
  End: (day, firstWeekday) => addDays(weekStart(day, firstWeekday), 6),
  PageUp: (day) => sameDayInMonth(day, moveMonth(yearMonthOf(day), -1)),
  PageDown: (day) => sameDayInMonth(day, moveMonth(yearMonthOf(day), 1)),
};

/**
 * The month as a table. Each day is a button. Tab moves to one of them, and the arrow keys move to
 * the others.
 */
export function MonthTable<Item>(props: MonthTableProps<Item>) {
  const { label, month, onMonthChange, today, weekStart: firstWeekday } = props;
  useDates();
  const table = useRef<HTMLTableElement>(null);
  const [focusedDay, setFocusedDay] = useState<Day>(today);
  const mustFocus = useRef(false);
  const weeks = weeksOf(month, firstWeekday);
  /** The day that the Tab key reaches. */
  const tabStop = [focusedDay, today].find((day) => yearMonthOf(day) === month) ?? `${month}-01`;
  const focus = (day: Day) =>
    table.current!.querySelector<HTMLElement>(`[data-day="${day}"]`)?.focus();

  // Sets the focus after rendering, because the arrow keys can lead to another month.
  useLayoutEffect(() => {
    if (!mustFocus.current) return;
    mustFocus.current = false;
    focus(tabStop);
  }, [tabStop]);

  const move = (event: KeyboardEvent) => {
    const from = (event.target as Element).closest<HTMLElement>('[data-day]')?.dataset['day'];
    const dayAfter = Object.hasOwn(dayByKey, event.key) ? dayByKey[event.key] : undefined;
    if (!from || !dayAfter || event.altKey || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    const nextDay = dayAfter(from, firstWeekday);
    mustFocus.current = nextDay !== tabStop;
    setFocusedDay(nextDay);
    if (yearMonthOf(nextDay) !== month) onMonthChange(yearMonthOf(nextDay));
    else if (nextDay === tabStop) focus(nextDay);
  };
  return (
    // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: the arrow keys move through its days.
    <table ref={table} role="grid" aria-label={label} className="month-table" onKeyDown={move}>
      <thead>
        <tr>
          {weeks[0]!.map((day) => (
            <th key={day} scope="col" abbr={dateFormat({ weekday: 'long' }).format(parseISO(day))}>
              {dateFormat({ weekday: 'short' }).format(parseISO(day))}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {weeks.map((week) => (
          <tr key={week[0]}>
            {week.map((day) => (
              <td key={day}>
                <DayCell {...props} day={day} isTabStop={day === tabStop} onFocus={setFocusedDay} />
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

interface DayCellProps<Item> extends MonthTableProps<Item> {
  day: Day;
  isTabStop: boolean;
  onFocus(day: Day): void;
}

function DayCell<Item>({
  day,
  isTabStop,
  onFocus,
  month,
  today,
  items,
  render,
  mark,
  maxItems = usualMaxItems,
  moreText,
  onOpen,
}: DayCellProps<Item>) {
  const dates = useDates();
  const dayItems = items(day);
  const marked = mark?.(day);
  // The line "2 more" takes the place of an item, so one item less is shown.
  const shownItems = dayItems.length > maxItems ? dayItems.slice(0, maxItems - 1) : dayItems;
  return (
    <button
      type="button"
      data-day={day}
      data-outside={yearMonthOf(day) !== month || undefined}
      data-blocked={marked?.isBlocked || undefined}
      aria-current={day === today ? 'date' : undefined}
      tabIndex={isTabStop ? 0 : -1}
      onFocus={() => {
        if (yearMonthOf(day) === month) onFocus(day);
      }}
      onClick={() => onOpen(day)}
    >
      <span className="month-day">
        <span className="sr-only">{dates.day(day, 'weekday')}</span>
        <strong aria-hidden>{Number(day.slice(8))}</strong>
        {marked && <small data-vndlautoid={marked.autoId}>{marked.text}</small>}
      </span>
      {shownItems.map((item, index) => (
        <span key={index} className="month-item">
          {render(item, day)}
        </span>
      ))}
      {shownItems.length < dayItems.length && (
        <span className="month-more">{moreText(dayItems.length - shownItems.length, day)}</span>
      )}
    </button>
  );
}
