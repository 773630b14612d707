import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { isRefusal } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency, typedFigure } from '@vandrel/framework/money';
import { limits, readEntry } from '@vandrel/payroll/figures';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { isEqual, isNotNil } from 'es-toolkit';
import { HealthService } from '../health-service';
import { nameOf } from '../insight-groups';
import type { Key } from '../texts/en';
import type { PayRateItem, PayRateStatus } from './missing-pay-rates-issue';

const payTypes = ['HOURLY', 'SALARY'] as const;
const rateLimits = limits('0', '9999999.9999', 4);

interface PayRateFormProps {
  caid: string;
  item: PayRateItem;
  onSettled(status: PayRateStatus): void;
}

const payRateEditForm = ({ caid, item: { worker }, onSettled }: PayRateFormProps) =>
  new EditForm({
    // If the employee has no pay type yet, the user has to choose one. A default could turn a
    // yearly salary into an hourly rate.
    start: { amount: '', payType: worker.payType! },
    save: async ({ amount, payType }) => {
      const { weid, payFrequencyId } = worker;
      const rate = {
        targetPayType: payType,
        amount: typedFigure(amount, rateLimits.places)!,
        payFrequencyId,
      };
      const service = inject(HealthService);
      try {
        const saved = await service.saveRate(caid, weid, rate);
        onSettled(isEqual(saved, rate) ? 'saved' : 'former');
      } catch (error) {
        // If the rate isn't missing any more, another user has entered one.
        if (!isRefusal(error)) throw error;
        const isStillMissing = await service.isRateMissing(caid, weid);
        if (isStillMissing) throw error;
        onSettled('conflict');
      }
    },
    about: nameOf(worker),
  });

export function PayRateForm(props: PayRateFormProps) {
  const text = useText<Key>();
  const edit = useController(() => payRateEditForm(props));
  const { recommendation, worker } = props.item;
  const recommended = isNotNil(recommendation) ? qelCurrency(recommendation) : '';
  return (
    <EditFields
      edit={edit}
      save="health.rates.save"
      className="health-rate"
      autoId="vandrel.payroll.dashboard.remediationForm"
    >
      {({ payType }) => (
        <>
          <QelFigureField
            {...edit.field('amount')}
            label="health.rates.amount"
            required
            error="health.rates.amountMissing"
            read={(typed) => readEntry(rateLimits, typed).figure}
          />
          <QelField
            {...edit.field('payType')}
            label="health.rates.payType"
            required
            error="health.rates.payTypeMissing"
            empty={worker.payType ? undefined : ''}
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
