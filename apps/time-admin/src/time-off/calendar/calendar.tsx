import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { DayName } from '@vandrel/schedule-grid/day-list';
import { type DayMark, daysOf, MonthGrid, moveMonth } from '@vandrel/schedule-grid/month-grid';
import { RangeBar } from '@vandrel/schedule-grid/range-bar';
import { dayInUtc } from '@vandrel/time/clock';
import type { ScheduledTimeOff } from '@vandrel/time/time-off';
import { parseISO } from 'date-fns';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import type { TimeOffEnvironment } from '../environment';
import type { MonthDays, TimeOffGroup } from '../month-days';
import { taskDrawerArgumentsOf, trackRequestOpening } from '../requests/open-request';
import type { Key } from '../texts/en';
import { calendarFilters } from '../time-off-filters';
import { CalendarController, firstWeekday } from './calendar-controller';
import { DayRequests, groupTitle } from './day-requests';
import { Pending } from './pending';

const textPrefix = 'vandrel.app.time.admin.timeOff';
/** Automation id of a day's button. The date is added to it. */
const moreId = 'vandrel.app.time.admin.calendar.month.moreDetails.';
const markId = 'vandrel.app.time.admin.adminCalendar.blackout';
const filterNames = Object.keys(calendarFilters) as (keyof typeof calendarFilters)[];

interface CalendarProps {
  environment: TimeOffEnvironment;
  isPhone: boolean;
}

/** Shows who is away, and beside it the requests that wait for a decision. */
export const Calendar = observer(function Calendar({ environment, isPhone }: CalendarProps) {
  const controller = useController(() => new CalendarController(environment, isPhone));
  const View = isPhone ? PhoneCalendar : MonthCalendar;
  return (
    <div className="days-off-calendar">
      <div aria-busy={controller.days.state === 'loading'}>
        <View controller={controller} />
      </div>
      <Pending environment={environment} isPhone={isPhone} />
    </div>
  );
});

interface ViewProps {
  controller: CalendarController;
}

/** Returns a function that describes the holiday or the blackout of a day. */
function useMark() {
  const text = useText<Key>();
  return (value: MonthDays | undefined, day: Day): DayMark | undefined => {
    const holiday = value?.holidays[day];
    const blockedTypes = value?.blackouts[day];
    const blackout = blockedTypes && text(`${textPrefix}.blackout`, blockedTypes.join(', '));
    const markText = [holiday, blackout].filter(Boolean).join(' · ');
    if (!markText) return undefined;
    const autoId = `${markId}${dayInUtc(day)}`;
    return { text: markText, isBlocked: blockedTypes !== undefined, autoId };
  };
}

const MonthCalendar = observer(function MonthCalendar({ controller }: ViewProps) {
  const text = useText<Key>();
  const mark = useMark();
  const { environment, month, days, filters, showMonth, openDay } = controller;
  const { value } = days;
  return (
    <>
      {/* The grid stays on the page while its days load, or if that fails. So the focus isn't lost. */}
      <QelLoad
        load={days}
        header={`${textPrefix}.calendar.failed`}
        className="days-off-failure"
        skeleton={null}
      >
        {() => null}
      </QelLoad>
      <MonthGrid
        label={text(`${textPrefix}.calendar`)}
        month={month}
        onMonthChange={showMonth}
        today={environment.today}
        weekStart={firstWeekday}
        items={(day) => value?.groups[day] ?? []}
        render={(group) => <Group group={group} />}
        mark={(day) => mark(value, day)}
        moreText={(count, day) => (
          <span data-vndlautoid={`${moreId}${dayInUtc(day)}`}>
            {text(`${textPrefix}.more`, count)}
          </span>
        )}
        onOpen={openDay}
        isLoading={days.state === 'loading'}
      >
        <QelFilterDialog filters={filters} names={filterNames} />
      </MonthGrid>
    </>
  );
});

function Group({ group }: { group: TimeOffGroup }) {
  const text = useText<Key>();
  return (
    <span
      className="days-off-group"
      data-status={group.status}
      title={`${group.payTypeName}: ${text(`${textPrefix}.calendar.${group.status}`)}`}
    >
      {/* This comes first, so that it is never cut off. The employees aren't away then. */}
      {group.requests.every(({ IsBuyoutRequest }) => IsBuyoutRequest) &&
        `${text(`${textPrefix}.buyout`)} · `}
      {groupTitle(group)}
      <span className="sr-only">{text(`${textPrefix}.calendar.${group.status}`)}</span>
    </span>
  );
}

/** Shows the month as a strip of days, and below it the details of one day. */
const PhoneCalendar = observer(function PhoneCalendar({ controller }: ViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  const mark = useMark();
  const strip = useRef<HTMLFieldSetElement>(null);
  const { environment, month, day, days, markedDays, filters } = controller;
  const { showMonth, showToday, showDay } = controller;
  useLayoutEffect(() => {
    const dayElement = strip.current!.querySelector<HTMLElement>(`[data-day="${day}"]`);
    if (dayElement)
      strip.current!.scrollLeft =
        dayElement.offsetLeft - (strip.current!.clientWidth - dayElement.clientWidth) / 2;
  }, [day]);
  const open = (request: ScheduledTimeOff) => {
    trackRequestOpening(request, environment);
    openDrawer(...taskDrawerArgumentsOf(request, environment));
  };
  return (
    <>
      <RangeBar
        title={dateFormat({ month: 'long', year: 'numeric' }).format(parseISO(month))}
        previous={text(`${textPrefix}.previousMonth`)}
        next={text(`${textPrefix}.nextMonth`)}
        onMove={(by) => showMonth(moveMonth(month, by))}
        onToday={() => showToday(text(`${textPrefix}.today`))}
        isLoading={days.state === 'loading' || markedDays.state === 'loading'}
      />
      <QelFilterDialog filters={filters} names={filterNames} />
      <fieldset ref={strip} className="days-off-strip">
        <legend className="sr-only">{text(`${textPrefix}.day`)}</legend>
        {daysOf(month).map((dayOfMonth) => (
          <button
            key={dayOfMonth}
            type="button"
            data-day={dayOfMonth}
            data-marked={markedDays.value?.has(dayOfMonth) || undefined}
            aria-pressed={dayOfMonth === day}
            aria-current={dayOfMonth === environment.today ? 'date' : undefined}
            onClick={() => showDay(dayOfMonth)}
          >
            <DayName day={dayOfMonth} />
            {markedDays.value?.has(dayOfMonth) && (
              <span className="sr-only">{text(`${textPrefix}.marked`)}</span>
            )}
          </button>
        ))}
      </fieldset>
      <h3 className="days-off-day">{dates.day(day, 'weekday')}</h3>
      <QelLoad
        load={days}
        header={`${textPrefix}.calendar.failed`}
        skeleton={<QelSkeleton rows={3} />}
      >
        {(value) => {
          const dayMark = mark(value, day);
          return (
            <>
              {dayMark && <p className="days-off-mark">{dayMark.text}</p>}
              <DayRequests
                groups={value.groups[day] ?? []}
                preference={environment.preference}
                onOpen={open}
              />
            </>
          );
        }}
      </QelLoad>
    </>
  );
});
