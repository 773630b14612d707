import { BigDecimal } from '@vandrel/framework/big-decimal';

export interface Balance {
  isZero: boolean;
  /** The formatted amount, such as "$1,234.50". */
  text: string;
}

const formats = { en: 'en-US', es: 'es-ES' };

export function balanceOf(amounts: readonly number[], locale: keyof typeof formats): Balance {
  const sum = amounts
    .reduce((before, amount) => before.plus(new BigDecimal(amount)), BigDecimal.ZERO)
    .asNumber();
  // By default, Spanish has no separator in numbers with four digits.
  const format = new Intl.NumberFormat(formats[locale], {
    minimumFractionDigits: 2,
    useGrouping: 'always',
  });
  return { isZero: sum === 0, text: `$${format.format(sum)}` };
}
