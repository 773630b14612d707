import './day-list.css';
import type { Day } from '@vandrel/core/day';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { parseISO } from 'date-fns';
import { type ReactNode, useRef, useState } from 'react';
import { useGridText } from '../texts/texts';

/** Something that applies to the whole day, such as a holiday. */
export interface DayMark {
  text: string;
  /** True if the day isn't available, for example for time off. */
  isBlocked?: boolean;
  autoId?: string;
}

export interface DayListProps<Item> {
  /** The label for screen readers. */
  label: string;
  days: readonly Day[];
  today: Day;
  items(day: Day): readonly Item[];
  /** Returns the content of a button: only text and images. */
  render(item: Item, day: Day): ReactNode;
  mark?(day: Day): DayMark | undefined;
  onOpen(day: Day): void;
}

/** A list of days for phones. Past days are folded at first, so that the list begins with today. */
export function DayList<Item>(props: DayListProps<Item>) {
  const { label, days, today } = props;
  const text = useGridText();
  /** The first day of the list for which the user has shown the past days. */
  const [unfoldedFrom, setUnfoldedFrom] = useState<Day>();
  const list = useRef<HTMLUListElement>(null);
  const isFolded = days.indexOf(today) > 0 && unfoldedFrom !== days[0];
  const shownDays = isFolded ? days.filter((day) => day >= today) : days;
  const unfold = () => {
    setUnfoldedFrom(days[0]);
    // Moves the focus to the list, because the pressed button is removed.
    list.current!.focus({ preventScroll: true });
  };
  return (
    <div>
      {isFolded && (
        <button type="button" className="zrt-link day-list-earlier" onClick={unfold}>
          {text('schedule.grid.earlier')}
        </button>
      )}
      <ul ref={list} tabIndex={-1} aria-label={label} className="day-list">
        {shownDays.map((day) => (
          <li key={day}>
            <DayRow {...props} day={day} />
          </li>
        ))}
      </ul>
    </div>
  );
}

/** Shows a short date such as "Thu 5". Screen readers get the full one. */
export function DayName({ day }: { day: Day }) {
  const dates = useDates();
  return (
    <>
      <span className="sr-only">{dates.day(day, 'weekday')}</span>
      <span aria-hidden>{dateFormat({ weekday: 'short' }).format(parseISO(day))}</span>
      <strong aria-hidden>{Number(day.slice(8))}</strong>
    </>
  );
}

function DayRow<Item>({
  day,
  today,
  items,
  render,
  mark,
  onOpen,
}: DayListProps<Item> & { day: Day }) {
  const marked = mark?.(day);
  return (
    <button
      type="button"
      data-blocked={marked?.isBlocked || undefined}
      aria-current={day === today ? 'date' : undefined}
      onClick={() => onOpen(day)}
    >
      <span className="day-list-day">
        <DayName day={day} />
      </span>
      <span className="day-list-items">
        {marked && <small data-vndlautoid={marked.autoId}>{marked.text}</small>}
        {items(day).map((item, index) => (
          <span key={index}>{render(item, day)}</span>
        ))}
      </span>
    </button>
  );
}
