import type { BigDecimal } from '@vandrel/framework/big-decimal';

/** "1,960.00", and as many places as the figure has: the form in which it can be typed, too. Nothing for none. */
export function figureText(figure: BigDecimal | undefined): string {
  if (!figure) return '';
  const [, places = ''] = figure.toString().split('.');
  const [whole = '', fraction] = figure.toString(Math.max(2, places.length)).split('.');
  return `${whole.replace(/\B(?=(\d{3})+$)/g, ',')}.${fraction}`;
}
