import './time-off.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { isAwayOrPendingDay } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { decimalsIn, Hours } from './hours';
import {
  canBeRequested,
  isBalanceShown,
  isUpcoming,
  OwnTimeOff,
  type TimeOffData,
  typeNameOf,
} from './own-time-off';
import { RequestStatus, requestDaysText } from './request-row';
import type { Key } from './texts/en';

const drawers = 'vandrel.app.time.employee.drawers';

/** Shows the balances and the next days off, on the overview and on the dashboard. */
export const TimeOffCard = observer(function TimeOffCard({ account }: { account: TimeAccount }) {
  const timeOff = useController(() => new OwnTimeOff(account));
  const { value } = timeOff.load;
  const open = () => openDrawer(`${drawers}.PTODrawer`, { timeOff });
  const openRequestForm = () => openDrawer(`${drawers}.PTOSubmitRequestDrawer`, { timeOff });
  return (
    <QelCard
      header="app.time.employee.pto.widget.title.timeOff"
      actions={
        value && (
          <>
            <QelButton
              kind="tertiary"
              text="app.time.off.all"
              autoId="timeOff.open"
              onClick={open}
            />
            {value.policy.TimeOffPolicyDetails.some(canBeRequested) && (
              <QelButton
                text="app.time.employee.pto.drawer.summary.requestTimeOff.button.timeOff"
                autoId="timeOff.ask"
                onClick={openRequestForm}
              />
            )}
          </>
        )
      }
      autoId="timeOff"
    >
      <QelLoad load={timeOff.load} header="app.time.off.failed">
        {(timeOffData) => (
          <div className="time-off-card">
            <Summary timeOffData={timeOffData} />
          </div>
        )}
      </QelLoad>
    </QelCard>
  );
});

function Summary({ timeOffData: { policy, requests, today } }: { timeOffData: TimeOffData }) {
  const text = useText<Key>();
  const balances = policy.TimeOffPolicyDetails.filter(
    (one) => one.EmpDashDisplayEnabled && isBalanceShown(one),
  );
  const nextRequest = requests.findLast(
    (one) => !one.IsBuyoutRequest && isUpcoming(one, today) && one.days.some(isAwayOrPendingDay),
  );
  return (
    <>
      {balances.length > 0 ? (
        <Facts align="end">
          {balances.map((one) => (
            <Fact key={one.PayTypeID} label={typeNameOf(one)}>
              <Hours seconds={one.TimeOffBalance?.AvailableSecs} decimals={decimalsIn(policy)} />
            </Fact>
          ))}
        </Facts>
      ) : (
        <p>{text('app.time.off.noBalances')}</p>
      )}
      {nextRequest && (
        <p className="time-off-next">
          <span>{text('app.time.off.next', requestDaysText(nextRequest))}</span>
          <RequestStatus status={nextRequest.StatusType} />
        </p>
      )}
    </>
  );
}
