import { addDays, type Day, daysBetween, today } from '@vandrel/core/day';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelCheck } from '@vandrel/framework/kit/field';
import { type EnteredTime, isTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { endDayProposal, type ShiftTimes, shiftMinutesOf } from '@vandrel/time/segments';
import { TimeField } from '@vandrel/time/time-field';
import { useRef } from 'react';
import type { Key } from './texts/en';

export interface PlannedTimes {
  startDay: Day;
  start: EnteredTime;
  end: EnteredTime;
  /** The number of days between the first and the last day. */
  nights: number;
}

export const shiftTimesOf = ({ startDay, start, end, nights }: PlannedTimes): ShiftTimes => ({
  startDay,
  start,
  end,
  endDay: startDay && addDays(startDay, nights),
});
/** Without a day, today is used, so that the length is visible before the user chooses one. */
const withSomeDay = (times: PlannedTimes) =>
  shiftTimesOf({ ...times, startDay: times.startDay || today() });
/** Returns the length in minutes. Undefined if the times are incomplete or in the wrong order. */
export const plannedMinutesOf = (times: PlannedTimes): number | undefined =>
  shiftMinutesOf(withSomeDay(times));
/** Returns the suggested number of nights. `timesBefore` are those with which the form opened. */
export function nightsProposal(times: PlannedTimes, timesBefore: PlannedTimes) {
  const { startDay } = withSomeDay(times);
  const { endDay } = endDayProposal(withSomeDay(times), withSomeDay(timesBefore));
  return { nights: daysBetween(startDay, endDay) };
}

interface PlannedTimesFieldsProps {
  times: PlannedTimes;
  preference: TimePreference;
  /** True if it can last several days. Otherwise it ends on the next day at the latest. */
  isLong?: boolean;
  onChange(times: Partial<PlannedTimes>): void;
}

const prefix = 'vandrel.app.time.admin.scheduler.drawer';

/** Has to be inside a `QelForm`. */
export function PlannedTimesFields({
  times,
  preference,
  isLong = false,
  onChange,
}: PlannedTimesFieldsProps) {
  const { startDay, start, end, nights } = times;
  /** The last day, before the user chose that it ends on the first day. */
  const formerEndDay = useRef<Day>(undefined);
  const setOvernight = (isOvernight: boolean) => {
    if (!isOvernight) {
      formerEndDay.current = startDay && addDays(startDay, nights);
      onChange({ nights: 0 });
      return;
    }
    const canRestore = isLong && startDay && formerEndDay.current;
    const formerNights = canRestore ? daysBetween(startDay, formerEndDay.current!) : 1;
    onChange({ nights: Math.max(1, formerNights) });
  };
  const isReversed = isTime(start) && isTime(end) && plannedMinutesOf(times) === undefined;
  return (
    <>
      <DayField
        name="startDay"
        label={`${prefix}.day`}
        value={startDay}
        required
        onChange={(day) => onChange({ startDay: day })}
      />
      <div className="planned-times">
        <TimeField
          name="start"
          label={`${prefix}.start`}
          value={start}
          preference={preference}
          required
          onChange={(time) => onChange({ start: time })}
        />
        <TimeField
          name="end"
          label={`${prefix}.end`}
          value={end}
          preference={preference}
          earlierTime={start}
          required
          fault={isReversed ? `${prefix}.reversed` : undefined}
          onChange={(time) => onChange({ end: time })}
        />
        <QelCheck
          name="isOvernight"
          label={`${prefix}.${isLong ? 'later' : 'overnight'}` satisfies Key}
          value={nights > 0}
          onChange={setOvernight}
        />
      </div>
      {isLong && nights > 0 && startDay && (
        <DayField
          name="endDay"
          label={`${prefix}.endDay`}
          value={addDays(startDay, nights)}
          min={addDays(startDay, 1)}
          required
          onChange={(day) => day && onChange({ nights: daysBetween(startDay, day) })}
        />
      )}
    </>
  );
}
