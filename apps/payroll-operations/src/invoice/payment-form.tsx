import {
  accountNumberPattern,
  digitsIn,
  routingNumberPattern,
} from '@vandrel/company/account-numbers';
import { useController } from '@vandrel/framework/controller';
import { useDoubleClickGuard } from '@vandrel/framework/double-click-guard';
import { openDrawer } from '@vandrel/framework/drawers';
import { EditForm } from '@vandrel/framework/edit-form';
import { UserCancellationError, ValidationError } from '@vandrel/framework/errors';
import { mayHaveArrived } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { Load } from '@vandrel/framework/load';
import { translator, useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import type { CompanyAccount, Invoice } from '@vandrel/payroll/records';
import { compact, pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { confirmPayment } from '../shared/confirm-payment';
import { InvoicePayments } from './invoice-payments';
import {
  type BankNumbers,
  type BankType,
  lookUpBankName,
  routingNumberLength,
} from './invoice-remote';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const accountTypes = ['Checking', 'Savings'] as const;

interface PaymentFields extends BankNumbers {
  bankType: BankType;
  storeBankInformation: boolean;
}

/** The saved account may have been removed since the user chose it. */
const bankTypeFor = ({ existingBankAccount }: Invoice, chosen: BankType): BankType =>
  existingBankAccount ? chosen : 'new';

class PaymentController {
  private readonly payments = inject(InvoicePayments);
  readonly edit: EditForm<PaymentFields>;
  /**
   * The name of the bank, by its routing number. `null` if there is no such bank. The payment also
   * works without the name.
   */
  readonly bankName = new Load((routingNumber: string) =>
    lookUpBankName(this.caid, routingNumber).catch((error) => {
      if (error instanceof ValidationError) return null;
      throw error;
    }),
  );

  constructor(
    private readonly caid: string,
    invoice: Invoice,
  ) {
    this.edit = new EditForm<PaymentFields>({
      start: {
        bankType: bankTypeFor(invoice, 'existing'),
        routingNumber: '',
        accountNumber: '',
        accountTypeDisplayName: accountTypes[0],
        storeBankInformation: false,
      },
      save: (fields) => this.pay(fields),
      about: invoice.clientLegalName,
    });
  }

  connect() {
    return this.bankName.end;
  }

  readonly setRoutingNumber = (routingNumber: string) => {
    this.edit.change({ routingNumber });
    void this.bankName.clearAndLoad(digitsIn(routingNumber));
  };

  /**
   * Pays the invoice that the page shows now, which may have changed since the form opened. After
   * the user has confirmed the payment, later changes don't affect it.
   */
  private async pay({ bankType: chosenType, storeBankInformation, ...typed }: PaymentFields) {
    const { caid, payments } = this;
    const invoice = payments.invoiceOf(caid)!;
    const bankType = bankTypeFor(invoice, chosenType);
    const { existingBankAccount } = invoice;
    const accountName =
      bankType === 'new' ? this.newAccountText(typed) : accountText(existingBankAccount!);
    await this.askToPay(invoice, accountName);
    const information = {
      invoicePayment: pick(invoice, [
        'clientAccountNumber',
        'clientLegalName',
        'amount',
        'holdId',
        'paymentMethod',
      ]),
      existingBankAccount,
      newBankAccount: {
        ...typed,
        accountNumber: digitsIn(typed.accountNumber),
        routingNumber: digitsIn(typed.routingNumber),
      },
      storeBankInformation: bankType === 'new' && storeBankInformation,
    };
    try {
      await payments.pay(caid, { information, bankType });
    } catch (error) {
      // The service may have refused because the invoice has changed, so it is loaded again.
      void payments.findOut(caid).catch(() => undefined);
      throw error;
    }
    // Rejects so that the form keeps what the user typed.
    if (payments.phaseOf(caid))
      throw new UserCancellationError('The payment has not arrived, as far as is known.');
  }

  private newAccountText({ accountNumber, accountTypeDisplayName }: BankNumbers): string {
    const type = accountTypeDisplayName as (typeof accountTypes)[number];
    const names = compact([this.bankName.value, textOf(`invoice.accountType.${type}`)]);
    return `${names.join(', ')} ${maskedNumber(accountNumber)}`;
  }

  /** Rejects if the user doesn't confirm the payment. */
  private async askToPay({ amount }: Invoice, account: string) {
    const price = `$${qelCurrency(amount)}`;
    const isConfirmed = await confirmPayment({
      title: textOf('invoice.confirm.title'),
      text: textOf('invoice.confirm.text', price, account),
      action: textOf('invoice.pay', price),
    });
    if (!isConfirmed) throw new UserCancellationError('Nothing is to be paid yet.');
  }
}

const maskedNumber = (number: string) => `•••• ${digitsIn(number).slice(-4)}`;
function accountText({ bankName, accountTypeDisplayName, accountNumber }: CompanyAccount): string {
  const names = compact([bankName, accountTypeDisplayName]).join(', ');
  return accountNumber ? `${names} ${maskedNumber(accountNumber)}` : names;
}

interface PaymentFormProps {
  caid: string;
  invoice: Invoice;
}

/**
 * The form that pays an invoice, from the saved account or another one. It can't be sent while the
 * result of an earlier payment is unknown.
 */
export const PaymentForm = observer(function PaymentForm({ caid, invoice }: PaymentFormProps) {
  const text = useText<Key>();
  const payments = inject(InvoicePayments);
  const controller = useController(() => new PaymentController(caid, invoice));
  const { edit } = controller;
  // Ignores the second half of the double click that opened this form, so that it can't pay.
  useDoubleClickGuard(() => edit);
  const { existingBankAccount } = invoice;
  const phase = payments.phaseOf(caid);
  // While this form is sending, its own button shows that.
  const isSentElsewhere = phase === 'sending' && !edit.isSending;
  return (
    <>
      {phase && (phase !== 'sending' || isSentElsewhere) && (
        <PaymentPhase
          phase={phase === 'sending' ? 'findingOut' : phase}
          onCheck={() => void payments.findOut(caid).catch(() => undefined)}
        />
      )}
      <EditFields
        edit={edit}
        className="invoice-fields"
        save={text('invoice.pay', `$${qelCurrency(invoice.amount)}`)}
        hidden={mayHaveArrived(phase) && !edit.isSending}
        actions={
          // The button stays after an upload. The user may have sent the wrong file, or one that
          // can't be read.
          existingBankAccount &&
          edit.value.bankType === 'existing' && (
            <QelButton
              kind="tertiary"
              text="invoice.document.send"
              onClick={() => sendDocument(caid, existingBankAccount)}
            />
          )
        }
      >
        {({ bankType }) => (
          <>
            {existingBankAccount && (
              <QelVisualPickerGroup
                {...edit.field('bankType')}
                label="invoice.payFrom"
                columns={2}
                options={[
                  {
                    value: 'existing',
                    header: 'invoice.existing',
                    description: accountText(existingBankAccount),
                  },
                  { value: 'new', header: 'invoice.new' },
                ]}
              />
            )}
            {bankTypeFor(invoice, bankType) === 'new' && <NewAccount controller={controller} />}
            {bankType === 'existing' && existingBankAccount?.documentName && (
              <p className="health-hint">
                {text('invoice.document.sent', existingBankAccount.documentName)}
              </p>
            )}
          </>
        )}
      </EditFields>
    </>
  );
});

function PaymentPhase({
  phase,
  onCheck,
}: {
  phase: 'findingOut' | 'unknown' | 'notArrived';
  onCheck(): void;
}) {
  return (
    <QelAlert
      status={phase === 'findingOut' ? 'INFORMATION' : 'WARNING'}
      header={`invoice.${phase}.title` satisfies Key}
      text={`invoice.${phase}.text` satisfies Key}
    >
      {phase === 'unknown' && <QelButton text="invoice.checkAgain" onClick={onCheck} />}
    </QelAlert>
  );
}

const sendDocument = (caid: string, { clientAccountBankAccountId }: CompanyAccount) =>
  openDrawer('PopAccountFileUploadDrawer', {
    caid,
    clientAccountBankAccountId,
    businessProcessPrefix: 'payroll_invoice',
  });

const NewAccount = observer(function NewAccount({
  controller: { edit, bankName, setRoutingNumber },
}: {
  controller: PaymentController;
}) {
  const text = useText<Key>();
  return (
    <>
      <QelField
        {...edit.field('routingNumber')}
        label="invoice.routingNumber"
        required
        error="invoice.routingNumberMissing"
        onChange={setRoutingNumber}
      >
        {(control) => <input {...control} inputMode="numeric" pattern={routingNumberPattern} />}
      </QelField>
      <p className="health-hint" role="status">
        {bankName.value === null && digitsIn(edit.value.routingNumber).length >= routingNumberLength
          ? text('invoice.bankUnknown')
          : bankName.value}
      </p>
      <QelField
        {...edit.field('accountNumber')}
        label="invoice.accountNumber"
        required
        error="invoice.accountNumberMissing"
      >
        {(control) => (
          <input
            {...control}
            inputMode="numeric"
            pattern={accountNumberPattern(edit.value.routingNumber)}
          />
        )}
      </QelField>
      <QelField
        {...edit.field('accountTypeDisplayName')}
        label="invoice.accountType"
        options={accountTypes.map((type) => [type, `invoice.accountType.${type}` satisfies Key])}
      />
      <QelCheck {...edit.field('storeBankInformation')} label="invoice.store" />
    </>
  );
});
