import { expect, test } from 'vitest';
import type { CustomFieldType, PersonalCustomField } from '../data/records';
import { faultOf, shownNumber, updatesIn, valueIn } from './values';

const field = (dataType: CustomFieldType, known: Partial<PersonalCustomField> = {}) => ({
  entityKey: 'CF',
  name: 'Field',
  dataType,
  ...known,
});

test.each([
  ['Date', '1799-12-31', 'documents.values.year'],
  ['Date', '1800-01-01', undefined],
  ['Date', '4712-12-31', undefined],
  ['Date', '4713-01-01', 'documents.values.year'],
  ['Date', '2026-02-30', 'documents.values.date'],
  ['Numeric (0.00)', 'many', 'documents.values.number'],
  ['Numeric (0.00)', '999,999,999,999.99', undefined],
  ['Numeric (0.00)', '1000000000000', 'documents.values.most'],
  ['Text', ' ', 'documents.values.missing'],
  ['Dropdown', '', 'documents.values.notChosen'],
] as const)(
  'In a field of the type %s, the value "%s" has the fault %s',
  (dataType, value, fault) => {
    expect(faultOf(field(dataType), value)?.text).toBe(fault);
  },
);

test('Only changed values are sent, with no more decimals than the field allows', () => {
  const shoes = field('Numeric (0.00)', { defaultNumericValue: 38 });
  expect(valueIn(shoes)).toBe('38');
  const before = [{ CF: '38' }];
  expect(updatesIn([shoes], { CF: '38' }, before)).toEqual([]);
  expect(updatesIn([shoes], { CF: '1,038.559' }, before)).toEqual([
    { entityKey: 'CF', updatedNumericValue: '1038.55' },
  ]);
  expect(updatesIn([field('Date')], { CF: '2026-03-05' }, [{ CF: '' }])).toEqual([
    { entityKey: 'CF', updatedDateValue: { year: 2026, month: 3, date: 5 } },
  ]);
});

test.each([
  ['Numeric (0.0000)', '1234.5', '1,234.5000'],
  ['Numeric (0.00)', '-0012345.678', '-12,345.67'],
  ['Numeric (0.00)', '.5', '0.50'],
  ['Numeric', '1000000.0', '1,000,000'],
  ['Numeric', '7.5', '7.5'],
  ['Numeric (0.00)', '', ''],
  ['Numeric (0.00)', 'many', 'many'],
] as const)(
  'In a field of the type %s, the value "%s" is shown as "%s"',
  (dataType, value, shown) => {
    expect(shownNumber(dataType, value)).toBe(shown);
  },
);
