import { addDays, type Day, daysFrom } from '@vandrel/core/day';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { minutesPerDay } from '@vandrel/schedule-grid/geometry';
import { TimelineGrid } from '@vandrel/schedule-grid/timeline-grid';
import type { AvailabilityEntry } from '@vandrel/time/availability';
import { dayIn, displayDuration, displayTimes } from '@vandrel/time/clock';
import { nameWithNumber } from '@vandrel/time/records';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { spansOn, unavailableStretches } from '../schedule/available';
import type { ScheduleEntry } from '../schedule/entries';
import { PersonLine } from '../schedule/person-line';
import { shortTimes } from '../schedule/shift-block';
import { Corner, useTimeline, type ViewProps, wholeDollars } from './grid-parts';
import {
  getWeekShiftHeight,
  PlannedShiftBlock,
  PlannedTimeOffBlock,
  transfersOf,
} from './planned-shift';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.scheduler';
const none: readonly never[] = [];

export const PeopleGrid = observer(function PeopleGrid({ controller }: ViewProps) {
  const text = useText<Key>();
  const {
    rows,
    entries,
    plan,
    reveal,
    paging,
    canOpen,
    canMove,
    canTake,
    moveShift,
    openShift,
    week,
    host,
  } = controller;
  const { isWeek, dayNameOf, timeline } = useTimeline(controller);
  const availability = plan.people.value?.availability;
  const linesOn = (entries: readonly AvailabilityEntry[], day: Day) => {
    const spans = spansOn(entries, [day]);
    if (spans.length === 0)
      return [<span key="never">{text(`${textPrefix}.available.never`)}</span>];
    return spans.map(({ start, end }) => {
      const isAllDay = start.endsWith('T00:00:00') && end === start.replace(day, addDays(day, 1));
      const times = displayTimes(start, end, host.preference);
      const fullText = isAllDay
        ? text(`${textPrefix}.available.allDay`)
        : text(`${textPrefix}.available`, times);
      return (
        <span key={start} title={fullText}>
          {isAllDay ? fullText : shortTimes(times)}
        </span>
      );
    });
  };
  return (
    // The key makes each page start at its top.
    <TimelineGrid
      {...timeline}
      key={paging.page}
      label={text(`${textPrefix}.people`)}
      rows={rows}
      rowKey={({ UserID }) => UserID}
      rowHeader={(person) => <PersonHead controller={controller} person={person} />}
      rowName={nameWithNumber}
      corner={<Corner controller={controller} />}
      items={({ UserID }) => entries[UserID] ?? none}
      itemKey={({ key }) => key}
      span={(entry) => entry}
      itemHeight={({ shift }) =>
        isWeek && shift ? getWeekShiftHeight(transfersOf(shift).length) : 44
      }
      render={({ item }) => (
        <ShownEntry
          controller={controller}
          entry={item}
          day={isWeek ? dayNameOf(dayIn(item.start)) : undefined}
        />
      )}
      background={({ UserID }) => {
        const entriesOfPerson = availability?.get(UserID);
        if (!entriesOfPerson) return none;
        const stretches = unavailableStretches(entriesOfPerson, timeline.window);
        return stretches.map((stretch) => ({ ...stretch, kind: 'unavailable' }));
      }}
      notes={({ UserID }) => {
        const entriesOfPerson = isWeek && availability?.get(UserID);
        if (!entriesOfPerson) return none;
        return daysFrom(week.from, week.to).map((day, index) => ({
          from: index * minutesPerDay,
          to: (index + 1) * minutesPerDay,
          lines: linesOn(entriesOfPerson, day),
        }));
      }}
      canMove={canMove}
      canResize={canMove}
      canTake={canTake}
      canOpen={canOpen}
      onChange={moveShift}
      onOpen={({ shift }, { UserID }) => openShift(UserID, dayIn(shift!.StartDateTime), shift)}
      onAdd={plan.rights.people.add ? ({ UserID }, at) => openShift(UserID, dayIn(at)) : undefined}
      tools={(entry) => <ShiftMenu controller={controller} entry={entry} />}
      reveal={reveal}
    />
  );
});

interface EntryProps extends ViewProps {
  entry: ScheduleEntry;
  /** The name of the day, for screen readers. The column shows it only visually. */
  day?: string;
  /** True for narrow columns. They show each place where the employee works. */
  isNarrow?: boolean;
}

/** A shift, or time off. Time off can't be changed in the scheduler. */
export const ShownEntry = observer(function ShownEntry({
  controller,
  entry,
  day,
  isNarrow = controller.duration === 'WEEK',
}: EntryProps) {
  const { host, marks, units } = controller;
  const { shift, key } = entry;
  if (!shift)
    return (
      <PlannedTimeOffBlock
        entry={entry}
        preference={host.preference}
        day={day}
        isNarrow={isNarrow}
      />
    );
  return (
    <PlannedShiftBlock
      shift={shift}
      preference={host.preference}
      isConflicting={marks.conflictingShiftKeys.has(key)}
      isWarning={marks.warningShiftKeys.has(key)}
      day={day}
      isInWeek={isNarrow}
      unitNames={units.value}
    />
  );
});

/** Shows the employee's planned hours in the week and the estimated wages, below the name. */
export const PersonHead = observer(function PersonHead({
  controller,
  person,
}: ViewProps & { person: ScheduleEmployee }) {
  const text = useText<Key>();
  const { plan, host, marks, wages } = controller;
  const { UserID } = person;
  const { hours } = plan.people.value ?? {};
  const seconds = hours && (hours.get(UserID) ?? 0);
  const wage = wages?.get(UserID);
  const facts = [
    seconds !== undefined &&
      seconds >= 0 &&
      text(`${textPrefix}.hours`, displayDuration(seconds, host.preference)),
    wage !== undefined && text(`${textPrefix}.wage`, wholeDollars(wage)),
  ];
  return (
    <PersonLine person={person} account={host.account}>
      {facts.filter(Boolean).join(' · ')}
      {marks.conflictingUserIds.has(UserID) && (
        <span className="scheduler-mark">{text(`${textPrefix}.conflict`)}</span>
      )}
      {marks.warningUserIds.has(UserID) && (
        <span className="scheduler-mark">{text(`${textPrefix}.warned`)}</span>
      )}
    </PersonLine>
  );
});

export const ShiftMenu = observer(function ShiftMenu({ controller, entry: { shift } }: EntryProps) {
  const text = useText<Key>();
  const { plan, host, removeShift, copyShift, openShift, publishing } = controller;
  const { add, edit, delete: canDelete } = plan.rights.people;
  if (!shift || publishing.isRunning || !(add || canDelete)) return null;
  const idOf = (option: string) => `advancedScheduler.people.${option}_${shift.ScheduleID}`;
  const options = () =>
    compact([
      add && {
        text: `${textPrefix}.addOne`,
        onClick: () => openShift(shift.UserID, dayIn(shift.StartDateTime)),
      },
      add &&
        edit && {
          text: `${textPrefix}.copyOne`,
          autoId: idOf('copyShift'),
          onClick: () => copyShift(shift),
        },
      canDelete && {
        text: `${textPrefix}.deleteOne`,
        autoId: idOf('deleteShift'),
        onClick: () => removeShift(shift),
      },
    ]);
  return (
    <QelRowMenu
      label={text(
        `${textPrefix}.more`,
        displayTimes(shift.StartDateTime, shift.EndDateTime, host.preference),
      )}
      options={options}
    />
  );
});
