import './time-off.css';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { round } from 'es-toolkit';
import { Hours } from './hours';
import { loadOlderTimeOffBalances, type OlderTimeOffBalance } from './older-balances';
import type { Key } from './texts/en';

/** Shows the balances of the older service. Requests aren't possible here. */
export function OlderTimeOffCard({ account }: { account: TimeAccount }) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => loadOlderTimeOffBalances(account)));
  const amountOf = ({ balance: { amount, unit } }: OlderTimeOffBalance) => {
    if (unit !== 'days') return <Hours seconds={unit === 'hours' ? amount * 3600 : amount} />;
    const days = round(amount, 2);
    return text(`app.time.off.in${days === 1 ? 'OneDay' : 'Days'}`, days);
  };
  return (
    <QelCard header="app.time.employee.pto.widget.title.timeOff" autoId="olderTimeOff">
      <QelLoad load={load} header="app.time.off.failed">
        {(balances) =>
          balances.length > 0 ? (
            <Facts align="end">
              {balances.map((one) => (
                <Fact key={one.displayName} label={one.displayName}>
                  {amountOf(one)}
                </Fact>
              ))}
            </Facts>
          ) : (
            <p>{text('app.time.off.noBalances')}</p>
          )
        }
      </QelLoad>
    </QelCard>
  );
}
