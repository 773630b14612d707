import { customPayRate } from '@vandrel/company/organizations';
import type { EditBase } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Key } from '../texts/en';
import { hiddenAmount } from './charge-form';

interface PayFieldsProps {
  /** Its `pay` holds both as a whole: an amount counts only as long as nobody has chosen a rate type in its place. */
  edit: EditBase<any>;
  /** As the service calls them. */
  names: readonly [rate: string, amount: string];
  label: string;
  /** Where there is none. */
  empty: string;
  /** Without any, only an amount that there is can be changed. */
  options: readonly (readonly [id: string, name: string])[];
}

/** The id of a rate type, or `customPayRate` with an amount. */
export const PayFields = observer(function PayFields({ edit, names, ...choice }: PayFieldsProps) {
  const text = useText<Key>();
  const [rate, amount] = names;
  const { [rate]: chosen = '', [amount]: entered = '' } = edit.value.pay as Record<string, string>;
  const choose = (id: string, figure: string) => edit.change({ pay: { [rate]: id, [amount]: figure } });
  // Whoever has chosen a rate type by mistake finds the amount as it was.
  const [former, setFormer] = useState(entered);
  return (
    <>
      {choice.options.length > 0 && (
        <QelField
          {...choice}
          name={rate}
          value={chosen}
          onChange={(id) => {
            choose(id, id === customPayRate ? former : '');
            if (chosen === customPayRate) setFormer(entered);
          }}
        />
      )}
      {chosen === customPayRate && entered !== hiddenAmount && (
        <QelFigureField
          name={amount}
          value={entered}
          onChange={(typed) => choose(chosen, typed)}
          label={text('company.labor.amount')}
          required
          error={text('company.labor.amountWrong')}
        />
      )}
    </>
  );
});
