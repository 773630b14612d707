import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { RangeTotals } from '@vandrel/time/time-cards';
import { AmountText } from './amount-text';
import type { Key } from './texts/en';

/** Shows only totals above 0, because most weeks have no overtime or time off. */
export function Totals({
  totals,
  preference,
}: {
  totals: RangeTotals;
  preference: TimePreference;
}) {
  const text = useText<Key>();
  const { work, nonwork, unpaid, total, OvertimeDetails, adjustments } = totals;
  const hours = [
    { label: text('app.time.card.work'), seconds: work },
    ...OvertimeDetails.map(({ OTName, OTSecs }) => ({ label: OTName, seconds: OTSecs })),
    { label: text('app.time.card.nonwork'), seconds: nonwork },
    { label: text('app.time.card.unpaid'), seconds: unpaid },
  ].filter(({ seconds }, index) => index === 0 || seconds > 0);
  return (
    <dl className="time-card-totals">
      {[...hours, { label: text('app.time.card.total'), seconds: total }].map(
        ({ label, seconds }) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>
              {displayDuration(seconds, preference)} <small>{text('app.time.card.hours')}</small>
            </dd>
          </div>
        ),
      )}
      {adjustments?.asNumber() !== 0 && (
        <div>
          <dt>{preference.EmpHomePayAdjustmentsLabel || text('app.time.adjustments')}</dt>
          <dd>
            <AmountText amount={adjustments} />
          </dd>
        </div>
      )}
    </dl>
  );
}
