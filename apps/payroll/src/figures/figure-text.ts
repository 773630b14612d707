import type { BigDecimal } from '@vandrel/framework/big-decimal';

/** "1,960.00", with more decimal places if the figure has them. Fields take this form, too. Empty for no figure. */
export function figureText(figure: BigDecimal | undefined): string {
  if (!figure) return '';
  const [, places = ''] = figure.toString().split('.');
  const [whole = '', fraction] = figure.toString(Math.max(2, places.length)).split('.');
  return `${whole.replace(/\B(?=(\d{3})+$)/g, ',')}.${fraction}`;
}
