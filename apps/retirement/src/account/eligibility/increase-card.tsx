import { useDates } from '@vandrel/framework/kit/dates';
import { codeText, useText } from '@vandrel/framework/locale';
import { QuonStatus } from '@vandrel/quon/react/status';
import type { RetirementAccount } from '../../shared/account-records';
import { amountText } from '../../shared/typed-cell';
import { percentText } from '../account';
import { FigureLine, FigureLines } from '../figure-line';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { FoldableCard } from './foldable-card';
import { plannedIncreases } from './increases';

const id = ids.AUTO_INCREASE;
const titles = {
  roth: 'retirement.AutoIncreaseCard.roth.title',
  preTax: 'retirement.AutoIncreaseCard.pretax.title',
} as const;

/** Shows when contributions increase automatically, and by how much. */
export function IncreaseCard({
  preference,
}: {
  preference: NonNullable<RetirementAccount['contributionAutoIncreasePreference']>;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const {
    isContributionIncreaseEnabled: isOn,
    increaseAmountType,
    nextAutoIncreaseDate,
    frequency,
  } = preference;
  const increases = plannedIncreases(preference);
  const increaseText = increaseAmountType === 'percentage' ? percentText : amountText;
  return (
    <FoldableCard
      id={id}
      title="retirement.AutoIncreaseCard.title"
      headerActions={
        <span data-testid={id.STATUS}>
          <QuonStatus data-variant={isOn ? 'affirmative' : 'neutral'}>
            {text(isOn ? 'retirement.AutoIncreaseCard.on' : 'retirement.AutoIncreaseCard.off')}
          </QuonStatus>
        </span>
      }
    >
      {increases.length === 0 && <p>{text('retirement.AutoIncreaseCard.none')}</p>}
      <FigureLines>
        {increases.map(({ source, increaseAmount = 0 }) => (
          <FigureLine
            key={source}
            label={text(titles[source])}
            note={text(
              'retirement.AutoIncreaseCard.next',
              codeText('retirement.frequency.', frequency),
              dates.day(nextAutoIncreaseDate),
            )}
            value={`+${increaseText(increaseAmount)}`}
            id={`${id.PREFIX}.${source}`}
            parts={{ label: 'name', note: 'next', value: 'value' }}
          />
        ))}
      </FigureLines>
    </FoldableCard>
  );
}
