import { customPayRateId } from '@vandrel/company/organizations';
import type { EditBase } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { observer } from 'mobx-react-lite';
import { hiddenAmount } from './charge-form';

interface PayFieldsProps {
  /** Each rate type has an amount of its own, which counts only for `customPayRateId`. */
  edit: EditBase<any>;
  /** As the service calls them. */
  names: readonly [rate: string, amount: string];
  label: string;
  /** Where there is none. */
  empty: string;
  /** Without any, only an amount that there is can be changed. */
  options: readonly (readonly [id: string, name: string])[];
}

/** The id of a rate type, or `customPayRateId` with an amount. */
export const PayFields = observer(function PayFields({ edit, names, ...choice }: PayFieldsProps) {
  const [rate, amount] = names;
  return (
    <>
      {choice.options.length > 0 && <QelField {...choice} {...edit.field(rate)} />}
      {edit.value[rate] === customPayRateId && edit.value[amount] !== hiddenAmount && (
        <QelFigureField {...edit.field(amount)} label="company.labor.amount" required error="company.labor.amountWrong" />
      )}
    </>
  );
});
