import { customPayRateId } from '@vandrel/company/organizations';
import type { EditBase } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { observer } from 'mobx-react-lite';
import { hiddenAmount } from './job-or-assignment-form';

interface PayFieldsProps {
  /** The form. Its amount only counts if the chosen rate is `customPayRateId`. */
  edit: EditBase<any>;
  /** The names of the two fields in the form. */
  rateName: string;
  amountName: string;
  label: string;
  /** The text for the choice of no rate. */
  empty: string;
  /** If there are no options, only an existing amount can be changed. */
  options: readonly (readonly [id: string, name: string])[];
}

/** The fields to choose a rate type, or `customPayRateId` with an amount. */
export const PayFields = observer(function PayFields(props: PayFieldsProps) {
  const { edit, rateName, amountName, ...rateField } = props;
  const isCustom = edit.value[rateName] === customPayRateId;
  return (
    <>
      {rateField.options.length > 0 && <QelField {...rateField} {...edit.field(rateName)} />}
      {isCustom && edit.value[amountName] !== hiddenAmount && (
        <QelFigureField
          {...edit.field(amountName)}
          label="company.labor.amount"
          required
          error="company.labor.amountWrong"
        />
      )}
    </>
  );
});
