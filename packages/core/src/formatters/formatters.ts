import { error } from '../errors/errors';
import { globalPattern } from '../global-pattern/global-pattern';

export interface FormatterOptions {
  locale?: string;
  dateOptions?: Intl.DateTimeFormatOptions;
  timeOptions?: Intl.DateTimeFormatOptions;
  numberOptions?: Intl.NumberFormatOptions;
  currencyOptions?: Intl.NumberFormatOptions;
  listOptions?: Intl.ListFormatOptions;
  relativeOptions?: Intl.RelativeTimeFormatOptions;
}

const DAY = 86_400_000;
const SECOND = { unit: 'second', length: 1000 } as const;
/** The units of relative times, with their lengths in milliseconds. */
const UNITS: { unit: Intl.RelativeTimeFormatUnit; length: number }[] = [
  { unit: 'year', length: 365.25 * DAY },
  { unit: 'month', length: (365.25 * DAY) / 12 },
  { unit: 'week', length: 7 * DAY },
  { unit: 'day', length: DAY },
  { unit: 'hour', length: DAY / 24 },
  { unit: 'minute', length: 60_000 },
  SECOND,
];

type Maybe<T> = T | undefined | null;
/**
 * Checks for missing values first: a date format would use the current time for them, and a number
 * format would return "NaN".
 */
const isThere = <T>(value: Maybe<T>): value is T => value !== undefined && value !== null;

/**
 * Creates functions that format values for one language. They return an empty string for missing
 * values. Creating a formatter is slow, so create it once and reuse it.
 */
export function create({ locale = 'en', ...options }: FormatterOptions = {}) {
  installRelativeTimeFormat();
  const date = new Intl.DateTimeFormat(locale, options.dateOptions);
  const time = new Intl.DateTimeFormat(locale, { timeStyle: 'short', ...options.timeOptions });
  const number = new Intl.NumberFormat(locale, options.numberOptions);
  const currency = new Intl.NumberFormat(locale, {
    style: 'currency',
    currency: 'USD',
    ...options.currencyOptions,
  });
  const relative = new Intl.RelativeTimeFormat(locale, {
    numeric: 'auto',
    ...options.relativeOptions,
  });

  /**
   * Returns the time from `base` to `offset` in the largest unit that fits, such as "tomorrow" or
   * "2 weeks ago".
   */
  function toRelativeDateTimeParts(
    base: Maybe<Date | number | string>,
    offset: Maybe<Date | number | string>,
  ) {
    if (!isThere(base) || !isThere(offset)) return [];
    const difference = milliseconds(offset) - milliseconds(base);
    const { unit, length } = UNITS.find((one) => Math.abs(difference) >= one.length) ?? SECOND;
    return relative.formatToParts(Math.round(difference / length), unit);
  }

  return {
    toDate: (value: Maybe<Date | number>) => (isThere(value) ? date.format(value) : ''),
    toDateParts: (value: Maybe<Date | number>) => (isThere(value) ? date.formatToParts(value) : []),
    toTime: (value: Maybe<Date | number>) => (isThere(value) ? time.format(value) : ''),
    toTimeParts: (value: Maybe<Date | number>) => (isThere(value) ? time.formatToParts(value) : []),
    toNumber: (value: Maybe<number>) => (isThere(value) ? number.format(value) : ''),
    toNumberParts: (value: Maybe<number>) => (isThere(value) ? number.formatToParts(value) : []),
    toCurrency: (value: Maybe<number>) => (isThere(value) ? currency.format(value) : ''),
    /** Returns "a, b, and c", or "a, b, or c" if `all` is false. */
    toList: (items: readonly unknown[] = [], all = true) =>
      new Intl.ListFormat(locale, {
        type: all ? 'conjunction' : 'disjunction',
        ...options.listOptions,
      }).format(items.map(String)),
    toDigits: (value: unknown) => String(value ?? '').replace(/\D/g, ''),
    toRelativeDateTimeParts,
    toRelativeDateTime: (...dates: Parameters<typeof toRelativeDateTimeParts>) =>
      toRelativeDateTimeParts(...dates)
        .map((part) => part.value)
        .join(''),
  };
}

export type Formatter = ReturnType<typeof create>;

/** Converts to ISO text first, because `toISOString` throws for an invalid date. */
const milliseconds = (date: Date | number | string) => Date.parse(new Date(date).toISOString());

/**
 * Adds `Intl.RelativeTimeFormat` where the browser lacks it. The replacement returns simple English
 * texts.
 */
function installRelativeTimeFormat() {
  const formatToParts = (value: number, unit: string) => [
    { type: 'literal', value: `${value} ${unit}${value === 1 ? '' : 's'}` },
  ];
  (Intl as { RelativeTimeFormat?: unknown }).RelativeTimeFormat ??= class {
    formatToParts = formatToParts;
    format = (value: number, unit: string) => formatToParts(value, unit)[0]?.value;
  };
}

export interface Mask {
  readonly mask: string;
  test(token: string, character: string): boolean;
  /**
   * Returns a regular expression that finds the next token. Group 1 is the literal text before it,
   * group 2 is the token.
   */
  rxToken(): RegExp;
}
export type MaskFactory = (mask: string) => Mask;

/**
 * Defines the tokens of a mask. Each token stands for one character of the input. A backslash
 * before a token makes it literal text.
 */
export function tokens(
  pairs: [token: string, accepts: (character: string) => boolean][],
): MaskFactory {
  if (!Array.isArray(pairs) || !pairs.every((pair) => Array.isArray(pair)))
    throw error('Must pass array of arrays to tokens method.');
  const accepts = new Map(pairs);
  const characters = [...accepts.keys()].join('').replace(/[\\\]^-]/g, '\\$&');
  return (mask) => ({
    mask,
    test: (token, character) => Boolean(accepts.get(token)?.(character)),
    rxToken: () => new RegExp(`((?:\\\\.|[^\\\\${characters}])*)([${characters}])`, 'gsy'),
  });
}

export const MASKS = {
  AlphaNumeric: tokens([['#', (character) => /^[\p{L}\p{Nd}]$/u.test(character)]]),
};

type TextFunction<Values extends unknown[]> = (...values: Values) => string;

/**
 * Applies a mask to the text of a formatter: the mask "00-00" changes "1234" to "12-34". Characters
 * that their token doesn't allow are left out.
 */
export function withMask<Values extends unknown[]>(
  formatter: TextFunction<Values>,
  mask: Mask,
): TextFunction<Values> {
  const literal = (text: string) => text.replace(/\\(.?)/gs, '$1');
  return (...values) => {
    const token = mask.rxToken();
    let position = 0;
    let masked = '';
    for (const character of formatter(...values)) {
      const found = token.exec(mask.mask);
      if (!found) return masked + literal(mask.mask.slice(position));
      const [, before = '', symbol = ''] = found;
      masked += literal(before);
      if (mask.test(symbol, character)) masked += character;
      position = token.lastIndex;
    }
    return masked;
  };
}

export function withReplacement<Values extends unknown[]>(
  formatter: TextFunction<Values>,
  pattern: string | RegExp,
  replacement: string | ((match: string, position: number) => string),
): TextFunction<Values> {
  const every = globalPattern(pattern);
  return (...values) => {
    const text = formatter(...values);
    if (typeof replacement === 'string') return text.replaceAll(every, replacement);
    return text.replaceAll(every, (match, ...details) =>
      replacement(match, details.find(Number.isInteger)),
    );
  };
}
