import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { DayOfRange, DayState } from '@vandrel/time/time-cards';
import { ShiftTimes } from './shift-times';
import type { Key } from './texts/en';

export const looks: Record<DayState, readonly [statusType: string, text: Key]> = {
  unapproved: ['WARNING', 'app.time.employee.timecard.unapproved'],
  error: ['ERROR', 'app.time.employee.timecard.error'],
  approved: ['SUCCESS', 'app.time.employee.timecard.approved'],
};

interface DayRowProps {
  day: DayOfRange;
  preference: TimePreference;
  /** What was missing waits for a manager. */
  isSent: boolean;
  onOpen(): void;
}

export function DayRow({ day: { day, shifts, state, total }, preference, isSent, onOpen }: DayRowProps) {
  const text = useText<Key>();
  const dates = useDates();
  const name = <strong>{dates.day(day, 'shortWeekday')}</strong>;
  if (!state) {
    return (
      <QelRow>
        {name}
        <small>{text('app.time.card.empty')}</small>
      </QelRow>
    );
  }
  const isWaiting = isSent && state === 'error';
  const [statusType, status] = isWaiting ? (['WARNING', 'app.time.employee.timecard.sent'] as const) : looks[state];
  return (
    <QelRow isFaulty={state === 'error' && !isWaiting} autoId={`timeCard.day.${day}`} onOpen={onOpen}>
      {name}
      <span className="time-card-times">
        {shifts.map((shift) => (
          <ShiftTimes key={shift.TimeSlicePostID} shift={shift} preference={preference} />
        ))}
      </span>
      <span className="time-card-hours">
        {displayDuration(total, preference)} <small>{text('app.time.card.hours')}</small>
      </span>
      <QelStatusIndicator statusType={statusType} text={text(status)} />
      <QelIcon name="chevron-right" />
    </QelRow>
  );
}
