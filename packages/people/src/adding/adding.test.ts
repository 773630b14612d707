import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { addingChoices } from './adding';

test('Employees can be added in a company without departments, locations and positions', async () => {
  signInToSandbox('admin').conditions.add({ body: {}, times: 1 });
  expect(await addingChoices('A10071')).toEqual({ units: [], locations: [], jobTitles: [] });
});
