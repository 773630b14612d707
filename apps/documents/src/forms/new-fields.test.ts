import type { FieldData } from '@vandrel/pdf/fields';
import { guardedFieldRights } from '@vandrel/people/codes';
import { omit } from 'es-toolkit';
import { expect, test } from 'vitest';
import { factsOfFields } from './facts';
import { elementIdOf, type FieldToAdd, longestFieldName, newFieldData } from './new-fields';

const options = { hasSecondSigner: false };
/** Adds a field several times, and returns the names. */
function namesAfterAdding(field: FieldToAdd, times: number) {
  const fields: FieldData[] = [];
  for (let count = 0; count < times; count += 1) fields.push(newFieldData(field, fields, options));
  return fields.map(({ name }) => name);
}

test('Each new form field gets a unique name that isn’t too long', () => {
  expect(namesAfterAdding({ kind: 'text' }, 2)).toEqual(['Text Field 1', 'Text Field 2']);
  const long = 'What you would like to wear at work';
  const names = namesAfterAdding({ kind: 'custom', field: { entityKey: 'CF', name: long } }, 3);
  expect(new Set(names).size).toBe(3);
  expect(names.every((name) => name!.length <= longestFieldName)).toBe(true);
});

test('The id of a form field is its name in plain letters, digits and hyphens', () => {
  expect(elementIdOf('Text Field 3')).toBe('text-field-3');
  expect(elementIdOf('Niño’s «name»')).toBe('ninos-name');
  expect(elementIdOf('???')).toBe('field');
});

test.each([
  ['PAY_RATE_1', ['V1_PAYRATE_SALARY_AMOUNTS']],
  ['PAY_RATE_2', ['V1_PAYRATE_SALARY_AMOUNTS']],
  ['TAXPAYER_ID_MASKED', [guardedFieldRights.taxId]],
  ['FULL_NAME', []],
])(
  'A form with the field %s requires the right to see that data, even if the form is older',
  (id, guards) => {
    const field = newFieldData({ kind: 'personal', id }, [], options);
    expect(factsOfFields([field]).securityGuids).toEqual(guards);
    expect(factsOfFields([omit(field, ['securityGuid'])]).securityGuids).toEqual(guards);
  },
);
