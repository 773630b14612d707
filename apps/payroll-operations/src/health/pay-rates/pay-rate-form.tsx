import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { isRefusal, UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { textBy, useText } from '@vandrel/framework/locale';
import { qelCurrency, typedFigure } from '@vandrel/framework/money';
import { limits, readEntry } from '@vandrel/payroll/figures';
import type { Figure } from '@vandrel/payroll/records';
import { isDoubtfulPay } from '@vandrel/people/pay';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { isEqual, isNotNil } from 'es-toolkit';
import { askToPay } from '../../shared/ask-to-pay';
import { HealthService } from '../health-service';
import { nameOf } from '../insight-groups';
import type { Key } from '../texts/en';
import type { PayRateItem, PayRateStatus } from './missing-pay-rates-issue';

const textOf = textBy<Key>();

const payTypes = ['HOURLY', 'SALARY'] as const;
const possible = limits('0', '9999999.9999', 4);
type PayType = (typeof payTypes)[number];

/** Roughly, whatever the pay period. */
const hoursPaid = { HOURLY: 1, SALARY: 80 } satisfies Record<PayType, number>;
const hourly = (amount: Figure, payType: PayType) => `${Number(amount) / hoursPaid[payType]}`;
/** It can’t be corrected here. What is usual isn’t known for every job. */
export const isDoubtful = (amount: Figure, payType: PayType, usual?: { payType: PayType; amount: Figure }): boolean =>
  isDoubtfulPay(hourly(amount, payType), 'HOUR', usual && { amount: hourly(usual.amount, usual.payType), per: 'HOUR' });

interface PayRateFormProps {
  caid: string;
  item: PayRateItem;
  onSettled(status: PayRateStatus): void;
}

const payRate = ({ caid, item: { worker, recommendation }, onSettled }: PayRateFormProps) =>
  new EditForm({
    start: { amount: '', payType: worker.payType ?? payTypes[0] },
    save: async ({ amount, payType }) => {
      const { weid, payFrequencyId } = worker;
      const rate = { targetPayType: payType, amount: typedFigure(amount, possible.places)!, payFrequencyId };
      const usual = worker.payType && recommendation ? { payType: worker.payType, amount: recommendation } : undefined;
      if (isDoubtful(rate.amount, payType, usual)) {
        const isMeant = await askToSave(said(rate.amount, payType), usual && said(usual.amount, usual.payType));
        if (!isMeant) throw new UserCancellationError('The rate is to be corrected.');
      }
      const service = inject(HealthService);
      try {
        const saved = await service.saveRate(caid, weid, rate);
        onSettled(isEqual(saved, rate) ? 'saved' : 'former');
      } catch (error) {
        // Whose rate somebody else has entered misses none.
        if (!isRefusal(error) || (await service.isRateMissing(caid, weid))) throw error;
        onSettled('conflict');
      }
    },
    about: nameOf(worker),
  });

const said = (amount: Figure, payType: PayType) => textOf(`health.rates.per.${payType}`, `$${qelCurrency(amount)}`);

const askToSave = (typed: string, recommended?: string) =>
  askToPay({
    title: textOf('health.rates.doubtful'),
    text: recommended ? textOf('health.rates.doubtfulText', typed, recommended) : textOf('health.rates.doubtfulAlone', typed),
    action: textOf('health.rates.save'),
  });

/** Somebody's new pay rate. */
export function PayRateForm(props: PayRateFormProps) {
  const text = useText<Key>();
  const edit = useController(() => payRate(props));
  const { recommendation, worker } = props.item;
  const recommended = isNotNil(recommendation) ? qelCurrency(recommendation) : '';
  return (
    <EditFields edit={edit} save="health.rates.save" className="health-rate" autoId="vandrel.payroll.dashboard.remediationForm">
      {({ payType }) => (
        <>
          <QelFigureField
            {...edit.field('amount')}
            label="health.rates.amount"
            required
            error="health.rates.amountMissing"
            read={(typed) => readEntry(possible, typed).figure}
          />
          <QelField
            {...edit.field('payType')}
            label="health.rates.payType"
            options={payTypes.map((type) => [type, text(`health.rates.payType.${type}`)])}
          />
          {recommended && payType === worker.payType && (
            <p className="health-recommended">
              {text('health.rates.recommended', `$${recommended}`)}{' '}
              <ZrtButton data-variant="inline" onClick={() => edit.change({ amount: recommended })}>
                {text('health.rates.use', `$${recommended}`)}
              </ZrtButton>
            </p>
          )}
        </>
      )}
    </EditFields>
  );
}
