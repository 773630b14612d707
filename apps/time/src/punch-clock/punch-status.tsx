import { addDays } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { dayIn, displayDuration, displayTime } from '@vandrel/time/clock';
import type { EmployeeStatus, Seconds, TimePreference, WallClock } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { clockStatusOf } from './punches';
import type { ShiftTotals } from './shift-totals';
import type { Key } from './texts/en';

interface PunchStatusProps {
  status: EmployeeStatus;
  preference: TimePreference;
  totals: ShiftTotals;
}

/** Shows the employee's status, its start time, and the hours so far. */
export const PunchStatus = observer(function PunchStatus({
  status,
  preference,
  totals,
}: PunchStatusProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { StatusType, TransactionDateTime: lastPunchTime } = status;
  const { text: statusText, color } = clockStatusOf(StatusType);
  const hours = (seconds: Seconds | undefined) =>
    seconds === undefined ? '–' : displayDuration(seconds, preference);
  const punchTimeText = (at: WallClock) => {
    const day = dayIn(at);
    if (day === totals.day) return displayTime(at, preference);
    if (day === addDays(totals.day, -1))
      return text('app.time.punch.yesterday', displayTime(at, preference));
    return dates.day(day, 'shortWeekday');
  };
  return (
    <div className={`punch-clock-status statusbox ${color}`} data-vndlautoid="punchClock.status">
      <p role="status">
        {statusText && <strong>{text(statusText)}</strong>}
        {lastPunchTime && <span>{text('app.time.punch.last', punchTimeText(lastPunchTime))}</span>}
      </p>
      <dl>
        <Total
          label={text('app.time.punch.shift')}
          value={hours(totals.shift)}
          autoId="punchClock.shiftTotal"
        />
        <Total
          label={text('app.time.punch.today')}
          value={hours(totals.today)}
          autoId="punchClock.todayTotal"
        />
      </dl>
    </div>
  );
});

function Total({ label, value, autoId }: { label: string; value: string; autoId: string }) {
  const text = useText<Key>();
  return (
    <div>
      <dt>{label}</dt>
      <dd data-vndlautoid={autoId}>
        {value}
        {value !== '–' && <small> {text('app.time.punch.hours')}</small>}
      </dd>
    </div>
  );
}
