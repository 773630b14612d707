import './punch-clock.css';
import { afterPaint } from '@vandrel/framework/after-paint';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelTrackingMark } from '@vandrel/framework/kit/tracking-mark';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useSupportedEmployee } from '@vandrel/framework/support-employee';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { PunchButtons } from './punch-buttons';
import { PunchClockController } from './punch-clock-controller';
import { PunchNote } from './punch-note';
import { PunchStatus } from './punch-status';
import { PunchingUnavailable } from './punching-unavailable';
import type { Key } from './texts/en';
import { WorkDetailsLine } from './work-details-line';

interface PunchClockProps {
  /**
   * Called when the clock can be used, or can't be loaded. The screen then loads its other parts.
   */
  onSettled?(): void;
  /** More information for the employee below the clock. */
  children?(account: TimeAccount): ReactNode;
}

/** The time clock on the dashboard and in the employee's own application. */
export function PunchClock(props: PunchClockProps) {
  const place = usePlace();
  useSupportedEmployee(place);
  const account = timeAccount(place.company, place.id);
  // The key resets the clock for another company or employee.
  return <Clock key={`${account.caid} ${account.userGuid}`} account={account} {...props} />;
}

const Clock = observer(function Clock({
  account,
  onSettled,
  children,
}: PunchClockProps & { account: TimeAccount }) {
  const text = useText<Key>();
  const clock = useController(() => new PunchClockController(account));
  const { failure, settings, loadRecord } = clock;
  const isSettled = clock.employee.state !== 'loading';
  const settle = useEffectEvent(() => onSettled?.());
  useEffect(() => {
    if (isSettled) void afterPaint().then(settle);
  }, [isSettled]);
  return (
    <QelCard header="app.time.punch.title" className="punch-clock" autoId="punchClock">
      <QelLoad load={clock.employee} header="app.time.punch.failed" text={failure}>
        {(employee) => {
          if (!employee)
            return <p className="punch-clock-elsewhere">{text('app.time.punch.unknown')}</p>;
          const { status, preference, user } = employee;
          return (
            <>
              <PunchStatus status={status} preference={preference} totals={clock.totals} />
              {failure && <QelAlert status="ERROR" text={failure} autoId="punchClock.error" />}
              {user.MobileWebPunchEnabled ? (
                <>
                  <PunchButtons clock={clock} status={status.StatusType} />
                  <WorkDetailsLine
                    clock={clock}
                    status={status.StatusType}
                    preference={preference}
                  />
                  <PunchNote clock={clock} />
                </>
              ) : (
                <PunchingUnavailable account={account} hasTimeCard={settings.tag !== 'dashboard'} />
              )}
              {children?.(account)}
              <QelTrackingMark mark={settings.load} record={loadRecord} />
            </>
          );
        }}
      </QelLoad>
    </QelCard>
  );
});
