import { expect, test, vi } from 'vitest';
import { create, MASKS, tokens, withMask, withReplacement } from './formatters';

const noon = new Date(2024, 1, 9, 12, 5);
const plain = (text: string) => text.replace(/\s/g, ' ');

test.each([
  {
    locale: 'en',
    date: '2/9/2024',
    time: '12:05 PM',
    number: '1,234.5',
    money: '$1,234.50',
    all: 'Ana, Eva, and 3',
    any: 'Ana, Eva, or 3',
  },
  {
    locale: 'es',
    date: '9/2/2024',
    time: '12:05',
    number: '1234,5',
    money: '1234,50 US$',
    all: 'Ana, Eva y 3',
    any: 'Ana, Eva o 3',
  },
])(
  'Formats dates, times, numbers, money and lists in the locale $locale',
  ({ locale, date, time, number, money, all, any }) => {
    const format = create({ locale });
    expect(format.toDate(noon)).toBe(date);
    expect(plain(format.toTime(noon))).toBe(time);
    expect(format.toNumber(1234.5)).toBe(number);
    expect(plain(format.toCurrency(1234.5))).toBe(money);
    expect(format.toList(['Ana', 'Eva', 3])).toBe(all);
    expect(format.toList(['Ana', 'Eva', 3], false)).toBe(any);
    expect(format.toList()).toBe('');
    const joined = (parts: { value: string }[]) => parts.map((part) => part.value).join('');
    expect(joined(format.toDateParts(noon))).toBe(date);
    expect(plain(joined(format.toTimeParts(noon)))).toBe(time);
    expect(joined(format.toNumberParts(1234.5))).toBe(number);
  },
);

test('Missing values are formatted as empty text', () => {
  const { toDate, toTime, toNumber, toCurrency, toRelativeDateTime, toDigits } = create();
  const none = [undefined, null];
  expect(
    none
      .flatMap((value) =>
        [toDate, toTime, toNumber, toCurrency, toDigits].map((write) => write(value)),
      )
      .join(''),
  ).toBe('');
  expect(toRelativeDateTime(undefined, 0)).toBe('');
  expect(toRelativeDateTime(0, null)).toBe('');
});

test('The given settings override the default formats', () => {
  const format = create({
    currencyOptions: { currency: 'CAD' },
    timeOptions: { timeStyle: 'medium' },
    relativeOptions: { numeric: 'always' },
  });
  expect(format.toCurrency(1)).toBe('CA$1.00');
  expect(plain(format.toTime(noon))).toBe('12:05:00 PM');
  expect(format.toRelativeDateTime(0, 86_400_000)).toBe('in 1 day');
  expect(() => create({ locale: 'no locale' })).toThrow(RangeError);
});

const second = 1000;
const hour = 3_600_000;
const day = 86_400_000;
test.each([
  [0, 'now', 'ahora'],
  [-1.5 * second, '1 second ago', 'hace 1 segundo'],
  [59.4 * second, 'in 59 seconds', 'dentro de 59 segundos'],
  [-90 * second, '1 minute ago', 'hace 1 minuto'],
  [hour - 1, 'in 60 minutes', 'dentro de 60 minutos'],
  [hour, 'in 1 hour', 'dentro de 1 hora'],
  [-day, 'yesterday', 'ayer'],
  [6 * day, 'in 6 days', 'dentro de 6 días'],
  [7 * day, 'next week', 'la próxima semana'],
  [-61 * day, '2 months ago', 'hace 2 meses'],
  [-366 * day, 'last year', 'el año pasado'],
  [36_525 * day, 'in 100 years', 'dentro de 100 años'],
])(
  'A time %d ms from now is "%s" in English and "%s" in Spanish',
  (difference, english, spanish) => {
    expect(create().toRelativeDateTime(noon, noon.getTime() + difference)).toBe(english);
    expect(
      create({ locale: 'es' }).toRelativeDateTime(noon.toISOString(), noon.getTime() + difference),
    ).toBe(spanish);
  },
);

test('Relative times reject an invalid date, and have English text if the browser can’t format them', () => {
  expect(() => create().toRelativeDateTime('soon', 0)).toThrow(RangeError);
  const { RelativeTimeFormat } = Intl;
  try {
    Object.assign(Intl, { RelativeTimeFormat: undefined });
    const format = create({ locale: 'es' });
    expect([hour, -3 * day, 0].map((offset) => format.toRelativeDateTime(0, offset))).toEqual([
      '1 hour',
      '-3 days',
      '0 seconds',
    ]);
  } finally {
    Object.assign(Intl, { RelativeTimeFormat });
  }
});

test.each([
  ['(801) 555-0142', '8015550142'],
  [12.5, '125'],
  ['none', ''],
])('The digits of %s are %s', (value, digits) => expect(create().toDigits(value)).toBe(digits));

const digit = tokens([['0', (character) => /\d/.test(character)]]);
test.each([
  ['00-00', '1234', '12-34'],
  ['00-00', '12a34', '12-3'],
  ['00-00', '', ''],
  ['(00)', '12', '(12'],
  ['(00)', '12345', '(12)'],
  ['\\0-00', '12', '0-12'],
  ['0\\\\0', '12', '1\\2'],
  ['no token', '12', 'no token'],
])('The mask %s formats "%s" as "%s"', (mask, text, masked) => {
  expect(withMask(String, digit(mask))(text)).toBe(masked);
});

test('The predefined mask accepts digits and the letters of any alphabet', () => {
  expect(withMask(String, MASKS.AlphaNumeric('##-##'))('ñ1?z')).toBe('ñ1-z');
});

test('tokens() throws if it doesn’t get a list of pairs', () => {
  expect(() => tokens(['0'] as never)).toThrow('Must pass array of arrays to tokens method.');
});

test('withReplacement replaces every match in the formatted text', () => {
  const { toNumber } = create();
  expect(withReplacement(toNumber, /,/, ' ')(1234567)).toBe('1 234 567');
  expect(withReplacement(toNumber, ',', '.')(1234567)).toBe('1.234.567');
  const replace = vi.fn((match: string, position: number) => `${match}${position}`);
  expect(withReplacement(toNumber, /(,)/, replace)(1234567)).toBe('1,1234,5567');
});
