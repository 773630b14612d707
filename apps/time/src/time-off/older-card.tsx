import './time-off.css';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { Hours } from './hours';
import { loadOlderAccounts, type OlderAccount } from './older-accounts';
import type { Key } from './texts/en';

const accountsOf = (account: TimeAccount) => {
  const accounts = new Load(() => loadOlderAccounts(account));
  const connect = () => {
    void accounts.run();
    return accounts.end;
  };
  return { accounts, connect };
};

/** Where time off is kept elsewhere there is only something to read. */
export function OlderTimeOffCard({ account }: { account: TimeAccount }) {
  const text = useText<Key>();
  const { accounts } = useController(() => accountsOf(account));
  const amountOf = ({ balance: { amount, unit } }: OlderAccount) =>
    unit === 'days' ? text('app.time.off.inDays', amount) : <Hours seconds={unit === 'hours' ? amount * 3600 : amount} />;
  return (
    <QelCard header={text('app.time.employee.pto.widget.title.timeOff')} autoId="olderTimeOff">
      <QelLoad load={accounts} header={text('app.time.off.failed')}>
        {(shown) =>
          shown.length > 0 ? (
            <dl className="time-off-figures">
              {shown.map((one) => (
                <div key={one.displayName}>
                  <dt>{one.displayName}</dt>
                  <dd>{amountOf(one)}</dd>
                </div>
              ))}
            </dl>
          ) : (
            <p>{text('app.time.off.noBalances')}</p>
          )
        }
      </QelLoad>
    </QelCard>
  );
}
