import { addDays } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { DayList, type DayListProps, DayName } from '@vandrel/schedule-grid/day-list';
import { RangeBar } from '@vandrel/schedule-grid/range-bar';
import { displayTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { partition } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type CSSProperties, useRef } from 'react';
import type { CalendarController } from './calendar-controller';
import type { CalendarItem } from './calendar-items';
import { ItemText } from './item-text';
import type { Key } from './texts/en';
import { type CalendarItemPiece, hourRangeOf, piecesOf } from './week';

interface WeekViewProps extends Omit<DayListProps<CalendarItem>, 'days'> {
  controller: CalendarController;
  preference: TimePreference;
}

/** Shows seven days side by side with their hours, or below one another on phones. */
export const WeekView = observer(function WeekView({
  controller,
  preference,
  ...days
}: WeekViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  const container = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(container);
  const { week, showWeekOf, content } = controller;
  const title = dates.period({ startDate: week[0]!, endDate: week[6]! });
  const render = (item: CalendarItem) => (
    <ItemText item={item} preference={preference} withWorkLabel />
  );
  return (
    <div ref={container} className="week-view">
      <RangeBar
        title={title}
        previous={text('app.time.calendar.previousWeek')}
        next={text('app.time.calendar.nextWeek')}
        onMove={(weeks) => showWeekOf(addDays(week[0]!, 7 * weeks))}
        onToday={() => showWeekOf(days.today)}
        isLoading={content.state === 'loading'}
      />
      {isNarrow && <DayList {...days} days={week} render={render} />}
      {isNarrow === false && (
        <Columns {...days} label={title} days={week} preference={preference} />
      )}
    </div>
  );
});

interface ColumnsProps extends DayListProps<CalendarItem> {
  preference: TimePreference;
}

function Columns({ label, days, today, items, mark, onOpen, preference }: ColumnsProps) {
  const columns = days.map((day) => {
    const [itemsWithTimes, wholeDayItems] = partition(
      items(day),
      ({ kind }) => kind !== 'available',
    );
    return { day, wholeDayItems, pieces: piecesOf(itemsWithTimes, day) };
  });
  const { first, last } = hourRangeOf(columns.flatMap(({ pieces }) => pieces));
  const hours = Array.from({ length: last - first }, (_, index) => first + index);
  const positionOf = ({ from, to, lane, lanes }: CalendarItemPiece): CSSProperties => ({
    insetBlockStart: `calc(var(--hour) * ${from / 60 - first})`,
    height: `calc(var(--hour) * ${(to - from) / 60})`,
    insetInlineStart: `${(lane / lanes) * 100}%`,
    width: `${100 / lanes}%`,
  });
  const draw = (item: CalendarItem) => (
    <ItemText item={item} preference={preference} withWorkLabel />
  );
  return (
    <section className="week-columns" aria-label={label}>
      <div className="week-hours" aria-hidden>
        {hours.map((hour) => (
          <span key={hour}>
            {displayTime(`2026-01-01T${`${hour}`.padStart(2, '0')}:00:00`, preference)}
          </span>
        ))}
      </div>
      {columns.map(({ day, wholeDayItems, pieces }) => {
        const marked = mark?.(day);
        return (
          <button
            key={day}
            type="button"
            data-blocked={marked?.isBlocked || undefined}
            aria-current={day === today ? 'date' : undefined}
            onClick={() => onOpen(day)}
          >
            <span className="week-day">
              <DayName day={day} />
              {marked && <small>{marked.text}</small>}
              {wholeDayItems.map((item) => (
                <span key={item.kind}>{draw(item)}</span>
              ))}
            </span>
            <span className="week-times" style={{ height: `calc(var(--hour) * ${hours.length})` }}>
              {pieces.map((piece) => (
                <span key={`${piece.item.kind} ${piece.item.start}`} style={positionOf(piece)}>
                  {draw(piece.item)}
                </span>
              ))}
            </span>
          </button>
        );
      })}
    </section>
  );
}
