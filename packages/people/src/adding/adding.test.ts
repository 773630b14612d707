import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { addingChoices } from './adding';

test('a company without departments, places and positions can add people, too', async () => {
  signInToSandbox('admin').conditions.add({ body: {}, times: 1 });
  expect(await addingChoices('A10071')).toEqual({ units: [], locations: [], jobTitles: [] });
});
