import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { TimelineGrid } from '@vandrel/schedule-grid/timeline-grid';
import { dayIn, displayDuration, displayTimes } from '@vandrel/time/clock';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { observer } from 'mobx-react-lite';
import { unavailable } from '../schedule/available';
import type { Entry } from '../schedule/entries';
import { nameOf, PersonLine } from '../schedule/person-line';
import { ShiftBlock } from '../schedule/shift-block';
import { Corner, useTimeline, type ViewProps, wholeDollars } from './grid-parts';
import { getWeekShiftHeight, PlannedShift, transfersOf } from './planned-shift';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.scheduler';
const none: readonly never[] = [];

/** Who works when. */
export const PeopleGrid = observer(function PeopleGrid({ controller }: ViewProps) {
  const text = useText<Key>();
  const { rows, entries, plan, reveal, pages, canChange, canTake, moveShift, openShift } = controller;
  const { isWeek, dayNameOf, timeline } = useTimeline(controller);
  const availability = plan.people.value?.availability;
  return (
    // Another page begins at its top.
    <TimelineGrid
      {...timeline}
      key={pages.page}
      label={text(`${own}.people`)}
      rows={rows}
      rowKey={({ UserID }) => UserID}
      rowHeader={(person) => <PersonHead controller={controller} person={person} />}
      rowName={nameOf}
      corner={<Corner controller={controller} />}
      items={({ UserID }) => entries[UserID] ?? none}
      itemKey={({ key }) => key}
      span={(entry) => entry}
      itemHeight={({ shift }) => (isWeek && shift ? getWeekShiftHeight(transfersOf(shift).length) : 44)}
      render={({ item }) => <ShownEntry controller={controller} entry={item} day={isWeek ? dayNameOf(dayIn(item.start)) : undefined} />}
      background={({ UserID }) => {
        const own = availability?.get(UserID);
        return own ? unavailable(own, timeline.window).map((stretch) => ({ ...stretch, kind: 'unavailable' })) : none;
      }}
      canMove={canChange}
      canResize={canChange}
      canTake={canTake}
      canOpen={canChange}
      onChange={moveShift}
      onOpen={({ shift }, { UserID }) => openShift(UserID, dayIn(shift!.StartDateTime), shift)}
      onAdd={plan.rights.people.add ? ({ UserID }, at) => openShift(UserID, dayIn(at)) : undefined}
      tools={(entry) => <ShiftMenu controller={controller} entry={entry} />}
      reveal={reveal}
    />
  );
});

interface EntryProps extends ViewProps {
  entry: Entry;
  /** Said before it, where only its column tells. */
  day?: string;
}

/** A shift, or time off, which nobody plans here. */
export const ShownEntry = observer(function ShownEntry({ controller, entry, day }: EntryProps) {
  const { host, marks, units, duration } = controller;
  const { shift, key } = entry;
  if (!shift) return <ShiftBlock entry={entry} preference={host.preference} isInConflict={false} day={day} />;
  return (
    <PlannedShift
      shift={shift}
      preference={host.preference}
      isConflicting={marks.conflictingShiftKeys.has(key)}
      isWarning={marks.warningShiftKeys.has(key)}
      day={day}
      isInWeek={duration === 'WEEK'}
      places={units.value}
    />
  );
});

/** Below a name: what somebody is planned for in the week, and about what that costs. */
export const PersonHead = observer(function PersonHead({ controller, person }: ViewProps & { person: ScheduleEmployee }) {
  const text = useText<Key>();
  const { plan, host, marks, wages } = controller;
  const { UserID } = person;
  const { hours } = plan.people.value ?? {};
  const seconds = hours && (hours.get(UserID) ?? 0);
  const wage = wages?.get(UserID);
  return (
    <PersonLine person={person} account={host.account}>
      {[
        seconds !== undefined && seconds >= 0 && text(`${own}.hours`, displayDuration(seconds, host.preference)),
        wage !== undefined && text(`${own}.wage`, wholeDollars(wage)),
      ]
        .filter(Boolean)
        .join(' · ')}
      {marks.conflicts.has(UserID) && <span className="scheduler-mark">{text(`${own}.conflict`)}</span>}
      {marks.warnings.has(UserID) && <span className="scheduler-mark">{text(`${own}.warned`)}</span>}
    </PersonLine>
  );
});

export const ShiftMenu = observer(function ShiftMenu({ controller, entry: { shift } }: EntryProps) {
  const text = useText<Key>();
  const { plan, host, removeShift, copyShift, openShift, publishing } = controller;
  const { add, edit, delete: mayDelete } = plan.rights.people;
  if (!shift || publishing.isOn || !(add || mayDelete)) return null;
  const idOf = (option: string) => `advancedScheduler.people.${option}_${shift.ScheduleID}`;
  const options = () => [
    ...(add ? [{ text: `${own}.addOne` satisfies Key, onClick: () => openShift(shift.UserID, dayIn(shift.StartDateTime)) }] : []),
    ...(add && edit ? [{ text: `${own}.copyOne` satisfies Key, autoId: idOf('copyShift'), onClick: () => copyShift(shift) }] : []),
    ...(mayDelete ? [{ text: `${own}.deleteOne` satisfies Key, autoId: idOf('deleteShift'), onClick: () => removeShift(shift) }] : []),
  ];
  return (
    <QelRowMenu label={text(`${own}.more`, displayTimes(shift.StartDateTime, shift.EndDateTime, host.preference))} options={options} />
  );
});
