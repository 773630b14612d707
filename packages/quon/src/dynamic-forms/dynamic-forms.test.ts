import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { beforeEach, expect, test } from 'vitest';
import { findValueDFS } from './answers';
import { formatFieldValue } from './field-value';
import { asValidators } from './rules';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'es' }));

test.each([
  ['TEL_GROUPING', '5551234567', '(555) 123-4567'],
  ['DATE_QUESTION', '2026-03-07', '03/07/2026'],
  ['DATE_QUESTION', '3/7/2026', '03/07/2026'],
  ['DATE_QUESTION', 'soon', 'soon'],
  ['ZIP_QUESTION_2', '123456789', '12345-6789'],
  ['ZIP_QUESTION', '12345', '12345'],
  ['CURRENCY_QUESTION', ' 1234.5 USD', '$1,234.50'],
  ['CURRENCY_QUESTION', '-$2', '-$2.00'],
  ['CURRENCY_QUESTION', 'none', ''],
  ['CURRENCY_QUESTION', '12345678901234567.89', '$12,345,678,901,234,567.89'],
  ['INTEGER_QUESTION_3', '1234567', '1,234,567'],
  ['INTEGER_QUESTION', '12345678901234567', '12,345,678,901,234,567'],
  ['INTEGER_QUESTION', 'abc', ''],
  ['TEXT_QUESTION', '  as it is ', 'as it is'],
  ['TEXT_QUESTION', undefined, ''],
])(
  'A field of type %s shows "%s" as "%s", and formatting it again changes nothing',
  (type, text, shown) => {
    expect(formatFieldValue(type, text)).toBe(shown);
    expect(formatFieldValue(type, shown)).toBe(shown);
  },
);

const answers = {
  first: { KEY: '' },
  'cr(1)': { KEY: 'chosen', CHOICE: 'A' },
  rows: { 'mr(1)': { KEY: 'row 1', ROW: 'A' }, 'mr(2)': { KEY: 'row 2', ROW: 'B' } },
  last: { KEY: 'Y', ZERO: 0 },
};
test.each([
  { found: 'the first answer that is not empty', key: 'KEY', expected: 'Y' },
  { found: 'an answer in the chosen branch', key: 'KEY', chosen: 'cr(1)', expected: 'chosen' },
  { found: 'nothing in other branches', key: 'CHOICE', chosen: 'cr(2)', expected: null },
  { found: 'an answer in a selected row', key: 'KEY', repeats: ['rows.mr(2)'], expected: 'row 2' },
  {
    found: 'an answer in the row of the field',
    key: 'ROW',
    repeats: 'section.rows.mr(2).FIELD',
    expected: 'B',
  },
  { found: 'nothing in rows that are not selected', key: 'ROW', expected: null },
  { found: 'nothing if all answers are empty', key: 'ZERO', expected: null },
])('findValueDFS finds $found', ({ key, repeats, chosen, expected }) => {
  expect(findValueDFS(answers, key, repeats, chosen)).toBe(expected);
});

test('An empty answer is found as empty text, and a missing answer as null', () => {
  expect(findValueDFS({ KEY: 0, below: { KEY: 'Y' } }, 'KEY')).toBe('');
  expect(findValueDFS('KEY', 'KEY')).toBe(null);
  expect(findValueDFS(undefined, 'KEY')).toBe(null);
  expect(findValueDFS({}, 'toString')).toBe(null);
});

test('Converts the rules of a question in order: single rules, the digit limit, then all patterns', () => {
  const rules = {
    pattern1: ['^\\d', 'A digit first'],
    required: ['true', 'Needed'],
    pattern2: ['\\d$', 'A digit last'],
  } as const;
  const required = { type: 'required', compValue: 'true', message: 'Needed' };
  const patterns = {
    type: 'pattern',
    compValues: ['^\\d', '\\d$'],
    messages: ['A digit first', 'A digit last'],
  };
  const digits = {
    type: 'maxDigits',
    compValue: '13',
    message: 'Must be 15 digits or less, including 2 decimal places',
  };
  const plain = { stripNumeralFormat: false };
  expect(asValidators('CURRENCY_QUESTION_2', rules)).toEqual([
    { ...required, ...plain },
    { ...digits, ...plain },
    { ...patterns, ...plain },
  ]);
  const isCalculated = true;
  expect(asValidators('CURRENCY_QUESTION', rules, isCalculated)).toEqual([
    { ...required, ...plain },
    { ...patterns, ...plain },
  ]);
  const onlyRequired = { required: rules.required };
  expect(asValidators('INTEGER_QUESTION', onlyRequired)).toEqual([
    { ...required, stripNumeralFormat: true },
  ]);
  expect(asValidators('INTEGER_QUESTION_2', onlyRequired)).toEqual([{ ...required, ...plain }]);
  expect(asValidators('TEXT_QUESTION')).toEqual([]);
});
