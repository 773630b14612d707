import { type Day, daysBetween, daysFrom } from '@vandrel/core/day';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import {
  minutesIntoWindow,
  type TimeSpan,
  type TimeWindow,
  timeAt,
} from '@vandrel/schedule-grid/geometry';
import { dayIn, displayTime, displayTimes } from '@vandrel/time/clock';
import { parseISO } from 'date-fns';
import { range } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { shortTimes } from '../schedule/shift-block';
import { type SchedulerController, stepOfHours } from './scheduler-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.scheduler';

export interface ViewProps {
  controller: SchedulerController;
}

/** Rounds to whole dollars, because wages are only estimates. */
export const wholeDollars = (amount: number): string => `$${countText(Math.round(amount))}`;

/** Returns the timeline that both grids use: the days of a week, or the hours of a day. */
export function useTimeline({
  duration,
  week,
  window: dayWindow,
  now,
  today,
  host,
}: SchedulerController) {
  const dates = useDates();
  const isWeek = duration === 'WEEK';
  const window: TimeWindow = isWeek ? { day: week.from, startHour: 0, hours: 168 } : dayWindow;
  const weekdays = dateFormat({ weekday: 'short' });
  const dayNameOf = (day: Day) => dates.day(day, 'shortWeekday');
  const timesText = ({ start, end }: TimeSpan) =>
    isWeek ? dayNameOf(dayIn(start)) : displayTimes(start, end, host.preference);
  return {
    isWeek,
    dayNameOf,
    timeline: {
      window,
      step: isWeek ? (1440 as const) : (15 as const),
      columns: isWeek
        ? daysFrom(week.from, week.to).map(
            (day) => `${weekdays.format(parseISO(day))} ${Number(day.slice(8))}`,
          )
        : range(window.hours).map((hour) =>
            shortTimes(displayTime(timeAt(hour * 60, window), host.preference)),
          ),
      currentColumn: isWeek
        ? daysBetween(week.from, today)
        : Math.floor(minutesIntoWindow(now, window) / 60),
      timesText,
    },
  };
}

/** The corner above the names, with buttons for the sort order and for earlier or later hours. */
export const Corner = observer(function Corner({ controller }: ViewProps) {
  const text = useText<Key>();
  const { isByNeed, isReversed, reverse, moveHours, duration, publishing } = controller;
  const isBusy = publishing.isRunning;
  return (
    <span className="time-schedule-hours">
      {text(isByNeed ? `${textPrefix}.groups` : `${textPrefix}.employees`)}
      <RowTool
        icon={isReversed ? 'arrow-long-up' : 'arrow-long-down'}
        label={text(isReversed ? `${textPrefix}.sort.up` : `${textPrefix}.sort.down`)}
        data-testid={`advancedScheduler.${isByNeed ? 'capacity' : 'people'}.sort`}
        disabled={isBusy}
        onClick={reverse}
      />
      {duration === 'DAY' && (
        <>
          <RowTool
            data-testid="advancedScheduler.hours.back"
            icon="chevron-left"
            label={text(`${textPrefix}.earlier`)}
            disabled={isBusy}
            onClick={() => moveHours(-stepOfHours)}
          />
          <RowTool
            data-testid="advancedScheduler.hours.forward"
            icon="chevron-right"
            label={text(`${textPrefix}.later`)}
            disabled={isBusy}
            onClick={() => moveHours(stepOfHours)}
          />
        </>
      )}
    </span>
  );
});
