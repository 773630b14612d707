import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { sendNotice } from '@vandrel/time/notices';
import { observer } from 'mobx-react-lite';
import { openTimeCard } from './open-time-card';
import type { Key } from './texts/en';

interface PunchingUnavailableProps {
  account: TimeAccount;
  /** True if the time card is already beside the clock. */
  hasTimeCard: boolean;
}

/**
 * For employees who can't punch here. Some type their hours instead, and the others use a clock at
 * work.
 */
export const PunchingUnavailable = observer(function PunchingUnavailable({
  account,
  hasTimeCard,
}: PunchingUnavailableProps) {
  const text = useText<Key>();
  const readTimesheetSettings = () =>
    account
      .call('EMPLOYEE.TIMESHEET.GET_TIMESHEET_PREFERENCES', {})
      .catch(logAndSwallow('It is not known whether hours can be typed.'));
  const { state, value } = useController(() => loadOnce(readTimesheetSettings)).load;
  if (state === 'loading') return null;
  const canTypeHours = value?.WorkTimeSheetSubmitEnabled === true;
  return (
    <>
      <p className="punch-clock-elsewhere">
        {text(canTypeHours ? 'app.time.punch.typed' : 'app.time.punch.elsewhere')}
      </p>
      {canTypeHours && (
        <div className="punch-clock-buttons">
          <QelButton
            kind="primary"
            text={hasTimeCard ? 'app.time.punch.fill' : 'app.time.punch.openTimeCard'}
            autoId="punchClock.timeCard"
            onClick={() =>
              hasTimeCard ? sendNotice('TIMESHEET_WANTED', undefined) : openTimeCard()
            }
          />
        </div>
      )}
    </>
  );
});
