import { addDays, type Day, daysBetween, today } from '@vandrel/core/day';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelCheck } from '@vandrel/framework/kit/field';
import { type EnteredTime, isTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { endDayProposal, type ShiftTimes, shiftMinutesOf } from '@vandrel/time/segments';
import { TimeField } from '@vandrel/time/time-field';
import { useRef } from 'react';
import type { Key } from './texts/en';

/** When something is planned, as it is typed. */
export interface PlannedTimes {
  startDay: Day;
  start: EnteredTime;
  end: EnteredTime;
  /** How many days later it ends. */
  nights: number;
}

export const shiftTimesOf = ({ startDay, start, end, nights }: PlannedTimes): ShiftTimes => ({
  startDay,
  start,
  end,
  endDay: startDay && addDays(startDay, nights),
});
/** How long it is can be seen before its day is chosen. */
const onSomeDay = (times: PlannedTimes) => shiftTimesOf({ ...times, startDay: times.startDay || today() });
/** In minutes; none while its times are not complete, or in the wrong order. */
export const plannedMinutesOf = (times: PlannedTimes): number | undefined => shiftMinutesOf(onSomeDay(times));
/** What is proposed for the night that it goes on. `before`: as it was opened. */
export function nightsProposal(times: PlannedTimes, before: PlannedTimes) {
  const { startDay } = onSomeDay(times);
  return { nights: daysBetween(startDay, endDayProposal(onSomeDay(times), onSomeDay(before)).endDay) };
}

interface PlannedTimesFieldsProps {
  times: PlannedTimes;
  preference: TimePreference;
  /** It may last several days. Else it ends on the next one at the latest. */
  isLong?: boolean;
  onChange(times: Partial<PlannedTimes>): void;
}

const own = 'vandrel.app.time.admin.scheduler.drawer';

/** Stands in a `QelForm`. */
export function PlannedTimesFields({ times, preference, isLong = false, onChange }: PlannedTimesFieldsProps) {
  const { startDay, start, end, nights } = times;
  /** Before somebody said that it ends on its first day. */
  const formerEnd = useRef<Day>(undefined);
  const goOn = (isOvernight: boolean) => {
    if (!isOvernight) formerEnd.current = startDay && addDays(startDay, nights);
    const former = isLong && startDay && formerEnd.current ? daysBetween(startDay, formerEnd.current) : 1;
    onChange({ nights: isOvernight ? Math.max(1, former) : 0 });
  };
  const isReversed = isTime(start) && isTime(end) && plannedMinutesOf(times) === undefined;
  return (
    <>
      <DayField name="startDay" label={`${own}.day`} value={startDay} required onChange={(day) => onChange({ startDay: day })} />
      <div className="planned-times">
        <TimeField
          name="start"
          label={`${own}.start`}
          value={start}
          preference={preference}
          required
          onChange={(time) => onChange({ start: time })}
        />
        <TimeField
          name="end"
          label={`${own}.end`}
          value={end}
          preference={preference}
          earlierTime={start}
          required
          fault={isReversed ? `${own}.reversed` : undefined}
          onChange={(time) => onChange({ end: time })}
        />
        <QelCheck name="isOvernight" label={`${own}.${isLong ? 'later' : 'overnight'}` satisfies Key} value={nights > 0} onChange={goOn} />
      </div>
      {isLong && nights > 0 && startDay && (
        <DayField
          name="endDay"
          label={`${own}.endDay`}
          value={addDays(startDay, nights)}
          min={addDays(startDay, 1)}
          required
          onChange={(day) => day && onChange({ nights: daysBetween(startDay, day) })}
        />
      )}
    </>
  );
}
