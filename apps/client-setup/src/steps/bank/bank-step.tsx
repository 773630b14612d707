import {
  accountNumberPattern,
  digitsIn,
  routingNumberPattern,
} from '@vandrel/company/account-numbers';
import type { StoredBankAccount } from '@vandrel/company/profile';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { UserCancellationError } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { mapValues, pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TaskFoot, TaskForm, useTask } from '../../frame/task';
import { StepCard } from '../step-card';
import type { Key as CommonKey } from '../storing/texts/en';
import {
  BankAccountEditor,
  lastDigits,
  loadAccounts,
  type NewBankAccount,
  newBankAccount,
} from './bank-account';
import type { Key } from './texts/en';

/**
 * The task for the account from which the company pays. Once an account is saved, it is shown
 * instead of the form.
 */
export function BankStep() {
  const { company, completeAndStay } = useTask();
  const [isAddedByOther, setIsAddedByOther] = useState(false);
  const { load } = useController(() =>
    loadOnce(async () => {
      const accounts = await loadAccounts(company);
      if (accounts.length > 0) void completeAndStay().catch(Tracker.errors.log);
      return accounts;
    }),
  );
  const showOthersAccount = async () => {
    setIsAddedByOther(true);
    await load.reload();
  };
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={4} />}>
      {([account]) =>
        account ? (
          <StoredAccount account={account} isAddedByOther={isAddedByOther} />
        ) : (
          <BankForm onAddedByOther={showOthersAccount} />
        )
      }
    </QelLoad>
  );
}

interface StoredAccountProps {
  account: StoredBankAccount;
  /** True if the user has entered another account, which wasn't saved. */
  isAddedByOther: boolean;
}

function StoredAccount({ account, isAddedByOther }: StoredAccountProps) {
  const text = useText<Key | CommonKey>();
  const { company } = useTask();
  const digits = lastDigits(account.bankAccountNumber);
  return (
    <div className="setup-stored">
      {isAddedByOther && <QelAlert status="WARNING" text="setup.bank.other" />}
      <StepCard>
        <Facts>
          <Fact label="setup.bank.bank">{account.banks?.[0]?.bankName}</Fact>
          <Fact label="setup.bank.routingNumber">{account.routingNumber}</Fact>
          <Fact label="setup.bank.accountNumber">
            {digits && (
              <>
                <span aria-hidden="true">•••• {digits}</span>
                <span className="sr-only">{text('setup.bank.endsIn', digits)}</span>
              </>
            )}
          </Fact>
          <Fact label="setup.bank.nextCheckNumber">{account.nextCheckNumber}</Fact>
        </Facts>
        <p className="setup-hint">
          {text(company.isInternalUser ? 'setup.final.staff' : 'setup.final.now')}
        </p>
      </StepCard>
      <TaskFoot />
    </div>
  );
}

interface BankFormProps {
  /** Called if a colleague has saved a different account in the meantime. */
  onAddedByOther(): Promise<void>;
}

const BankForm = observer(function BankForm({ onAddedByOther }: BankFormProps) {
  const { company } = useTask();
  const editor = useController(() => new BankAccountEditor(company));
  const edit = useController(
    () =>
      new EditForm<NewBankAccount>({
        start: newBankAccount,
        about: company.name,
        toast: 'setup.bank.saved',
        save: async (account) => {
          const numbers = mapValues(
            pick(account, ['routingNumber', 'bankAccountNumber', 'nextCheckNumber']),
            digitsIn,
          );
          const { isOurs } = await editor.save({ ...account, ...numbers });
          if (isOurs) return;
          await onAddedByOther();
          throw new UserCancellationError('Another account is on file.');
        },
      }),
  );
  return (
    <TaskForm edit={edit}>
      {({ routingNumber }) => (
        <StepCard>
          <div>
            <QelField
              {...edit.field('routingNumber')}
              label="setup.bank.routingNumber"
              required
              error="setup.bank.routingNumberWrong"
              onChange={(value) => {
                edit.change({ routingNumber: value });
                void editor.lookUp(digitsIn(value));
              }}
            >
              {(control) => (
                <input {...control} inputMode="numeric" pattern={routingNumberPattern} />
              )}
            </QelField>
            <p className="setup-hint" role="status">
              {routingNumber && editor.bankName}
            </p>
          </div>
          <QelField
            {...edit.field('bankAccountNumber')}
            label="setup.bank.accountNumber"
            required
            error="setup.bank.accountNumberWrong"
          >
            {(control) => (
              <input
                {...control}
                inputMode="numeric"
                pattern={accountNumberPattern(routingNumber)}
              />
            )}
          </QelField>
          <QelField
            {...edit.field('nextCheckNumber')}
            label="setup.bank.nextCheckNumber"
            required
            error="setup.bank.nextCheckNumberWrong"
          >
            {(control) => <input {...control} inputMode="numeric" pattern="\s*\d{1,10}\s*" />}
          </QelField>
          <QelField
            {...edit.field('isInternational')}
            label="setup.bank.isInternational"
            required
            error="setup.bank.isInternationalMissing"
            empty=""
            options={[
              ['no', 'qel.core.label.no'],
              ['yes', 'qel.core.label.yes'],
            ]}
          />
          <QelAlert status="WARNING" text="setup.final.bank" />
        </StepCard>
      )}
    </TaskForm>
  );
});
