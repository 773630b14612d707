import { expect, test } from 'vitest';
import type { CustomFieldType, PersonalCustomField } from '../data/records';
import { faultOf, updatesIn, valueIn } from './values';

const field = (dataType: CustomFieldType, known: Partial<PersonalCustomField> = {}) =>
  ({ entityKey: 'CF', name: 'Field', dataType, ...known }) as PersonalCustomField;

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
] as const)('of %s, "%s" has the fault %s', (dataType, value, fault) => {
  expect(faultOf(field(dataType), value)?.[0]).toBe(fault);
});

test('only what is other than it was is sent, and no more places than a figure has', () => {
  const shoes = field('Numeric (0.00)', { defaultNumericValue: 38 } as Partial<PersonalCustomField>);
  expect(valueIn(shoes)).toBe('38');
  expect(updatesIn([shoes], { CF: '38' })).toEqual([]);
  expect(updatesIn([shoes], { CF: '1,038.559' })).toEqual([{ entityKey: 'CF', updatedNumericValue: '1038.55' }]);
  expect(updatesIn([field('Date')], { CF: '2026-03-05' })).toEqual([
    { entityKey: 'CF', updatedDateValue: { year: 2026, month: 3, date: 5 } },
  ]);
});
