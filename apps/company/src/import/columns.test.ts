import { expect, test } from 'vitest';
import { applySavedMapping, guessMapping } from './columns';

const fields = [
  { name: 'locationName', label: 'Name' },
  { name: 'addressLine1', label: 'Street' },
  { name: 'addressLine2', label: 'Suite or floor' },
  { name: 'state', label: 'Estado' },
  { name: 'phone', label: 'Teléfono' },
];

test('A column is matched to one field by its name, and an exact match wins over a similar one', () => {
  const columns = ['Shop name', 'NAME', 'Address', 'ESTADO', 'Telefono 1', 'St'];
  expect(guessMapping(fields, columns)).toEqual({
    locationName: 'NAME',
    addressLine1: 'Address',
    state: 'ESTADO',
    phone: 'Telefono 1',
  });
});

test('Applying a saved mapping reports the columns that the file lacks', () => {
  expect(applySavedMapping({ state: 'Region', phone: 'Tel' }, ['Tel', 'Town'])).toEqual({
    mapping: { phone: 'Tel' },
    missing: ['Region'],
  });
});
