import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { retirementApps } from '../../shared/codes';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import type { Key } from '../texts/en';

const base = 'retirement.employeeData.accountActivity.page.list.detail.loanInitiation';

/** Shows a new loan or a loan payment. */
export function LoanEntryDetails({
  number,
  amount,
}: {
  number: number | undefined;
  amount: number | undefined;
}) {
  const text = useText<Key>();
  return (
    <>
      <p>
        {text(`${base}.label`)} <em>{number}</em>
        <br />
        {text(`${base}.amount`)} <strong>{amountText(amount)}</strong>
      </p>
      {isAppAvailable(retirementApps.loans) && (
        <div className="retirement-entry-loan">
          <p>{text(`${base}.moreInfo.message`)}</p>
          <ZrtButton
            role="link"
            data-testid={ids.ACCOUNT_ACTIVITY.EXPANDABLE_TABLE.LOAN_DETAIL_TAKE_ME_THERE}
            onClick={() => openApp(retirementApps.loans)}
          >
            {text(`${base}.moreInfo.button`)}
          </ZrtButton>
        </div>
      )}
    </>
  );
}
