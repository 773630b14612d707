import { QelAlert } from '@vandrel/framework/kit/alert';
import { useText } from '@vandrel/framework/locale';
import { ids } from './ids';
import type { Key } from './texts/en';

/** Tells the user that a bank account is missing, and where to add one. */
export function NoBankAccountMessage() {
  const text = useText<Key>();
  return (
    <QelAlert
      status="ERROR"
      autoId={ids.PLAN_INFO.ER_CONTRIBUTIONS.CALCULATED_PROFIT_SHARE_TABLE.NO_BANK_ACCOUNT}
      header="retirement.noBankAccount.error.caption"
    >
      <p slot="description">
        {text('retirement.noBankAccount.error.description.first')}{' '}
        <strong>{text('retirement.noBankAccount.error.description.companyDetails')}</strong>{' '}
        {text('retirement.noBankAccount.error.description.select')}{' '}
        <strong>{text('retirement.noBankAccount.error.description.bankAccounts')}</strong>{' '}
        {text('retirement.noBankAccount.error.description.comeBack2')}
      </p>
    </QelAlert>
  );
}
