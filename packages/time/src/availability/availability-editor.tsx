import './availability.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck } from '@vandrel/framework/kit/field';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { capitalize } from 'es-toolkit';
import type { MouseEvent } from 'react';
import { displayTime } from '../clock/clock';
import type { TimePreference } from '../records/records';
import type { Key } from '../texts/en';
import { TimeField } from '../time-field/time-field';
import {
  type Availability,
  type AvailableDay,
  type AvailableRange,
  isReversed,
  overlappingRanges,
  withAllDayToggled,
  withRange,
} from './availability';
import { availabilityAnalytics } from './availability-analytics';

/** January 1, 2023 was a Sunday. */
const nameOf = (weekday: number) =>
  capitalize(dateFormat({ weekday: 'long' }).format(new Date(2023, 0, 1 + weekday)));

interface AvailabilityProps extends Pick<Availability, 'days'> {
  preference: TimePreference | undefined;
}
interface AvailabilityEditorProps extends AvailabilityProps, Pick<Availability, 'usualRange'> {
  onChange(days: AvailableDay[]): void;
  /** The sign-in id of the employee, if a manager edits their availability. */
  person?: string;
}

/**
 * Fields for the hours in which an employee can work, for each weekday. Must be inside a `QelForm`.
 */
export function AvailabilityEditor({
  days,
  usualRange,
  preference,
  onChange,
  person,
}: AvailabilityEditorProps) {
  const text = useText<Key>();
  return days.map((day, dayIndex) => {
    const name = nameOf(day.weekday);
    const change = (changed: AvailableDay) => onChange(days.with(dayIndex, changed));
    const report = (event: keyof typeof reports) => {
      if (person) reports[event](person, name, day);
    };
    const changeRange = (index: number, changed: Partial<AvailableRange>) => {
      report('start' in changed ? 'start' : 'end');
      change({ ...day, ranges: day.ranges.with(index, { ...day.ranges[index]!, ...changed }) });
    };
    const remove = (index: number, { currentTarget }: MouseEvent) => {
      report('remove');
      // The pressed button disappears, so the focus moves to the "add" button.
      currentTarget
        .closest('fieldset')
        ?.querySelector<HTMLElement>('.time-availability-add')
        ?.focus();
      change({ ...day, ranges: day.ranges.toSpliced(index, 1) });
    };
    const overlaps = overlappingRanges(day.ranges);
    return (
      <fieldset key={day.weekday} className="time-availability-day">
        <legend>{name}</legend>
        <QelCheck
          name={`allDay.${dayIndex}`}
          label="vandrel.app.time.shared.employee.availability.allDay"
          value={day.isAllDay}
          onChange={() => {
            report('allDay');
            change(withAllDayToggled(day, usualRange));
          }}
        />
        {!day.isAllDay &&
          day.ranges.map((range, index) => (
            <div key={index} className="time-availability-range">
              <TimeField
                name={`startTime.${dayIndex}.${index}`}
                label="vandrel.app.time.shared.employee.availability.card.starttime.label"
                value={range.start}
                preference={preference}
                earlierTime={day.ranges[index - 1]?.start}
                required
                overlaps={overlaps.has(range)}
                onChange={(start) => changeRange(index, { start })}
              />
              <TimeField
                name={`endTime.${dayIndex}.${index}`}
                label="vandrel.app.time.shared.employee.availability.card.endtime.label"
                value={range.end}
                preference={preference}
                earlierTime={range.start}
                required
                fault={
                  isReversed(range)
                    ? 'vandrel.app.time.shared.employee.availability.reversed'
                    : undefined
                }
                onChange={(end) => changeRange(index, { end })}
              />
              <IconButton
                icon="cross-close"
                label={text('vandrel.app.time.shared.employee.availability.remove', name)}
                onClick={(event) => remove(index, event)}
              />
            </div>
          ))}
        <QelButton
          kind="tertiary"
          size="small"
          icon="cross-plus"
          text="vandrel.app.time.shared.employee.availability.add"
          className="time-availability-add"
          onClick={() => {
            report('add');
            change(withRange(day, usualRange));
          }}
        />
      </fieldset>
    );
  });
}

type Report = (person: string, name: string, day: AvailableDay) => void;
const reports = {
  allDay: (person, name, { isAllDay }) => availabilityAnalytics.tickAllDay(person, name, !isAllDay),
  add: availabilityAnalytics.addEntry,
  remove: availabilityAnalytics.removeEntry,
  start: (person, name) => availabilityAnalytics.changeTime(person, name, 'Start Time'),
  end: (person, name) => availabilityAnalytics.changeTime(person, name, 'End Time'),
} satisfies Record<string, Report>;

/** Shows the availability to users who can't edit it. */
export function AvailabilityList({ days, preference }: AvailabilityProps) {
  const text = useText<Key>();
  const timeText = (time: string) => displayTime(`1900-01-01T${time}:00`, preference);
  const hoursOf = ({ isAllDay, ranges }: AvailableDay) => {
    if (isAllDay) return text('vandrel.app.time.shared.employee.availability.allDay');
    if (ranges.length === 0) return '–';
    return ranges.map(({ start, end }) => `${timeText(start)} – ${timeText(end)}`).join(', ');
  };
  return (
    <Facts align="end">
      {days.map((day) => (
        <Fact key={day.weekday} label={nameOf(day.weekday)}>
          {hoursOf(day)}
        </Fact>
      ))}
    </Facts>
  );
}
