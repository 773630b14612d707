import '../time-off.css';
import { addYears, type Day, daysBetween } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { orNaN, realDay } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import type { TimeOffBalance } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import type { TimeOffPersonDrawerContext } from '../environment';
import { Hours, hoursText } from '../hours';
import type { Key } from '../texts/en';
import { managementAnalytics } from './drawer-analytics';

const textPrefix = 'vandrel.app.time.admin.timeOff';

export interface BalanceDrawerContext extends TimeOffPersonDrawerContext {
  balance: TimeOffBalance;
}

class BalanceController {
  readonly drawer = new DrawerBase<BalanceDrawerContext>();
  readonly detail = new Load(() => {
    const { person } = this.drawer.context!;
    return person.account.record(
      'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCE_DETAILS',
      this.params,
    );
  });
  readonly projectedBalance = new Load(() => this.project());
  projectionDay: Day = '';

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    const init = () => {
      this.projectionDay = this.drawer.context!.person.today;
      return this.detail.clearAndLoad();
    };
    void this.drawer.register(this, { id, init });
    return [this.detail.end, this.projectedBalance.end];
  }

  projectTo(day: Day) {
    this.projectionDay = day;
    if (day) void this.projectedBalance.clearAndLoad();
  }

  private get params() {
    const { person, balance } = this.drawer.context!;
    return { TLRUserID: person.userId, PayTypeID: balance.PayTypeID };
  }
  private async project() {
    const { person, balance } = this.drawer.context!;
    const { projectionDay } = this;
    const { ProjectedBalance } = await person.account.call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES',
      { ...this.params, AsOfDate: projectionDay },
    );
    // In analytics, a projection for today counts as one day.
    const days = Math.max(1, daysBetween(person.today, projectionDay));
    managementAnalytics.projected(person.weid, balance.PayTypeName ?? '', days);
    return orNaN(ProjectedBalance);
  }
}

/** The drawer that shows how a balance was calculated, and what it will be on a later day. */
export const ManageBalancesDetailDrawer = observer(function ManageBalancesDetailDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const { drawer, detail, projectedBalance, projectionDay, projectTo } = useController(
    () => new BalanceController(),
  );
  const { person, balance } = drawer.context ?? {};
  const hours = (seconds: Seconds | undefined) => (
    <Hours seconds={seconds} preference={person!.preference} />
  );
  return (
    <DrawerFrame title={balance?.PayTypeName} subtitle={person?.name}>
      <QelLoad load={detail}>
        {(details) => {
          const { preference } = person!;
          const nextTier = realDay(details.NextTierChangeDate);
          return (
            <div className="days-off-drawer">
              <Facts align="end">
                <Fact label={`${textPrefix}.total.accrued`}>
                  {hoursText(details.TotalAccrued, preference)}
                </Fact>
                <Fact label={`${textPrefix}.total.granted`}>
                  {hoursText(details.TotalGranted, preference)}
                </Fact>
                <Fact label={`${textPrefix}.total.adjusted`}>
                  {hoursText(details.TotalAdjusted, preference)}
                </Fact>
                <Fact label={`${textPrefix}.total.used`}>
                  {hoursText(-orNaN(details.TotalUsed), preference)}
                </Fact>
                <Fact label={`${textPrefix}.balanceNow`} isTotal>
                  {hours(details.CurrentBalance)}
                </Fact>
                {details.DisplayUsableBalance && (
                  <Fact label={`${textPrefix}.usable`}>{hours(details.UsableSecs)}</Fact>
                )}
              </Facts>
              {nextTier && (
                <p className="days-off-mark">
                  {text(`${textPrefix}.nextTier`, dates.day(nextTier))}
                </p>
              )}
              <QelCard header={`${textPrefix}.projection`} className="days-off-projection">
                <DayField
                  label={`${textPrefix}.projection.until`}
                  value={projectionDay}
                  min={person!.today}
                  max={addYears(person!.today, 2)}
                  autoId="timeOff.projection.until"
                  onChange={projectTo}
                />
                {projectionDay === person!.today && (
                  <strong>{hours(details.CurrentBalance)}</strong>
                )}
                {projectionDay && projectionDay !== person!.today && (
                  <QelLoad load={projectedBalance}>
                    {(seconds) => <strong>{hours(seconds)}</strong>}
                  </QelLoad>
                )}
              </QelCard>
            </div>
          );
        }}
      </QelLoad>
    </DrawerFrame>
  );
});
