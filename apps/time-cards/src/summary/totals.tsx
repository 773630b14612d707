import { BigDecimal } from '@vandrel/framework/big-decimal';
import { isMissing } from '@vandrel/framework/errors';
import { KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { displayDuration } from '@vandrel/time/clock';
import type { GrandTotals } from '@vandrel/time/operations';
import type { Seconds, TimePreference } from '@vandrel/time/records';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { observer } from 'mobx-react-lite';
import type { SummaryController, SummaryHost } from './summary-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.cards.totals';
const testIdPrefix = 'vandrel.app.time.timecardsummary.totals';

interface Figure {
  id: string;
  label: Key;
  /** Replaces the hours. `null` if the user can't see the amount. */
  amount?: number | null;
  /** Undefined if the service doesn't send it. */
  seconds?: Seconds | null;
  /** Hidden if the value is 0. */
  isOptional?: boolean;
  /** The parts of the total. Parts without a name get the name of the total. */
  details?: readonly { name: string | null | undefined; seconds: Seconds | undefined }[] | null;
}

const figuresOf = (totals: GrandTotals, { isClassic, rights }: SummaryHost): Figure[] => [
  ...(isClassic && !rights.timeCards ? [] : hoursOf(totals, isClassic)),
  ...(isClassic && rights.adjustments && totals.PayAdjustmentTotals !== undefined
    ? [
        {
          id: 'adjustments',
          label: `${textPrefix}.adjustments`,
          amount: totals.PayAdjustmentTotals,
        } as const,
      ]
    : []),
];

const hoursOf = (totals: GrandTotals, isClassic: boolean): Figure[] => [
  { id: 'paid', label: `${textPrefix}.paid`, seconds: totals.TotalPaidHours },
  { id: 'work', label: `${textPrefix}.work`, seconds: totals.WorkTotals },
  {
    id: 'overtime',
    label: `${textPrefix}.overtime`,
    seconds: totals.OvertimeTotals,
    details: totals.OverTimeDetails?.map(({ OTName: name, OTSecs: seconds }) => ({
      name,
      seconds,
    })),
  },
  {
    id: 'nonwork',
    label: `${textPrefix}.nonwork`,
    seconds: totals.NonWorkTotals,
    details: totals.NonWorkDetails?.map(({ NonWorkName: name, NonWorkSecs: seconds }) => ({
      name,
      seconds,
    })),
  },
  ...(isClassic
    ? [
        {
          id: 'unpaid',
          label: `${textPrefix}.unpaid`,
          seconds: totals.UnpaidTotals,
          isOptional: true,
        } as const,
      ]
    : []),
  {
    id: 'forecasted',
    label: `${textPrefix}.forecasted`,
    seconds: totals.ForecastedTotals,
    isOptional: true,
  },
  {
    id: 'shiftdiff',
    label: `${textPrefix}.shiftdiff`,
    seconds: totals.ShiftDifferentialTotals,
    isOptional: true,
    details: totals.ShiftDifferentialDetails?.map(
      ({ ShiftDiffCode: name, ShiftDiffSeconds: seconds }) => ({ name, seconds }),
    ),
  },
];

/** The total hours of all employees in the list, on every page. */
export const SummaryTotals = observer(function SummaryTotals({
  controller,
}: {
  controller: SummaryController;
}) {
  const text = useText<Key>();
  const { totals, host } = controller;
  if (!totals.value && isMissing(totals.error)) return null;
  const isShown = ({ isOptional, seconds }: Figure) => !isOptional || Boolean(seconds);
  return (
    <section className="time-cards-totals" aria-label={text(textPrefix)}>
      <QelLoad load={totals} header={`${textPrefix}.failed`}>
        {(value) => (
          <KeyFigures>
            {figuresOf(value, host)
              .filter(isShown)
              .map((figure) => (
                <div key={figure.id}>
                  <dt data-testid={`${testIdPrefix}.${figure.id}.hours.label`}>
                    {text(figure.label)}
                  </dt>
                  <dd>
                    <Hours figure={figure} preference={host.preference} />
                  </dd>
                </div>
              ))}
          </KeyFigures>
        )}
      </QelLoad>
    </section>
  );
});

function Hours({
  figure: { id, label, seconds, amount, details },
  preference,
}: {
  figure: Figure;
  preference: TimePreference;
}) {
  const text = useText<Key>();
  const testId = `${testIdPrefix}.${id}.hours.value`;
  if (amount !== undefined)
    return (
      <span data-testid={testId}>
        {amount === null ? <HiddenValue /> : qelBigDecimalToCurrency(new BigDecimal(amount))}
      </span>
    );
  const hours = typeof seconds === 'number' ? displayDuration(seconds, preference) : '—';
  if (!details || details.length === 0) return <span data-testid={testId}>{hours}</span>;
  return (
    <ZrtTooltip>
      <span slot="trigger" className="time-cards-detailed" data-testid={testId}>
        {hours}
      </span>
      <span className="time-cards-exception-lines">
        {details.map((one, index) => (
          <span
            key={index}
          >{`${one.name || text(label)}: ${displayDuration(one.seconds, preference)}`}</span>
        ))}
      </span>
    </ZrtTooltip>
  );
}
