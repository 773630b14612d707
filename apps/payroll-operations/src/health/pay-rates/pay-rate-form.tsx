import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { M3Service } from '@vandrel/framework/server-messages';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { makeAutoObservable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { HealthService } from '../health-service';
import { nameOf } from '../insight-groups';
import { isRefusedFor } from '../remote';
import type { Key } from '../texts/en';
import type { PayRateItem, PayRateStatus } from './missing-pay-rates-controller';

const payTypes = ['HOURLY', 'SALARY'] as const;

class PayRateFormController {
  amount = '';
  payType: (typeof payTypes)[number];
  isSaving = false;
  /** Of the form, and of what the service has against it. */
  readonly id: string;

  constructor(
    private readonly caid: string,
    private readonly item: PayRateItem,
    private readonly onSettled: (status: PayRateStatus) => void,
  ) {
    this.id = `pay-rate-${item.id}`;
    this.payType = item.worker.payType;
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  setAmount(amount: string) {
    this.amount = amount;
  }
  setPayType(payType: string) {
    this.payType = payType as this['payType'];
  }

  async save() {
    if (this.isSaving) return;
    this.isSaving = true;
    inject(M3Service).getRegisteredClearMessagesHandler(this.id)?.();
    const { weid, payFrequencyId } = this.item.worker;
    try {
      const amount = this.amount.replace(/[$,\s]/g, '');
      await inject(HealthService).saveRate(this.caid, weid, { targetPayType: this.payType, amount, payFrequencyId });
      this.onSettled('saved');
    } catch (error) {
      if (isRefusedFor(error, 'RATE111')) this.onSettled('conflict');
      else inject(M3Service).tellFailure(this.id, error, nameOf(this.item.worker));
    } finally {
      runInAction(() => {
        this.isSaving = false;
      });
    }
  }
}

interface PayRateFormProps {
  caid: string;
  item: PayRateItem;
  onSettled(status: PayRateStatus): void;
}

/** Somebody's new pay rate. */
export const PayRateForm = observer(function PayRateForm({ caid, item, onSettled }: PayRateFormProps) {
  const text = useText<Key>();
  const form = useController(() => new PayRateFormController(caid, item, onSettled));
  const { recommendation } = item;
  const recommended = recommendation !== undefined && recommendation !== null ? qelCurrency(recommendation) : '';
  return (
    <>
      <QelMessages id={form.id} />
      <QelForm id={form.id} onSubmit={form.save} className="health-rate">
        <QelField
          name="amount"
          label="health.rates.amount"
          required
          error="health.rates.amountMissing"
          value={form.amount}
          onChange={form.setAmount}
        >
          {(control) => (
            <input
              {...control}
              inputMode="decimal"
              autoComplete="off"
              pattern="\s*\$?\s*(\d{1,3}(,\d{3})+|\d+)(\.\d{1,4})?\s*"
              readOnly={form.isSaving}
            />
          )}
        </QelField>
        <QelField name="payType" label="health.rates.payType" value={form.payType} onChange={form.setPayType}>
          {(control) => (
            <select {...control} disabled={form.isSaving}>
              {payTypes.map((type) => (
                <option key={type} value={type}>
                  {text(`health.rates.payType.${type}`)}
                </option>
              ))}
            </select>
          )}
        </QelField>
        {recommended && form.payType === item.worker.payType && (
          <p className="health-recommended">
            {text('health.rates.recommended', `$${recommended}`)}{' '}
            <ZrtButton data-variant="inline" onClick={() => form.setAmount(recommended)}>
              {text('health.rates.use', `$${recommended}`)}
            </ZrtButton>
          </p>
        )}
        <div className="health-actions">
          <QelButton
            kind="primary"
            type="submit"
            text="health.rates.save"
            loading={form.isSaving}
            autoId="vandrel.payroll.dashboard.remediationForm.primary"
          />
        </div>
      </QelForm>
    </>
  );
});
