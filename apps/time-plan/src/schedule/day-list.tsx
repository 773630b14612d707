import { daysFrom } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { DayName } from '@vandrel/schedule-grid/day-list';
import { dayIn, midnightWallClock } from '@vandrel/time/clock';
import { secondsBetween } from '@vandrel/time/periods';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import type { ScheduleEntry } from './entries';
import { nameOf } from './person-line';
import { PersonHeader } from './planner';
import type { ScheduleController } from './schedule-controller';
import { ShiftBlock } from './shift-block';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.schedule';
const wholeDay = 24 * 3600;

/**
 * Returns true for entries that begin on the day, and for entries longer than a day that continue
 * on it.
 */
function isOn(day: string, { start, end }: ScheduleEntry): boolean {
  if (dayIn(start) === day) return true;
  const isLong = secondsBetween(start, end) >= wholeDay;
  return isLong && dayIn(start) < day && end > midnightWallClock(day);
}

/** Shows one day as a list of employees, on screens that are too narrow for a grid. */
export const DayList = observer(function DayList({
  controller,
}: {
  controller: ScheduleController;
}) {
  const text = useText<Key>();
  const { rows, week, day, today, showDay, reveal } = controller;
  const people = useRef<HTMLUListElement>(null);
  useEffect(() => {
    if (reveal)
      people
        .current!.querySelector(`[data-person="${reveal.row}"]`)
        ?.scrollIntoView({ block: 'center' });
  }, [reveal]);
  return (
    <div data-vndlautoid={`${idPrefix}.calendar.mobileview`}>
      <fieldset className="time-schedule-strip">
        <legend className="sr-only">{text(`${idPrefix}.day`)}</legend>
        {daysFrom(week.from, week.to).map((one) => (
          <button
            key={one}
            type="button"
            aria-pressed={one === day}
            aria-current={one === today ? 'date' : undefined}
            onClick={() => showDay(one)}
          >
            <DayName day={one} />
          </button>
        ))}
      </fieldset>
      <ul ref={people} className="time-schedule-people" aria-label={text(`${idPrefix}.label`)}>
        {rows.map((person) => (
          <Person key={person.UserID} controller={controller} person={person} />
        ))}
      </ul>
    </div>
  );
});

const Person = observer(function Person({
  controller,
  person,
}: {
  controller: ScheduleController;
  person: ScheduleEmployee;
}) {
  const text = useText<Key>();
  const { entries, day, host, conflictingShiftIds, rights, planning, plan } = controller;
  const entriesOfDay = (entries[person.UserID] ?? []).filter((entry) => isOn(day, entry));
  return (
    <li data-person={person.UserID}>
      <div className="time-schedule-head">
        <PersonHeader controller={controller} person={person} />
        {rights.add && (
          <QelButton
            kind="tertiary"
            size="small"
            icon="cross-plus"
            onClick={() => planning.openShiftDrawer(person, { defaultDate: day })}
          >
            <span className="sr-only">{text(`${idPrefix}.addFor`, nameOf(person))}</span>
          </QelButton>
        )}
      </div>
      {entriesOfDay.length === 0 && plan.value && <p>{text(`${idPrefix}.free`)}</p>}
      <QelCardList>
        {entriesOfDay.map((entry) => (
          <QelRow
            key={entry.key}
            onOpen={planning.canChange(entry) ? () => void planning.openEntry(entry) : undefined}
          >
            <ShiftBlock
              entry={entry}
              preference={host.preference}
              isInConflict={conflictingShiftIds.has(entry.shift?.ScheduleID ?? 0)}
            />
          </QelRow>
        ))}
      </QelCardList>
    </li>
  );
});
