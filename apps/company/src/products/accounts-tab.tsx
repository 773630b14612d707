import './products.css';
import { settingsRights } from '@vandrel/company/codes';
import { FUNDING_CHANGED, type FundingAccount, funding } from '@vandrel/company/products';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { FundingItem } from './funding-item';
import type { FundingKey } from './texts/en';

export function AccountsTab() {
  const text = useText<FundingKey>();
  const { load } = useController(() =>
    loadOnce(
      async ({ caid }: ClientSelectionItem) => {
        const accounts = await funding.accounts({ caid });
        return accounts.filter((one) => one.clientBankAccountId);
      },
      { follows: FUNDING_CHANGED },
    ),
  );
  return (
    <QelLoad
      load={load}
      skeleton={<QelSkeleton className="zrt-container" rows={4} />}
      className="company-accounts"
    >
      {(accounts) =>
        accounts.length === 0 ? (
          <QelEmptyStateMessage
            title="company.funding.none"
            description="company.funding.noneText"
          />
        ) : (
          <>
            {accounts.map((account) => (
              <Account key={account.clientBankAccountId} account={account} accounts={accounts} />
            ))}
            <p>{text('company.funding.another')}</p>
          </>
        )
      }
    </QelLoad>
  );
}

function Account({
  account,
  accounts,
}: {
  account: FundingAccount;
  accounts: readonly FundingAccount[];
}) {
  const text = useText<FundingKey>();
  const { isEnabled } = useRights(settingsRights).accounts;
  const {
    clientBankAccountId,
    bankName = text('company.funding.account'),
    accountNumber = '',
    accountTypeDisplayName,
    products = [],
  } = account;
  return (
    <QelCard
      header={`${bankName} ${accountNumber}`}
      description={accountTypeDisplayName}
      headerActions={
        isEnabled && (
          <QelButton
            size="small"
            onClick={() =>
              openDrawer('CltPrdCnfOrgsLocationsAssignmentsDrawer', { clientBankAccountId })
            }
          >
            {text('company.funding.add')}
            <span className="sr-only"> {accountNumber}</span>
          </QelButton>
        )
      }
    >
      {products.length === 0 && <p>{text('company.funding.nothing')}</p>}
      {products.map((product) => (
        <FundingItem
          key={product.product}
          product={product}
          clientBankAccountId={clientBankAccountId}
          unfilteredBankAccounts={accounts}
          isOrganizationsAssignmentsCrudEnable={isEnabled}
        />
      ))}
    </QelCard>
  );
}
