import './allocations.css';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { showArticle } from '@vandrel/quon/help-pane';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { percentText } from '../account/account';
import { helpArticles, rels } from '../shared/codes';
import { type Allocation, type BankInfo, contributionTypes } from '../shared/contribution-records';
import { ask, can } from '../shared/remote';
import { amountText } from '../shared/typed-cell';
import { ids } from './ids';
import { allocationTotals } from './rows';
import { SharesTable } from './shares-table';
import type { Key } from './texts/en';

const id = ids.PLAN_INFO.ER_CONTRIBUTIONS.CALCULATED_PROFIT_SHARE_TABLE;

function articleFor({ type, isSsiAllocation }: Allocation): string | undefined {
  if (type === contributionTypes.profit_share)
    return isSsiAllocation ? helpArticles.integratedProfitSharing : helpArticles.profitSharing;
  if (type === contributionTypes.non_elective) return helpArticles.safeHarbor;
  return undefined;
}

/** Shows the totals of an allocation, and the amount for each employee. */
export function CalculatedProfitShareTable({ allocation }: { allocation: Allocation }) {
  const text = useText<Key>();
  const article = articleFor(allocation);
  const { total, forfeited, funded } = allocationTotals(allocation);
  return (
    <>
      <div className="retirement-allocation-facts">
        <QelCard header="retirement.allocation.sums" autoId={id.TOTALS}>
          <Facts align="end">
            <Fact label="retirement.allocation.total">{amountText(total)}</Fact>
            <Fact label="retirement.allocation.forfeited">
              {forfeited > 0 && amountText(-forfeited)}
            </Fact>
            <Fact label="retirement.allocation.funded" isTotal>
              {amountText(funded)}
            </Fact>
            <Fact label="retirement.allocation.account">
              <Account allocation={allocation} />
            </Fact>
          </Facts>
        </QelCard>
        {allocation.isSsiAllocation && <Integration allocation={allocation} />}
      </div>
      <SharesTable key={`${allocation.type} ${allocation.beginDate}`} allocation={allocation}>
        {article && (
          <ZrtButton role="link" data-testid={id.HELP} onClick={() => showArticle(article)}>
            {text('retirement.allocation.help')}
          </ZrtButton>
        )}
      </SharesTable>
    </>
  );
}

const percentOf = (percent: number | undefined) => percent !== undefined && percentText(percent);
const amountOf = (amount: number | undefined) => amount !== undefined && amountText(amount);

/**
 * Shows how the allocation is integrated with Social Security. Pay above the wage base gets more,
 * as Social Security doesn't cover it.
 */
function Integration({ allocation }: { allocation: Allocation }) {
  return (
    <QelCard header="retirement.allocation.integrated">
      <Facts align="end">
        <Fact label="retirement.allocation.taxableWageBase">
          {amountOf(allocation.taxableWageBase)}
        </Fact>
        <Fact label="retirement.allocation.percentSocialSecurity">
          {percentOf(allocation.percentSocialSecurity)}
        </Fact>
        <Fact label="retirement.allocation.selectedWageBase">
          {amountOf(allocation.selectedWageBase)}
        </Fact>
        <Fact label="retirement.allocation.wagesAndExcess">
          {amountOf(allocation.wagesAndExcess)}
        </Fact>
        <Fact label="retirement.allocation.maxPermittedDisparity">
          {percentOf(allocation.maxPermittedDisparity)}
        </Fact>
        <Fact label="retirement.allocation.maxIntegrationAmount">
          {amountOf(allocation.maxIntegrationAmount)}
        </Fact>
        <Fact label="retirement.allocation.safeHarborNecPercent">
          {percentOf(allocation.safeHarborNecPercent)}
        </Fact>
        <Fact label="retirement.allocation.integratedProfitShare">
          {amountOf(allocation.integratedProfitShare)}
        </Fact>
        <Fact label="retirement.allocation.proRataProfitShare">
          {amountOf(allocation.proRataProfitShare)}
        </Fact>
      </Facts>
    </QelCard>
  );
}

/** Shows the bank account that will be debited, if it is known. */
const Account = observer(function Account({ allocation }: { allocation: Allocation }) {
  const readBankInfo = async () => {
    if (!can(allocation, rels.bankInfo)) return undefined;
    return ask.maybe<BankInfo>(allocation, rels.bankInfo);
  };
  const { load } = useController(() => loadOnce(readBankInfo));
  const { bankName, maskedBankAccount = allocation.maskedBankAccount } = load.value ?? {};
  return [bankName, maskedBankAccount].filter(Boolean).join(' ') || '--';
});
