import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { DayOfRange, DayState } from '@vandrel/time/time-cards';
import { isRunning } from './permissions';
import { ShiftTimes } from './shift-times';
import type { Key } from './texts/en';

const statuses: Record<DayState | 'sent', { statusType: string; statusText: Key }> = {
  unapproved: { statusType: 'WARNING', statusText: 'app.time.employee.timecard.unapproved' },
  error: { statusType: 'ERROR', statusText: 'app.time.employee.timecard.error' },
  sent: { statusType: 'WARNING', statusText: 'app.time.employee.timecard.sent' },
  approved: { statusType: 'SUCCESS', statusText: 'app.time.employee.timecard.approved' },
};
/** `isSent` is true if the missing punches wait for a manager's approval. */
export const statusOf = (state: DayState, { isSent }: { isSent: boolean }) =>
  statuses[state === 'error' && isSent ? 'sent' : state];

interface DayRowProps {
  day: DayOfRange;
  preference: TimePreference;
  isSent: boolean;
  onOpen(): void;
}

export function DayRow({ day: dayOfRange, preference, isSent, onOpen }: DayRowProps) {
  const { day, shifts, state, total } = dayOfRange;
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
  const { statusType, statusText } = statusOf(state, { isSent });
  return (
    <QelRow isFaulty={statusType === 'ERROR'} autoId={`timeCard.day.${day}`} onOpen={onOpen}>
      {name}
      <span className="time-card-times">
        {shifts.map((shift) => (
          <ShiftTimes key={shift.TimeSlicePostID} shift={shift} preference={preference} />
        ))}
      </span>
      <span className="time-card-hours">
        {total > 0 && (
          <>
            {displayDuration(total, preference)} <small>{text('app.time.card.hours')}</small>
          </>
        )}
      </span>
      {/* Nobody can approve it before they have clocked out. */}
      {state === 'unapproved' && isRunning(dayOfRange) ? (
        <span />
      ) : (
        <QelStatusIndicator statusType={statusType} text={statusText} />
      )}
      <QelIcon name="chevron-right" />
    </QelRow>
  );
}
