import { expect, test } from 'vitest';
import { applySavedMapping, guessMapping } from './columns';

const fields = [
  { name: 'locationName', label: 'Name' },
  { name: 'addressLine1', label: 'Street' },
  { name: 'addressLine2', label: 'Suite or floor' },
  { name: 'state', label: 'Estado' },
  { name: 'phone', label: 'Teléfono' },
];

test('a column is guessed by its name, and holds one field: one that is called the same comes before those nearly so', () => {
  const columns = ['Shop name', 'NAME', 'Address', 'ESTADO', 'Telefono 1', 'St'];
  expect(guessMapping(fields, columns)).toEqual({ locationName: 'NAME', addressLine1: 'Address', state: 'ESTADO', phone: 'Telefono 1' });
});

test('a saved mapping tells which of its columns a file lacks', () => {
  expect(applySavedMapping({ state: 'Region', phone: 'Tel' }, ['Tel', 'Town'])).toEqual({ mapping: { phone: 'Tel' }, missing: ['Region'] });
});
