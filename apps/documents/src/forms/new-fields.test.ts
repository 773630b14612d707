import type { FieldData } from '@vandrel/pdf/fields';
import { expect, test } from 'vitest';
import { dataFor, elementIdOf, longestFieldName, type Wish } from './new-fields';

const namesOf = (wish: Wish, times: number) => {
  const fields: FieldData[] = [];
  for (let at = 0; at < times; at += 1) fields.push(dataFor(wish, fields, false));
  return fields.map(({ name }) => name);
};

test('each field has a name of its own, which is never too long', () => {
  expect(namesOf({ kind: 'text' }, 2)).toEqual(['Text Field 1', 'Text Field 2']);
  const long = 'What you would like to wear at work';
  const names = namesOf({ kind: 'custom', field: { entityKey: 'CF', name: long } }, 3);
  expect(new Set(names).size).toBe(3);
  expect(names.every((name) => name!.length <= longestFieldName)).toBe(true);
});

test('other services know a field by a plain name', () => {
  expect(['Text Field 3', 'Niño’s «name»', '???'].map((name) => elementIdOf(name))).toEqual(['text-field-3', 'ninos-name', 'field']);
});
