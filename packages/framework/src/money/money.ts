import { BigDecimal } from '../big-decimal/big-decimal';

const grouped = (figure: BigDecimal, places = 2) => figure.toString(places).replace(/\B(?=(\d{3})+\.)/g, ',');

/** "1,500.00", without a currency sign: forms strip only the commas before they send it. Nothing for what is no amount. */
export function qelCurrency(value: string | number | undefined | null): string {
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
export const countText = (count: number | undefined): string => `${count ?? ''}`.replace(/\B(?=(\d{3})+$)/g, ',');

/** "1,960.00", with more decimal places if the figure has them: hours, units, rates. Fields take this form, too. Empty for no figure. */
export function figureText(figure: BigDecimal | undefined | null): string {
  if (!figure) return '';
  const [, places = ''] = figure.toString().split('.');
  return grouped(figure, Math.max(2, places.length));
}

/** "$21.505": what somebody gets an hour isn't rounded to cents. Of a salary, a service may reckon it to any number of places. */
export const rateText = (rate: BigDecimal | string | number): string =>
  figureText((rate instanceof BigDecimal ? rate : new BigDecimal(rate)).round(4)).replace(/^-?/, '$&$$');

const plain = /^-?(\d+(\.\d*)?|\.\d+)$/;
/** Only where they part thousands: "7,5" is how some write seven and a half, and must not become 75. */
const withCommas = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/;
const withDecimalComma = /^-?\d*,(\d+)$/;

/** Where the device writes decimals with a comma, the keypad of a phone has nothing else to write them with. */
const deviceHasDecimalComma = new Intl.NumberFormat().format(0.5).includes(',');

/**
 * Reads what somebody has typed or pasted, as other pages and spreadsheets write it: "−$ 2,500.00" as "-2500.00". Nothing for what is
 * no figure. Of so many decimal `places` it can have, an amount of "1,250" has no thousandths of a dollar.
 */
export function typedFigure(text: string, places = 2, hasDecimalComma = deviceHasDecimalComma): string | undefined {
  const typed = text
    .trim()
    .replace('−', '-')
    .replace(/^(-?)\s*\$\s*/, '$1');
  const decimals = hasDecimalComma ? withDecimalComma.exec(typed)?.[1] : undefined;
  const isDecimal = decimals !== undefined && decimals.length <= places;
  // A salary of "52,000", as this portal writes it, or 52 dollars: whoever has typed it has to say.
  if (isDecimal && withCommas.test(typed)) return undefined;
  const figure = isDecimal ? typed.replace(',', '.') : withCommas.test(typed) ? typed.replaceAll(',', '') : typed;
  return plain.test(figure) ? figure : undefined;
}
