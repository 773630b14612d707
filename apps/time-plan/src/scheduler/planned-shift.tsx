import { daysBetween } from '@vandrel/core/day';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { isDraft } from '@vandrel/time/advanced';
import { dayIn, displayDuration, displayTimes, withoutZone } from '@vandrel/time/clock';
import { payTypes } from '@vandrel/time/codes';
import { secondsBetween } from '@vandrel/time/periods';
import { rowsWithTimes, type TimePreference, type WallClock } from '@vandrel/time/records';
import type { ScheduleShift, ShiftSegment } from '@vandrel/time/schedule';
import { isUndecided } from '@vandrel/time/time-off-status';
import { sortBy } from 'es-toolkit';
import type { CSSProperties } from 'react';
import type { ScheduleEntry } from '../schedule/entries';
import { shortTimes } from '../schedule/shift-block';
import { shiftColor } from '../schedule/shift-color';
import { ShiftMarks } from './drawers/shift-marks';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.scheduler';

/** Returns true for a transfer: the moment when the employee changes the place of work. */
const isTransferPoint = ({ PayTypeID, StartDateTime, EndDateTime }: ShiftSegment): boolean =>
  PayTypeID === payTypes.TRANSFER && StartDateTime === EndDateTime;
export const transfersOf = ({ WorkerScheduleDetailList }: ScheduleShift): readonly ShiftSegment[] =>
  sortBy(rowsWithTimes(WorkerScheduleDetailList).filter(isTransferPoint), ['StartDateTime']);

/** Returns the height of a shift in the week view, in pixels. */
export const getWeekShiftHeight = (transferCount: number): number => 56 + 54 * transferCount;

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
  unitNames: ReadonlyMap<number, string> | undefined;
}

export function PlannedShiftBlock({
  shift,
  preference,
  isConflicting,
  isWarning,
  day,
  isInWeek,
  unitNames,
}: PlannedShiftBlockProps) {
  const text = useText<Key>();
  const start = withoutZone(shift.StartDateTime);
  const end = withoutZone(shift.EndDateTime);
  const nights = daysBetween(dayIn(start), dayIn(end));
  const marks = [
    isDraft(shift) && text(`${textPrefix}.draft`),
    isConflicting && text(`${textPrefix}.conflict`),
    isWarning && text(`${textPrefix}.warned`),
    nights > 0 && text(nights > 1 ? `${textPrefix}.severalDays` : `${textPrefix}.overnight`),
  ];
  const transfers = isInWeek ? transfersOf(shift) : [];
  const transferTimes = transfers.map(({ StartDateTime }) => withoutZone(StartDateTime));
  const partLimits = [start, ...transferTimes, end];
  const shiftTimes = displayTimes(start, end, preference);
  const { ShiftSeconds = secondsBetween(start, end), UnpaidSeconds = 0 } = shift;
  /** Hours are calculated like those of the week. */
  const secondsOfPart = (from: WallClock, to: WallClock) => {
    if (transfers.length === 0) return ShiftSeconds - UnpaidSeconds;
    // With transfers, it isn't known which part an unpaid meal belongs to.
    return UnpaidSeconds === 0 ? secondsBetween(from, to) : undefined;
  };
  const partOf = (index: number) => {
    const from = partLimits[index]!;
    const to = partLimits[index + 1]!;
    const times = displayTimes(from, to, preference);
    const seconds = secondsOfPart(from, to);
    const hours =
      seconds !== undefined && text(`${textPrefix}.hours`, displayDuration(seconds, preference));
    return { times: isInWeek ? shortTimes(times) : times, hours };
  };
  const firstPart = partOf(0);
  return (
    <span
      className={isInWeek ? 'time-shift planned-week-shift' : 'time-shift'}
      style={{ '--shift': shiftColor(shift.ColorCode) } as CSSProperties}
      title={[shiftTimes, shift.LLDetailDisplayName, ...marks, shift.Note]
        .filter(Boolean)
        .join('\n')}
      data-untold={isDraft(shift) || undefined}
    >
      {day && <span className="sr-only">{day}, </span>}
      <strong>{firstPart.times}</strong>
      <small>{[firstPart.hours, shift.LLDetailDisplayName].filter(Boolean).join(' · ')}</small>
      {transfers.map(({ ScheduleDetailID, ScheduleDetailDraftID, LLDetailID }, index) => {
        const { times, hours } = partOf(index + 1);
        return (
          <span
            key={`${ScheduleDetailID}_${ScheduleDetailDraftID}`}
            className="planned-shift-transfer"
          >
            <strong>
              <QelIcon name="arrow-long-horizontal" />
              <span className="sr-only">{text(`${textPrefix}.transfer`)}: </span>
              {times}
            </strong>
            <small>{[hours, unitNames?.get(LLDetailID)].filter(Boolean).join(' · ')}</small>
          </span>
        );
      })}
      {isDraft(shift) && <span className="sr-only">{text(`${textPrefix}.draft`)}</span>}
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
  const statusText = text(
    isUndecided(StatusType) ? `${textPrefix}.timeOff.pending` : `${textPrefix}.timeOff.approved`,
    PayTypeName,
  );
  const hours = text(`${textPrefix}.hours`, displayDuration(DurationSeconds, preference));
  return (
    <span
      className="time-shift"
      data-time-off
      title={[text(`${textPrefix}.timeOff`, PayTypeName), times, statusText].join('\n')}
    >
      {day && <span className="sr-only">{day}, </span>}
      <strong>
        <QelIcon name="quon-i-building-officearrow-01" /> {isNarrow ? shortTimes(times) : times}
      </strong>
      <small>
        {hours} · {statusText}
      </small>
    </span>
  );
}
