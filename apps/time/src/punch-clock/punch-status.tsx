import { useText } from '@vandrel/framework/locale';
import { displayDuration, displayTime } from '@vandrel/time/clock';
import type { EmployeeStatus, Seconds, TimePreference } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { standingOf } from './punches';
import type { ShiftTotals } from './shift-totals';
import type { Key } from './texts/en';

interface PunchStatusProps {
  status: EmployeeStatus;
  preference: TimePreference;
  totals: ShiftTotals;
}

/** Where somebody stands, since when, and what it comes to. */
export const PunchStatus = observer(function PunchStatus({ status, preference, totals }: PunchStatusProps) {
  const text = useText<Key>();
  const { StatusType, TransactionDateTime: last } = status;
  const { text: standing, color } = standingOf(StatusType);
  const hours = (seconds: Seconds | undefined) => (seconds === undefined ? '–' : displayDuration(seconds, preference));
  return (
    <div className={`punch-clock-status statusbox ${color}`} data-vndlautoid="punchClock.status">
      <p role="status">
        {standing && <strong>{text(standing)}</strong>}
        {last && totals.isRecent && <span>{text('app.time.punch.last', displayTime(last, preference))}</span>}
      </p>
      <dl>
        <Total label={text('app.time.punch.shift')} value={hours(totals.shift)} autoId="punchClock.shiftTotal" />
        <Total label={text('app.time.punch.today')} value={hours(totals.today)} autoId="punchClock.todayTotal" />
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
