import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { EnteredPay } from '@vandrel/people/adding';
import type { Key } from '../texts/en';
import { amountIn } from './worker-form';

type Per = EnteredPay['per'];

const hoursPerWeek = new BigDecimal(40);
const weeksPerYear = new BigDecimal(52);

/**
 * Returns the weekly pay. The user sees by it whether an hourly rate was entered as a yearly
 * salary, or the reverse.
 */
function weeklyPayText(amount: string, per: Per): string {
  const pay = new BigDecimal(amount);
  const weeklyPay = per === 'HOUR' ? pay.times(hoursPerWeek) : pay.dividedBy(weeksPerYear);
  return qelBigDecimalToCurrency(weeklyPay);
}

interface PayFieldsProps {
  pay: EditedField<string, string>;
  /** Missing for contractors, who are paid per job. */
  per?: EditedField<string, Per>;
  required?: boolean;
}

export function PayFields({ pay, per, required }: PayFieldsProps) {
  const text = useText<Key>();
  const amount = amountIn(pay.value);
  return (
    <>
      <QelFigureField
        {...pay}
        label="people.add.pay"
        required={required}
        error="people.add.payWrong"
        read={amountIn}
      />
      {per && (
        <QelField
          {...per}
          onChange={(next) => per.onChange(next as Per)}
          label="people.add.per"
          options={[
            ['HOUR', 'people.add.per.HOUR'],
            ['YEAR', 'people.add.per.YEAR'],
          ]}
        />
      )}
      {per && amount && <p>{text('people.add.perWeek', weeklyPayText(amount, per.value))}</p>}
    </>
  );
}
