import { BigDecimal } from '@vandrel/framework/big-decimal';
import { typedFigure } from '@vandrel/framework/money';
import type { Figure } from '../records/records';

/** An empty text is none, either. */
export const bigDecimalOf = (figure: Figure | null | undefined): BigDecimal | undefined =>
  figure === null || figure === undefined || figure === '' ? undefined : new BigDecimal(figure);

/** The same where null stands for what the user may not see. */
export const bigDecimalOrHidden = (figure: Figure | null | undefined): BigDecimal | null | undefined =>
  figure === null ? null : bigDecimalOf(figure);

export const isNonZero = (figure: BigDecimal | null | undefined): figure is BigDecimal => !!figure && !figure.equals(BigDecimal.ZERO);

export const sum = (figures: Iterable<BigDecimal>): BigDecimal => {
  let total = BigDecimal.ZERO;
  for (const figure of figures) total = total.plus(figure);
  return total;
};

/** Why an entry is not taken: it is no figure, or lies beyond a bound. The view has a text for each. */
export type FigureFault = 'number' | 'minValue' | 'maxValue';

export interface Limits {
  min: BigDecimal;
  max: BigDecimal;
  /** After the point. */
  places: number;
}
export const limits = (min: string, max: string, places: number): Limits => ({
  min: new BigDecimal(min),
  max: new BigDecimal(max),
  places,
});

/** Corrections may take hours and pay back. Minutes make hours of four places: 7:20 are 7.3333. */
const table = {
  hours: limits('-9999.99', '9999.99', 4),
  units: limits('-99999.99', '99999.99', 2),
  overrideRate: limits('0', '99999.9999', 4),
  overrideOvertimeFactor: limits('0', '9.9999', 4),
  overrideAmount: limits('-9999999.99', '9999999.99', 2),
  percent: limits('0', '100', 4),
  additionalRate: limits('-99999.9999', '99999.9999', 4),
  additionalAmountOverride: limits('-9999999.99', '9999999.99', 2),
  shortfallCollectionAmount: limits('0', '9999999.99', 2),
  amount: limits('0', '9999999.99', 2),
  netPayAmount: limits('0', '9999999.99', 2),
} as const;
export type LimitedFigure = keyof typeof table;
export const limitsOf = (field: string): Limits =>
  Object.hasOwn(table, field) ? table[field as keyof typeof table] : table.overrideAmount;

const all = new BigDecimal(100);

/** Reads what was typed or pasted, also "3.05%" for a share. Nothing is no figure, and no fault. */
export function readEntry({ min, max, places }: Limits, text: string): { figure?: BigDecimal; fault?: FigureFault } {
  if (text.trim() === '') return {};
  const typed = typedFigure(max.equals(all) ? text.replace(/%\s*$/, '') : text, places);
  if (typed === undefined || (typed.split('.')[1]?.length ?? 0) > places) return { fault: 'number' };
  const figure = new BigDecimal(typed);
  if (figure.isLessThan(min)) return { fault: 'minValue' };
  if (figure.isGreaterThan(max)) return { fault: 'maxValue' };
  return { figure };
}

/** "7.5" as "7:30", for companies that write hours so. What is no number stays as it is. */
export function decimalToMinute(hours: string): string {
  if (!/^-?\d*\.?\d+$/.test(hours)) return hours;
  const minutes = Math.round(Math.abs(Number(hours)) * 60);
  return `${hours.startsWith('-') ? '-' : ''}${Math.floor(minutes / 60)}:${`${minutes % 60}`.padStart(2, '0')}`;
}

/** "7:30" as "7.5", to four places, and "38:30:00", as spreadsheets write more than a day; "80 h" as "80". All else stays as it is. */
export function minuteToDecimal(time: string): string {
  const [, sign = '', hours = '0', minutes, seconds = '0'] = /^(-?)(\d*):([0-5]\d)(?::([0-5]\d))?$/.exec(time.trim()) ?? [];
  return minutes === undefined
    ? time.replace(/(\d)\s*h\s*$/i, '$1')
    : `${sign}${Number((Number(hours) + Number(minutes) / 60 + Number(seconds) / 3600).toFixed(4))}`;
}
