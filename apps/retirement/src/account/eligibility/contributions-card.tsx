import { codeText, useText } from '@vandrel/framework/locale';
import { formats } from '@vandrel/quon/formats';
import type { Contribution, RetirementAccount } from '../../shared/account-records';
import { amountText } from '../../shared/typed-cell';
import { percentText } from '../account';
import { FigureLine, FigureLines } from '../figure-line';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { FoldableCard } from './foldable-card';

const id = ids.CONTRIBUTIONS;

function amountOf({ amountType, amount = 0 }: Contribution): string {
  if (amountType === 'percentage') return percentText(amount);
  if (amountType === 'flatDollar') return amountText(amount);
  return '';
}

/**
 * Shows what the employee and the employer contribute on each payday, and the latest contribution.
 */
export function ContributionsCard({
  employeeContributions = [],
  employerContributions = [],
  mostRecentContribution,
}: RetirementAccount) {
  const text = useText<Key>();
  const contributions = [...employeeContributions, ...employerContributions].filter(({ amount }) =>
    Number(amount),
  );
  const { date, amount } = mostRecentContribution ?? {};
  return (
    <FoldableCard id={id} title="retirement.contributionsCard.title">
      {contributions.length === 0 && <p>{text('retirement.contributionsCard.none')}</p>}
      <FigureLines>
        {contributions.map((contribution, index) => (
          <FigureLine
            key={index}
            label={codeText('retirement.source.', contribution.source)}
            value={amountOf(contribution)}
            id={`${id.PREFIX}.${contribution.source}`}
            parts={{ label: 'name', value: 'value' }}
          />
        ))}
        {date && (
          <FigureLine
            label={text('retirement.contributionsCard.lastContribution.title')}
            note={text(
              'retirement.contributionsCard.mostRecentContribution.date',
              formats.date.display(date),
            )}
            value={amount !== undefined && amountText(amount)}
            id={`${id.PREFIX}.lastContribution`}
            parts={{ label: 'name', note: 'date', value: 'value' }}
          />
        )}
      </FigureLines>
    </FoldableCard>
  );
}
