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

const looks: Record<DayState | 'sent', readonly [statusType: string, text: Key]> = {
  unapproved: ['WARNING', 'app.time.employee.timecard.unapproved'],
  error: ['ERROR', 'app.time.employee.timecard.error'],
  sent: ['WARNING', 'app.time.employee.timecard.sent'],
  approved: ['SUCCESS', 'app.time.employee.timecard.approved'],
};
/** `isSent` is true if the missing punches wait for a manager's approval. */
export const lookOf = (state: DayState, isSent: boolean) =>
  looks[state === 'error' && isSent ? 'sent' : state];

interface DayRowProps {
  day: DayOfRange;
  preference: TimePreference;
  isSent: boolean;
  onOpen(): void;
}

export function DayRow({ day: entered, preference, isSent, onOpen }: DayRowProps) {
  const { day, shifts, state, total } = entered;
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
  const [statusType, status] = lookOf(state, isSent);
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
      {state === 'unapproved' && isRunning(entered) ? (
        <span />
      ) : (
        <QelStatusIndicator statusType={statusType} text={status} />
      )}
      <QelIcon name="chevron-right" />
    </QelRow>
  );
}
