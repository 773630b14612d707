import { BigDecimal } from '../big-decimal/big-decimal';

const grouped = (figure: BigDecimal) => figure.toString(2).replace(/\B(?=(\d{3})+\.)/g, ',');

/** "1,500.00", without a currency sign: forms strip only the commas before they send it. Nothing for what is no amount. */
export function qelCurrency(value: string | number): string {
  try {
    return grouped(new BigDecimal(String(value).replaceAll(',', '')));
  } catch {
    return '';
  }
}

/** "$1,500.00", as an amount is shown. */
export function qelBigDecimalToCurrency(value: BigDecimal | undefined | null): string {
  return value ? grouped(value).replace(/^-?/, '$&$$') : '';
}
