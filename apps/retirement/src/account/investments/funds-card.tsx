import { useMedia } from '@vandrel/framework/device';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { codeText, useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { phoneQuery } from '@vandrel/zarnet/widths';
import type { AccountFund, RetirementAccount } from '../../shared/account-records';
import { hidesPay } from '../../shared/pay-figures';
import type { Participant } from '../../shared/records';
import { amountText } from '../../shared/typed-cell';
import { percentText } from '../account';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { investmentDrawerId } from './drawer';
import { investedIn, sharesText } from './holdings';

const id = ids.EMPLOYEE_INVESTMENTS;
const openFund = (fund: AccountFund) => void openDrawer(investmentDrawerId, { fund });
const nameOf = ({ description, publicTickerSymbol, fundId }: AccountFund) =>
  description ?? publicTickerSymbol ?? fundId;

interface FundsCardProps {
  account: RetirementAccount;
  /** The owner of the account. */
  employee: Participant;
}

/**
 * Shows the funds that the employee invests in, now or with the next contribution. A click on a
 * fund opens its details.
 */
export function FundsCard({ account, employee }: FundsCardProps) {
  const text = useText<Key>();
  const dates = useDates();
  const isPhone = useMedia(phoneQuery);
  const isPayHidden = hidesPay(employee);
  // If the balances are hidden, nobody can say which funds are empty. So all are shown.
  const { funds, isOnlyFuture } = isPayHidden
    ? { funds: account.funds ?? [], isOnlyFuture: false }
    : investedIn(account);
  const name = employee.firstName || text('retirement.employeeInvestments.nobody');
  if (funds.length === 0)
    return (
      <QelEmptyStateMessage
        className="zrt-container"
        icon="quon-i-money-piggybank-01"
        title={text('retirement.employeeInvestmentsTable.none', name)}
        description="retirement.employeeInvestmentsTable.noneText"
      />
    );
  const balanceDay =
    account.accountAsOfDate &&
    text('retirement.employeeInvestmentsTable.asOf', dates.day(account.accountAsOfDate));
  const List = isPhone ? FundRows : FundTable;
  return (
    <QelCard
      header={
        <span data-testid={id.TABLE.TITLE}>
          {text('retirement.employeeInvestmentsTable.title')}
        </span>
      }
      description={
        <span data-testid={id.TABLE.AS_OF_DATE}>
          {isOnlyFuture ? text('retirement.employeeInvestmentsTable.onlyFuture', name) : balanceDay}
        </span>
      }
      collapsible={isPhone}
    >
      <List funds={funds} hasAmounts={!isOnlyFuture && !isPayHidden} />
    </QelCard>
  );
}

interface FundsProps {
  funds: readonly AccountFund[];
  hasAmounts: boolean;
}

function FundTable({ funds, hasAmounts }: FundsProps) {
  const text = useText<Key>();
  return (
    <table className="zrt-table retirement-funds">
      <thead>
        <tr>
          <th scope="col">{text('retirement.employeeInvestmentsTable.fund')}</th>
          <th scope="col">{text('retirement.employeeInvestmentsTable.assetClass')}</th>
          {hasAmounts && (
            <>
              <th scope="col">{text('retirement.employeeInvestmentsTable.shares')}</th>
              <th scope="col">{text('retirement.employeeInvestmentsTable.balance')}</th>
            </>
          )}
          <th scope="col">{text('retirement.employeeInvestmentsTable.future')}</th>
        </tr>
      </thead>
      <tbody>
        {funds.map((fund) => (
          <tr key={fund.fundId}>
            <th scope="row">
              <button
                type="button"
                className="zrt-link"
                data-testid={testId(id.FUND, fund.fundId)}
                onClick={() => openFund(fund)}
              >
                {nameOf(fund)}
              </button>
              {fund.description && fund.publicTickerSymbol && (
                <small>{fund.publicTickerSymbol}</small>
              )}
            </th>
            <td>{codeText('retirement.assetClass.', fund.assetClass)}</td>
            {hasAmounts && (
              <>
                <td>{sharesText(fund.ownedShares)}</td>
                <td>{amountText(fund.currentBalance)}</td>
              </>
            )}
            <td>{percentText(fund.futureContributionAllocationPercentage ?? 0)}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

function FundRows({ funds, hasAmounts }: FundsProps) {
  const text = useText<Key>();
  return (
    <QelCardList>
      {funds.map((fund) => {
        const { futureContributionAllocationPercentage: next = 0 } = fund;
        return (
          <QelRow
            key={fund.fundId}
            autoId={testId(id.FUND, fund.fundId)}
            onOpen={() => openFund(fund)}
          >
            <span className="retirement-fund">
              <strong>{nameOf(fund)}</strong>
              {fund.assetClass && (
                <small>{codeText('retirement.assetClass.', fund.assetClass)}</small>
              )}
              {next > 0 && (
                <small>
                  {text('retirement.employeeInvestmentsTable.futureShort', percentText(next))}
                </small>
              )}
            </span>
            {hasAmounts && <span>{amountText(fund.currentBalance)}</span>}
          </QelRow>
        );
      })}
    </QelCardList>
  );
}
