import { expect, test } from 'vitest';
import type { PersonResource } from '../records/records';
import { nameOf, personIn } from './person';

const worker = { caid: 'A', weid: 'W1', workerId: '1' };

test.each<[string, Partial<PersonResource>, string]>([
  [
    'legal names',
    { worker: { ...worker, name: { givenName: 'Marisol', familyName: 'Alvarez' } } },
    'Marisol Alvarez',
  ],
  [
    'the same names in other fields',
    { worker: { ...worker, name: { firstName: 'Marisol', lastName: 'Alvarez' } } },
    'Marisol Alvarez',
  ],
  [
    'a name by which they want to be called',
    {
      worker: {
        ...worker,
        name: { givenName: 'Marisol', familyName: 'Alvarez', displayFirstName: 'Mari' },
      },
    },
    'Mari Alvarez',
  ],
  [
    'a user who doesn’t work there',
    { user: { ueid: 'U1', firstName: 'Nora', lastName: 'Okafor' } },
    'Nora Okafor',
  ],
  ['no name', { worker }, ''],
])('Finds a person’s name when the service returns %s', (_, resource, name) => {
  expect(nameOf(personIn({ caid: 'A', ...resource })!.names)).toBe(name);
});
