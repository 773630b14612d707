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
type PayType = NonNullable<PayRateItem['worker']['payType']>;
/** So many times the recommended rate is more likely a salary, or lacks its point. */
const doubtful = 5;
/** What can’t be corrected here is asked about first: also an hourly rate that is kept as a salary, or a salary as an hourly rate. */
export function isDoubtful(amount: string, payType: PayType, recommendation: Figure, usualType: PayType): boolean {
  const ratio = Number(amount) / Number(recommendation);
  if (payType === usualType) return ratio > doubtful || ratio < 1 / doubtful;
  return payType === 'HOURLY' ? ratio > 1 / doubtful : ratio < doubtful;
}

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
      const usualType = worker.payType ?? payType;
      if (recommendation && isDoubtful(rate.amount, payType, recommendation, usualType)) {
        const unitOf = (type: PayType) => (payType === usualType ? '' : ` (${textOf(`health.rates.payType.${type}`)})`);
        const [entered, usual] = [`$${qelCurrency(rate.amount)}${unitOf(payType)}`, `$${qelCurrency(recommendation)}${unitOf(usualType)}`];
        const isMeant = await askToSave(entered, usual);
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

const askToSave = (entered: string, usual: string) =>
  askToPay({
    title: textOf('health.rates.doubtful'),
    text: textOf('health.rates.doubtfulText', entered, usual),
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
