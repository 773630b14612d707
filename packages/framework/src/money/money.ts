import { BigDecimal } from '../big-decimal/big-decimal';

const grouped = (figure: BigDecimal, places = 2) =>
  figure.toString(places).replace(/\B(?=(\d{3})+\.)/g, ',');

/**
 * Returns an amount such as "1,500.00". It has no currency sign, because forms only remove the
 * commas before they send it. Returns an empty string if the value isn't a number.
 */
export function qelCurrency(value: string | number | undefined | null): string {
  try {
    return grouped(new BigDecimal(String(value).replaceAll(',', '')));
  } catch {
    return '';
  }
}

/** Returns an amount with its currency sign, such as "$1,500.00". */
export function qelBigDecimalToCurrency(value: BigDecimal | undefined | null): string {
  return value ? grouped(value).replace(/^-?/, '$&$$') : '';
}

/** Returns a number of items with commas, such as "5,003". */
export const countText = (count: number | undefined): string =>
  `${count ?? ''}`.replace(/\B(?=(\d{3})+$)/g, ',');

/**
 * Returns a number such as "1,960.00", for hours, units and rates. It has more decimal places if
 * the value has them. Input fields accept this format, too. Returns an empty string if there is no
 * value.
 */
export function figureText(figure: BigDecimal | undefined | null): string {
  if (!figure) return '';
  const [, places = ''] = figure.toString().split('.');
  return grouped(figure, Math.max(2, places.length));
}

/**
 * Returns a rate such as "$21.505". Hourly rates aren't rounded to cents. They are limited to four
 * decimal places, because a service may calculate them from a salary.
 */
export const rateText = (rate: BigDecimal | string | number): string =>
  figureText((rate instanceof BigDecimal ? rate : new BigDecimal(rate)).round(4)).replace(
    /^-?/,
    '$&$$',
  );

const plain = /^-?(\d+(\.\d*)?|\.\d+)$/;
/**
 * Matches numbers in which commas only separate thousands. Some users write seven and a half as
 * "7,5", which must not be read as 75.
 */
const withCommas = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/;
const withDecimalComma = /^-?\d*,(\d+)$/;

/**
 * True if the device uses a decimal comma. The number keyboard of such a phone has no decimal
 * point.
 */
const deviceHasDecimalComma = new Intl.NumberFormat().format(0.5).includes(',');

/**
 * Returns a number that the user has typed or pasted in a form that the service accepts: "−$
 * 2,500.00" becomes "-2500.00". Returns undefined if it isn't a number. `places` is the maximum
 * number of decimal places. With two places, "1,250" can only mean 1250, even on a device with a
 * decimal comma.
 */
export function typedFigure(
  text: string,
  places = 2,
  hasDecimalComma = deviceHasDecimalComma,
): string | undefined {
  const typed = text
    .trim()
    .replace('−', '-')
    .replace(/^(-?)\s*\$\s*/, '$1');
  const decimals = hasDecimalComma ? withDecimalComma.exec(typed)?.[1] : undefined;
  const isDecimal = decimals !== undefined && decimals.length <= places;
  // On a device with a decimal comma, "52,000" can mean 52000 or 52. The user has to write it in
  // another way.
  const hasThousandsCommas = withCommas.test(typed);
  if (isDecimal && hasThousandsCommas) return undefined;
  let figure = typed;
  if (isDecimal) figure = typed.replace(',', '.');
  if (hasThousandsCommas) figure = typed.replaceAll(',', '');
  return plain.test(figure) ? figure : undefined;
}
