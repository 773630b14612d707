import { daysBetween } from '@vandrel/core/day';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { isDraft } from '@vandrel/time/advanced';
import { dayIn, displayDuration, displayTimes, withoutZone } from '@vandrel/time/clock';
import { payTypes } from '@vandrel/time/codes';
import { secondsBetween } from '@vandrel/time/periods';
import { rowsWithTimes, type TimePreference } from '@vandrel/time/records';
import type { ScheduleShift, ShiftSegment } from '@vandrel/time/schedule';
import { isUndecided } from '@vandrel/time/time-off-status';
import { sortBy } from 'es-toolkit';
import type { CSSProperties } from 'react';
import type { ScheduleEntry } from '../schedule/entries';
import { briefly } from '../schedule/shift-block';
import { shiftColor } from '../schedule/shift-color';
import { ShiftMarks } from './drawers/shift-marks';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.scheduler';

/** Returns true for a transfer: the moment when the employee changes the place of work. */
const isTransferPoint = ({ PayTypeID, StartDateTime, EndDateTime }: ShiftSegment): boolean =>
  PayTypeID === payTypes.TRANSFER && StartDateTime === EndDateTime;
export const transfersOf = ({ WorkerScheduleDetailList }: ScheduleShift): readonly ShiftSegment[] =>
  sortBy(rowsWithTimes(WorkerScheduleDetailList).filter(isTransferPoint), ['StartDateTime']);

/** Returns the height of a shift in the week view, in pixels. */
export const getWeekShiftHeight = (transfers: number): number => 56 + 54 * transfers;

interface PlannedShiftBlockProps {
  shift: ScheduleShift;
  preference: TimePreference;
  isConflicting: boolean;
  isWarning: boolean;
  /** The name of the day, for screen readers. The column shows it only visually. */
  day?: string;
  /** True in narrow columns. The block then shows each place where the employee works. */
  isInWeek?: boolean;
  /** The names of places, by the id of their unit. */
  places: ReadonlyMap<number, string> | undefined;
}

export function PlannedShiftBlock({
  shift,
  preference,
  isConflicting,
  isWarning,
  day,
  isInWeek,
  places,
}: PlannedShiftBlockProps) {
  const text = useText<Key>();
  const start = withoutZone(shift.StartDateTime);
  const end = withoutZone(shift.EndDateTime);
  const nights = daysBetween(dayIn(start), dayIn(end));
  const marks = [
    isDraft(shift) && text(`${idPrefix}.draft`),
    isConflicting && text(`${idPrefix}.conflict`),
    isWarning && text(`${idPrefix}.warned`),
    nights > 0 && text(nights > 1 ? `${idPrefix}.severalDays` : `${idPrefix}.overnight`),
  ];
  const transfers = isInWeek ? transfersOf(shift) : [];
  const turns = [start, ...transfers.map(({ StartDateTime }) => withoutZone(StartDateTime)), end];
  const whole = displayTimes(start, end, preference);
  const { ShiftSeconds = secondsBetween(start, end), UnpaidSeconds = 0 } = shift;
  const partOf = (at: number) => {
    const from = turns[at]!;
    const to = turns[at + 1]!;
    const times = displayTimes(from, to, preference);
    // Hours are calculated like those of the week. With transfers, it isn't known which part an
    // unpaid meal belongs to.
    const seconds =
      transfers.length === 0
        ? ShiftSeconds - UnpaidSeconds
        : UnpaidSeconds === 0 && secondsBetween(from, to);
    const hours =
      seconds !== false && text(`${idPrefix}.hours`, displayDuration(seconds, preference));
    return { times: isInWeek ? briefly(times) : times, hours };
  };
  const first = partOf(0);
  return (
    <span
      className={isInWeek ? 'time-shift planned-week-shift' : 'time-shift'}
      style={{ '--shift': shiftColor(shift.ColorCode) } as CSSProperties}
      title={[whole, shift.LLDetailDisplayName, ...marks, shift.Note].filter(Boolean).join('\n')}
      data-untold={isDraft(shift) || undefined}
    >
      {day && <span className="sr-only">{day}, </span>}
      <strong>{first.times}</strong>
      <small>{[first.hours, shift.LLDetailDisplayName].filter(Boolean).join(' · ')}</small>
      {transfers.map(({ ScheduleDetailID, ScheduleDetailDraftID, LLDetailID }, index) => {
        const { times, hours } = partOf(index + 1);
        return (
          <span
            key={`${ScheduleDetailID}_${ScheduleDetailDraftID}`}
            className="planned-shift-transfer"
          >
            <strong>
              <QelIcon name="arrow-long-horizontal" />
              <span className="sr-only">{text(`${idPrefix}.transfer`)}: </span>
              {times}
            </strong>
            <small>{[hours, places?.get(LLDetailID)].filter(Boolean).join(' · ')}</small>
          </span>
        );
      })}
      {isDraft(shift) && <span className="sr-only">{text(`${idPrefix}.draft`)}</span>}
      <ShiftMarks
        shift={shift}
        nights={nights}
        isConflicting={isConflicting}
        isWarning={isWarning}
      />
    </span>
  );
}

interface PlannedTimeOffBlockProps {
  entry: ScheduleEntry;
  preference: TimePreference;
  /** The name of the day, for screen readers. The column shows it only visually. */
  day?: string;
  isNarrow: boolean;
}

/** Approved or requested time off. It can't be changed in the scheduler. */
export function PlannedTimeOffBlock({
  entry: { start, end, timeOff },
  preference,
  day,
  isNarrow,
}: PlannedTimeOffBlockProps) {
  const text = useText<Key>();
  const {
    PayTypeName = '',
    StatusType,
    DurationSeconds = secondsBetween(start, end),
  } = timeOff ?? {};
  const times = displayTimes(start, end, preference);
  const told = text(
    isUndecided(StatusType) ? `${idPrefix}.timeOff.pending` : `${idPrefix}.timeOff.approved`,
    PayTypeName,
  );
  const hours = text(`${idPrefix}.hours`, displayDuration(DurationSeconds, preference));
  return (
    <span
      className="time-shift"
      data-time-off
      title={[text(`${idPrefix}.timeOff`, PayTypeName), times, told].join('\n')}
    >
      {day && <span className="sr-only">{day}, </span>}
      <strong>
        <QelIcon name="quon-i-building-officearrow-01" /> {isNarrow ? briefly(times) : times}
      </strong>
      <small>
        {hours} · {told}
      </small>
    </span>
  );
}
