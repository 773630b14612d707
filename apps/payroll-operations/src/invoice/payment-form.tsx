import { useController } from '@vandrel/framework/controller';
import { useDoubleClickGuard } from '@vandrel/framework/double-click-guard';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import type { CompanyAccount, Invoice } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { InvoicePayments } from './invoice-payments';
import { accountTypes, PaymentFormController } from './payment-form-controller';
import type { Key } from './texts/en';

interface PaymentFormProps {
  caid: string;
  invoice: Invoice;
  /** Until it is known what has become of a payment, none can be sent. */
  hidden: boolean;
}

/** Pays an invoice, from the account on file or another one. What was typed stays until it is paid. */
export const PaymentForm = observer(function PaymentForm({ caid, invoice, hidden }: PaymentFormProps) {
  const text = useText<Key>();
  const form = useController(() => new PaymentFormController(caid));
  // The end of a double click on what has led here pays nothing.
  useDoubleClickGuard(() => form);
  const isSending = inject(InvoicePayments).phaseOf(caid) === 'sending';
  const { existingBankAccount: known } = invoice;
  return (
    <>
      <QelMessages id={form.id} />
      <QelForm id={form.id} onSubmit={form.pay} hidden={hidden}>
        <div inert={isSending} className="invoice-fields">
          {known && (
            <QelVisualPickerGroup
              name="bankType"
              label="invoice.payFrom"
              columns={2}
              value={form.bankType}
              onSelect={form.choose}
              options={[
                {
                  value: 'existing',
                  header: 'invoice.existing',
                  description: text('invoice.account', known.bankName, known.accountTypeDisplayName, known.accountNumber),
                },
                { value: 'new', header: 'invoice.new' },
              ]}
            />
          )}
          {form.bankType === 'new' && <NewAccount form={form} />}
          {form.bankType === 'existing' && known?.documentName && (
            <p className="health-hint">{text('invoice.document.sent', known.documentName)}</p>
          )}
        </div>
        <div className="health-actions">
          {form.bankType === 'existing' && known && !known.documentName && (
            <QelButton kind="tertiary" text="invoice.document.send" onClick={() => sendDocument(caid, known)} />
          )}
          <QelButton kind="primary" type="submit" text={text('invoice.pay', `$${qelCurrency(invoice.amount)}`)} loading={isSending} />
        </div>
      </QelForm>
    </>
  );
});

const sendDocument = (caid: string, { clientAccountBankAccountId }: CompanyAccount) =>
  void inject(DrawerManager).openDrawer('PopAccountFileUploadDrawer', 'appDrawer', {
    caid,
    clientAccountBankAccountId,
    businessProcessPrefix: 'payroll_invoice',
  });

const NewAccount = observer(function NewAccount({ form }: { form: PaymentFormController }) {
  const text = useText<Key>();
  const { account, bankName } = form;
  return (
    <>
      <QelField
        name="routingNumber"
        label="invoice.routingNumber"
        required
        error="invoice.routingNumberMissing"
        value={account.routingNumber}
        onChange={form.setRoutingNumber}
      >
        {(control) => <input {...control} inputMode="numeric" autoComplete="off" pattern="\s*\d{9}\s*" />}
      </QelField>
      <p className="health-hint" role="status">
        {bankName === null ? text('invoice.bankUnknown') : bankName}
      </p>
      <QelField
        name="accountNumber"
        label="invoice.accountNumber"
        required
        error="invoice.accountNumberMissing"
        value={account.accountNumber}
        onChange={form.setAccountNumber}
      >
        {(control) => <input {...control} inputMode="numeric" autoComplete="off" pattern="\s*\d{4,17}\s*" />}
      </QelField>
      <QelField name="accountType" label="invoice.accountType" value={account.accountTypeDisplayName} onChange={form.setAccountType}>
        {(control) => (
          <select {...control}>
            {accountTypes.map((type) => (
              <option key={type} value={type}>
                {text(`invoice.accountType.${type}`)}
              </option>
            ))}
          </select>
        )}
      </QelField>
      <QelCheck name="storeBankInformation" label="invoice.store" value={form.storesAccount} onChange={form.setStoresAccount} />
    </>
  );
});
