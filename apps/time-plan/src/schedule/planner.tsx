import { daysBetween, daysFrom } from '@vandrel/core/day';
import { useMedia } from '@vandrel/framework/device';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import {
  minutesIntoWindow,
  type TimeSpan,
  type TimeWindow,
  timeAt,
} from '@vandrel/schedule-grid/geometry';
import { TimelineGrid } from '@vandrel/schedule-grid/timeline-grid';
import { dayIn, displayDuration, displayTime, displayTimes } from '@vandrel/time/clock';
import { nameWithNumber } from '@vandrel/time/records';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { parseISO } from 'date-fns';
import { range } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { unavailableStretches } from './available';
import { PersonLine } from './person-line';
import type { ScheduleController } from './schedule-controller';
import { ShiftBlock, shortTimes } from './shift-block';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.schedule';
const none: readonly never[] = [];
const stepOfHours = 2;

/** The schedule of a day or a week. Shifts can be moved by dragging. */
export const Planner = observer(function Planner({
  controller,
}: {
  controller: ScheduleController;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const {
    rows,
    entries,
    plan,
    view,
    week,
    now,
    today,
    rights,
    conflictingShiftIds,
    host,
    reveal,
    planning,
  } = controller;
  const { preference } = host;
  // On touch screens, the delete buttons would always be visible. They would cover the times, and
  // users would press them by mistake. The drawer has the same action.
  const hasDeleteButtons = !useMedia('hover: none') || !rights.edit;
  const isWeek = view === 'WEEK_VIEW';
  const window: TimeWindow = isWeek
    ? { day: week.from, startHour: 0, hours: 168 }
    : controller.window;
  const weekdays = dateFormat({ weekday: 'short' });
  const dayNames = new Map(
    daysFrom(week.from, week.to).map((day) => [day, dates.day(day, 'shortWeekday')]),
  );
  const columns = isWeek
    ? daysFrom(week.from, week.to).map(
        (day) => `${weekdays.format(parseISO(day))} ${Number(day.slice(8))}`,
      )
    : range(window.hours).map((hour) =>
        shortTimes(displayTime(timeAt(hour * 60, window), preference)),
      );
  const currentColumn = isWeek
    ? daysBetween(week.from, today)
    : Math.floor(minutesIntoWindow(now, window) / 60);
  const availability = plan.value?.availability;
  const timesText = ({ start, end }: TimeSpan) =>
    isWeek ? dayNames.get(dayIn(start))! : displayTimes(start, end, preference);
  return (
    <div
      id={isWeek ? 'taaAdminScheduleWeekView' : 'taaAdminScheduleDayView'}
      data-vndlautoid={`${idPrefix}.calendar.${viewIds[view]}`}
    >
      {/* The key makes each page start at its top. */}
      <TimelineGrid
        key={controller.page}
        label={text(`${idPrefix}.label`)}
        rows={rows}
        rowKey={({ UserID }) => UserID}
        rowHeader={(person) => <PersonHeader controller={controller} person={person} />}
        rowName={nameWithNumber}
        corner={isWeek ? text(`${idPrefix}.employees`) : <HourButtons controller={controller} />}
        items={({ UserID }) => entries[UserID] ?? none}
        itemKey={({ key }) => key}
        span={(entry) => entry}
        itemHeight={() => 44}
        window={window}
        step={isWeek ? 1440 : 15}
        columns={columns}
        currentColumn={currentColumn}
        timesText={timesText}
        render={({ item, ...visibleRange }) => (
          <ShiftBlock
            entry={item}
            preference={preference}
            isInConflict={conflictingShiftIds.has(item.shift?.ScheduleID ?? 0)}
            day={isWeek ? dayNames.get(dayIn(item.start)) : undefined}
            visible={isWeek ? undefined : { window, visibleRange }}
          />
        )}
        background={({ UserID }) => {
          if (isWeek || !availability) return none;
          const stretches = unavailableStretches(availability.get(UserID) ?? none, window);
          return stretches.map((stretch) => ({ ...stretch, kind: 'unavailable' }));
        }}
        canMove={planning.canChange}
        canResize={planning.canChange}
        canTake={planning.canReassign}
        canOpen={planning.canChange}
        onChange={planning.moveShift}
        onOpen={planning.openEntry}
        tools={
          rights.delete && hasDeleteButtons
            ? (entry) =>
                entry.shift && (
                  <RowTool
                    icon="cross-close"
                    label={text(
                      `${idPrefix}.deleteOn`,
                      dates.day(dayIn(entry.start), 'shortWeekday'),
                    )}
                    onClick={() => void planning.removing.run(entry)}
                  />
                )
            : undefined
        }
        onAdd={
          rights.add
            ? (person, time) => planning.openShiftDrawer(person, { defaultDate: dayIn(time) })
            : undefined
        }
        reveal={reveal}
      />
    </div>
  );
});

interface PersonProps {
  controller: ScheduleController;
  person: ScheduleEmployee;
}

const viewIds = { DAY_VIEW: 'dayview', WEEK_VIEW: 'weekview', MOBILE_VIEW: 'mobileview' } as const;

export const PersonHeader = observer(function PersonHeader({ controller, person }: PersonProps) {
  const text = useText<Key | 'qel.core.loading'>();
  const { plan, host, view, rows, userIdsWithOldHours } = controller;
  const hours =
    plan.value?.hours && displayDuration(plan.value.hours.get(person.UserID) ?? 0, host.preference);
  return (
    <PersonLine
      person={person}
      account={host.account}
      autoId={`${idPrefix}.${viewIds[view]}.employeeheader.${rows.indexOf(person)}.avatar`}
    >
      {hours && userIdsWithOldHours.has(person.UserID) ? (
        <span
          id={`taa-schedule-employee-resource-loading-indicator-userid-${person.UserID}`}
          role="img"
          aria-label={text('qel.core.loading')}
        >
          …
        </span>
      ) : (
        <span id={`taa-schedule-employee-template-details-hoursandwages-userid-${person.UserID}`}>
          {hours && text(`${idPrefix}.hours`, hours)}
        </span>
      )}
    </PersonLine>
  );
});

function HourButtons({ controller }: { controller: ScheduleController }) {
  const text = useText<Key>();
  const { moveHours } = controller;
  return (
    <span className="time-schedule-hours">
      {text(`${idPrefix}.employees`)}
      <RowTool
        icon="chevron-left"
        label={text(`${idPrefix}.earlier`)}
        onClick={() => moveHours(-stepOfHours)}
      />
      <RowTool
        icon="chevron-right"
        label={text(`${idPrefix}.later`)}
        onClick={() => moveHours(stepOfHours)}
      />
    </span>
  );
}
