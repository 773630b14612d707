import { useText } from '@vandrel/framework/locale';
import {
  type MinuteRange,
  placeItems,
  type TimeSpan,
  type TimeWindow,
} from '@vandrel/schedule-grid/geometry';
import { displayTimes, withoutZone } from '@vandrel/time/clock';
import { payTypes } from '@vandrel/time/codes';
import { rowsWithTimes, type TimePreference } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { isUndecided } from '@vandrel/time/time-off-status';
import type { CSSProperties } from 'react';
import type { ScheduleEntry } from './entries';
import { shiftColor } from './shift-color';
import type { Key } from './texts/en';

interface ShiftBlockProps {
  entry: ScheduleEntry;
  preference: TimePreference;
  isInConflict: boolean;
  /** The name of the day, for screen readers. The column shows it only visually. */
  day?: string;
  /** The visible part of the shift and the visible hours. If set, meals and breaks are drawn. */
  visible?: { window: TimeWindow; visibleRange: MinuteRange };
}

const textPrefix = 'vandrel.app.time.admin.schedule';

export function ShiftBlock({ entry, preference, isInConflict, day, visible }: ShiftBlockProps) {
  const text = useText<Key>();
  const { shift, timeOff, userId, start, end } = entry;
  const times = displayTimes(start, end, preference);
  if (!shift) {
    const name = timeOff?.PayTypeName ?? '';
    const title = isUndecided(timeOff?.StatusType) ? text(`${textPrefix}.requested`, name) : name;
    return (
      <span className="time-shift" data-user-id={userId} data-time-off title={`${title}, ${times}`}>
        {day && <span className="sr-only">{day}, </span>}
        <strong>{title}</strong>
        <small>{visible ? times : shortTimes(times)}</small>
      </span>
    );
  }
  const { LLDetailDisplayName: unitName, Note, UserHasBeenNotified, ColorCode } = shift;
  const marks = [
    isInConflict && text(`${textPrefix}.conflict`),
    !UserHasBeenNotified && text(`${textPrefix}.untold`),
  ].filter((mark) => mark !== false);
  return (
    <span
      className="time-shift"
      data-user-id={userId}
      data-schedule-id={shift.ScheduleID}
      style={{ '--shift': shiftColor(ColorCode) } as CSSProperties}
      title={[times, unitName, ...marks, Note].filter(Boolean).join('\n')}
      data-conflict={isInConflict || undefined}
      data-untold={!UserHasBeenNotified || undefined}
    >
      {day && <span className="sr-only">{day}, </span>}
      {visible && <Parts parts={pausesOf(shift)} {...visible} />}
      <strong>{visible ? times : shortTimes(times)}</strong>
      <small>{unitName}</small>
      {marks.length > 0 && <span className="sr-only">{marks.join(', ')}</span>}
    </span>
  );
}

/**
 * Shortens times for narrow columns: "4 AM – 12:30 PM", or "4 am – 12:30 pm" in Spanish. 24-hour
 * times are already short.
 */
export const shortTimes = (times: string): string =>
  /[ap]\.?\s?m/i.test(times)
    ? times.replaceAll(':00', '').replace(/([ap])\.\s?m\./g, '$1m')
    : times;

const pausesOf = ({ WorkerScheduleDetailList }: ScheduleShift): TimeSpan[] =>
  rowsWithTimes(WorkerScheduleDetailList)
    .filter(({ PayTypeID }) => PayTypeID === payTypes.MEAL || PayTypeID === payTypes.BREAK)
    .map(({ StartDateTime, EndDateTime }) => ({
      start: withoutZone(StartDateTime),
      end: withoutZone(EndDateTime),
    }));

interface PartsProps {
  parts: readonly TimeSpan[];
  window: TimeWindow;
  visibleRange: MinuteRange;
  /** The default is for meals and breaks. */
  look?: 'transfer';
}

export function Parts({ parts, window, visibleRange, look }: PartsProps) {
  const length = visibleRange.to - visibleRange.from;
  return placeItems(parts, (span) => span, window).map(({ item, from, to }) => {
    const left = Math.max(from, visibleRange.from);
    const right = Math.min(to, visibleRange.to);
    if (left >= right) return null;
    const style = {
      insetInlineStart: `${((left - visibleRange.from) / length) * 100}%`,
      width: `${((right - left) / length) * 100}%`,
    };
    return <i key={item.start} className={`time-shift-${look ?? 'pause'}`} style={style} />;
  });
}
