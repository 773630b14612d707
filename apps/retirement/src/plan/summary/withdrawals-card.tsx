import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { type Withdrawals, withdrawalLimitTexts } from './rules';

const reasons: readonly (readonly [flag: keyof Withdrawals | undefined, text: Key])[] = [
  ['isDomesticAllowed', 'retirement.planSummary.moneyout.lnd.withdrawals.domestic'],
  ['isEmergencyAllowed', 'retirement.planSummary.moneyout.lnd.withdrawals.emergency'],
  ['isHardshipAllowed', 'retirement.planSummary.moneyout.lnd.withdrawals.hardship'],
  ['isBirthOrAdoptionAllowed', 'retirement.planSummary.moneyout.lnd.withdrawals.birthOrAdoption'],
  [undefined, 'retirement.planSummary.moneyout.lnd.withdrawals.disability'],
];

/** Shows when and how often participants can withdraw money while they are employed. */
export function WithdrawalsCard({ withdrawals = {} }: { withdrawals: Withdrawals | undefined }) {
  const text = useText<Key>();
  const limit = withdrawalLimitTexts(withdrawals);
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
            {reasons.map(
              ([flag, reason]) =>
                (!flag || withdrawals[flag]) && <li key={reason}>{text(reason)}</li>,
            )}
          </ul>
        </section>
        {limit && (
          <section>
            <h3>{text('retirement.planSummary.moneyout.limit')}</h3>
            <p>{text(limit[0], text(limit[1]))}</p>
          </section>
        )}
      </div>
    </QelCard>
  );
}
