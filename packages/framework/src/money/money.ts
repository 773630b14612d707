import { BigDecimal } from '../big-decimal/big-decimal';

const grouped = (figure: BigDecimal, places = 2) => figure.toString(places).replace(/\B(?=(\d{3})+\.)/g, ',');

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

/** "5,003": how many there are. */
export const countText = (count: number): string => `${count}`.replace(/\B(?=(\d{3})+$)/g, ',');

/** "1,960.00", with more decimal places if the figure has them: hours, units, rates. Fields take this form, too. Empty for no figure. */
export function figureText(figure: BigDecimal | undefined): string {
  if (!figure) return '';
  const [, places = ''] = figure.toString().split('.');
  return grouped(figure, Math.max(2, places.length));
}
