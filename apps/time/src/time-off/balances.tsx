import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, orNaN } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import {
  type BuyoutBalance,
  isAwayOrPendingDay,
  type ShownRequest,
  type TimeOffPolicyDetail,
} from '@vandrel/time/time-off';
import { sumBy } from 'es-toolkit';
import { decimalsIn, Hours } from './hours';
import {
  canBePaidOut,
  isBalanceShown,
  loadBuyout,
  type TimeOffData,
  typeNameOf,
} from './own-time-off';
import type { Key } from './texts/en';

/**
 * Returns true if the balance is close to its limit. Only for types that the employee can request
 * and whose balance is shown.
 */
const isCapNear = ({
  BalanceCapApproaching,
  TORAllowed,
  EmpDashDisplayEnabled,
}: TimeOffPolicyDetail): boolean => BalanceCapApproaching && TORAllowed && EmpDashDisplayEnabled;

interface BalancesProps {
  account: TimeAccount;
  timeOffData: TimeOffData;
}

/** Shows the balance of each type of time off, and the planned time off. */
export function Balances({ account, timeOffData }: BalancesProps) {
  const text = useText();
  const { policy, requests, today } = timeOffData;
  const decimals = decimalsIn(policy);
  // Returns true if the balance already includes this day. Today's time off is included once it is
  // approved.
  const isInBalance = ({ start, status }: ShownRequest['days'][number]) =>
    dayIn(start) < today || (dayIn(start) === today && status !== 'Requested');
  const plannedOf = ({ PayTypeID }: TimeOffPolicyDetail): Seconds => {
    const requestsOfType = requests.filter(
      (one) => one.PayTypeID === PayTypeID && !one.IsBuyoutRequest,
    );
    const days = requestsOfType.flatMap(({ days, DurationPerDaySecs }) =>
      days.map((day) => ({ ...day, seconds: orNaN(DurationPerDaySecs) })),
    );
    const plannedDays = days.filter((day) => isAwayOrPendingDay(day) && !isInBalance(day));
    return sumBy(plannedDays, ({ seconds }) => seconds);
  };
  return (
    <QelCardList className="time-off-balances">
      {policy.TimeOffPolicyDetails.filter(isBalanceShown).map((detail) => {
        const planned = plannedOf(detail);
        const plannedRows = planned !== 0 && { 'app.time.off.planned': planned };
        const buyoutRows =
          canBePaidOut(detail) &&
          !timeOffData.loadsBuyoutsSeparately &&
          buyoutOf(detail.BuyoutDetail);
        return (
          <li key={detail.PayTypeID}>
            <strong>{text(typeNameOf(detail))}</strong>
            <strong data-negative={orNaN(detail.TimeOffBalance?.AvailableSecs) < 0 || undefined}>
              <Hours seconds={detail.TimeOffBalance?.AvailableSecs} decimals={decimals} />
            </strong>
            <Figures rows={{ ...plannedRows, ...buyoutRows }} decimals={decimals} />
            {canBePaidOut(detail) && timeOffData.loadsBuyoutsSeparately && (
              <SeparateBuyout account={account} detail={detail} timeOffData={timeOffData} />
            )}
            {isCapNear(detail) && <QelAlert status="WARNING" text="app.time.off.cap" />}
          </li>
        );
      })}
    </QelCardList>
  );
}

interface FiguresProps {
  rows: Partial<Record<Key, Seconds>>;
  decimals: number;
}
function Figures({ rows, decimals }: FiguresProps) {
  if (Object.keys(rows).length === 0) return null;
  return (
    <Facts align="end">
      {Object.entries(rows).map(([key, seconds]) => (
        <Fact key={key} label={key}>
          <Hours seconds={seconds} decimals={decimals} />
        </Fact>
      ))}
    </Facts>
  );
}

const buyoutOf = (balance: BuyoutBalance | undefined): FiguresProps['rows'] =>
  balance
    ? {
        'app.time.off.buyout': balance.AvailableBuyoutBalance,
        'app.time.off.buyoutLater': balance.ProjectedBuyoutBalance,
      }
    : {};

interface BuyoutProps extends BalancesProps {
  detail: TimeOffPolicyDetail;
}
function SeparateBuyout({ account, detail, timeOffData }: BuyoutProps) {
  const { load } = useController(() => loadOnce(() => loadBuyout(account, detail, timeOffData)));
  return (
    <QelLoad load={load}>
      {(value) => <Figures rows={buyoutOf(value)} decimals={decimalsIn(timeOffData.policy)} />}
    </QelLoad>
  );
}
