import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { compact } from 'es-toolkit';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { type Withdrawals, withdrawalLimitTexts } from './rules';

/** Returns the reasons for which the plan allows withdrawals. A disability is always one. */
function reasonsIn(withdrawals: Withdrawals): Key[] {
  const { isDomesticAllowed, isEmergencyAllowed, isHardshipAllowed, isBirthOrAdoptionAllowed } =
    withdrawals;
  return compact([
    isDomesticAllowed && 'retirement.planSummary.moneyout.lnd.withdrawals.domestic',
    isEmergencyAllowed && 'retirement.planSummary.moneyout.lnd.withdrawals.emergency',
    isHardshipAllowed && 'retirement.planSummary.moneyout.lnd.withdrawals.hardship',
    isBirthOrAdoptionAllowed && 'retirement.planSummary.moneyout.lnd.withdrawals.birthOrAdoption',
    'retirement.planSummary.moneyout.lnd.withdrawals.disability',
  ]);
}

/** Shows when and how often participants can withdraw money while they are employed. */
export function WithdrawalsCard({ withdrawals = {} }: { withdrawals: Withdrawals | undefined }) {
  const text = useText<Key>();
  const limitTexts = withdrawalLimitTexts(withdrawals);
  return (
    <QelCard
      autoId={ids.PLAN_SUMMARY.MONEY_OUT}
      header="retirement.planSummary.moneyout"
      collapsible
    >
      <div className="retirement-summary">
        <section>
          <h3>{text('retirement.planSummary.moneyout.reasons')}</h3>
          <ul>
            {reasonsIn(withdrawals).map((reason) => (
              <li key={reason}>{text(reason)}</li>
            ))}
          </ul>
        </section>
        {limitTexts && (
          <section>
            <h3>{text('retirement.planSummary.moneyout.limit')}</h3>
            <p>{text(limitTexts.limit, text(limitTexts.times))}</p>
          </section>
        )}
      </div>
    </QelCard>
  );
}
