import { addDays, type Day, weekStart } from '@vandrel/core/day';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { parseISO } from 'date-fns';
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { moveMonth, sameDayInMonth, weeksOf, yearMonthOf } from './month';
import type { MonthGridProps } from './month-grid';

interface MonthTableProps<Item> extends Omit<MonthGridProps<Item>, 'children' | 'isLoading'> {
  today: Day;
}

const fewest = 3;

const steps: Record<string, (day: Day, first: number) => Day> = {
  ArrowLeft: (day) => addDays(day, -1),
  ArrowRight: (day) => addDays(day, 1),
  ArrowUp: (day) => addDays(day, -7),
  ArrowDown: (day) => addDays(day, 7),
  Home: (day, first) => weekStart(day, first),
  End: (day, first) => addDays(weekStart(day, first), 6),
  PageUp: (day) => sameDayInMonth(day, moveMonth(yearMonthOf(day), -1)),
  PageDown: (day) => sameDayInMonth(day, moveMonth(yearMonthOf(day), 1)),
};

/**
 * The month as a table. Each day is a button. Tab moves to one of them, and the arrow keys move to
 * the others.
 */
export function MonthTable<Item>(props: MonthTableProps<Item>) {
  const { label, month, onMonthChange, today, weekStart: first } = props;
  useDates();
  const table = useRef<HTMLTableElement>(null);
  const [chosen, setChosen] = useState<Day>(today);
  const isWalking = useRef(false);
  const weeks = weeksOf(month, first);
  const stop = [chosen, today].find((day) => yearMonthOf(day) === month) ?? `${month}-01`;

  // Sets the focus after rendering, because the arrow keys can lead to another month.
  useLayoutEffect(() => {
    if (!isWalking.current) return;
    isWalking.current = false;
    table.current!.querySelector<HTMLElement>(`[data-day="${stop}"]`)?.focus();
  }, [stop]);

  const move = (event: KeyboardEvent) => {
    const from = (event.target as Element).closest<HTMLElement>('[data-day]')?.dataset['day'];
    const step = Object.hasOwn(steps, event.key) ? steps[event.key] : undefined;
    if (!from || !step || event.altKey || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    const next = step(from, first);
    isWalking.current = next !== stop;
    setChosen(next);
    if (yearMonthOf(next) !== month) onMonthChange(yearMonthOf(next));
    else if (next === stop)
      table.current!.querySelector<HTMLElement>(`[data-day="${next}"]`)?.focus();
  };
  return (
    // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: its days are walked with the arrow keys.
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
                <DayCell {...props} day={day} isStop={day === stop} onFocus={setChosen} />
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
  isStop: boolean;
  onFocus(day: Day): void;
}

function DayCell<Item>({
  day,
  isStop,
  onFocus,
  month,
  today,
  items,
  render,
  mark,
  maxItems = fewest,
  moreText,
  onOpen,
}: DayCellProps<Item>) {
  const dates = useDates();
  const all = items(day);
  const marked = mark?.(day);
  // The line "2 more" takes the place of an item, so one item less is shown.
  const shown = all.length > maxItems ? all.slice(0, maxItems - 1) : all;
  return (
    <button
      type="button"
      data-day={day}
      data-outside={yearMonthOf(day) !== month || undefined}
      data-blocked={marked?.isBlocked || undefined}
      aria-current={day === today ? 'date' : undefined}
      tabIndex={isStop ? 0 : -1}
      onFocus={() => yearMonthOf(day) === month && onFocus(day)}
      onClick={() => onOpen(day)}
    >
      <span className="month-day">
        <span className="sr-only">{dates.day(day, 'weekday')}</span>
        <strong aria-hidden>{Number(day.slice(8))}</strong>
        {marked && <small data-vndlautoid={marked.autoId}>{marked.text}</small>}
      </span>
      {shown.map((item, index) => (
        <span key={index} className="month-item">
          {render(item, day)}
        </span>
      ))}
      {shown.length < all.length && (
        <span className="month-more">{moreText(all.length - shown.length, day)}</span>
      )}
    </button>
  );
}
