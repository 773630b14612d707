import { codeText, useText } from '@vandrel/framework/locale';
import type { RetirementAccount } from '../../shared/account-records';
import { amountText } from '../../shared/typed-cell';
import { percentText } from '../account';
import { FigureLine, FigureLines } from '../figure-line';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { FoldableCard } from './foldable-card';

const id = ids.VESTING;

/** Shows the vested part of the account for each source. */
export function VestingCard({ contributionsSummary }: RetirementAccount) {
  const text = useText<Key>();
  const { totalAmount = 0, contributionsByFundSource = [] } = contributionsSummary ?? {};
  if (totalAmount <= 0) return null;
  return (
    <FoldableCard id={id} title="retirement.vestingCard.title">
      <FigureLines>
        {contributionsByFundSource.map(
          ({
            fundSource = '',
            balanceAmount = 0,
            vestedBalance = 0,
            vestedBalancePercentage = 0,
          }) => (
            <FigureLine
              key={fundSource}
              label={codeText('retirement.source.', fundSource)}
              value={amountText(balanceAmount)}
              note={text(
                'retirement.vestingCard.vestedBalancePercentage',
                percentText(vestedBalancePercentage),
              )}
              more={amountText(vestedBalance)}
              id={`${id.PREFIX}.${fundSource}`}
              parts={{
                label: 'label',
                value: 'balanceAmount',
                note: 'vestedBalancePercentage',
                more: 'vestedBalance',
              }}
            />
          ),
        )}
      </FigureLines>
    </FoldableCard>
  );
}
