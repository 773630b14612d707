import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { holderOf, loadHolders } from './position-workers';

const partyName = { firstName: 'Ana', lastName: 'Ruiz' };
test.each([
  [{ partyName, employeeId: '7' }, 'Ruiz, Ana'],
  [{ companyName: 'Ovens Inc.', contractorId: 'C1' }, 'Ovens Inc.'],
  [{ partyName, contractorId: '', employeeId: '7' }, undefined],
  [{ partyName: { firstName: 'Ana', lastName: '' }, employeeId: '7' }, undefined],
])('The name of the worker %j is %s', (demographics, name) => {
  const holder = holderOf({ partyID: 'W1', workerInfo: { demographics } });
  expect(holder?.name).toBe(name);
});

test('A position without employees returns an empty list, but other errors are reported', async () => {
  const { conditions } = signInToSandbox('admin');
  expect(await loadHolders('A10071', 'W999')).toEqual([]);
  conditions.add({ address: '/positions/', status: 500 });
  await expect(loadHolders('A10071', 'W999')).rejects.toThrow();
});

test('The only employee in a position is found even if the service sends a record instead of a list', async () => {
  const { conditions } = signInToSandbox('admin');
  const baker = [{ id: 'W1004', name: 'Eriksen, Tove', number: '105' }];
  expect(await loadHolders('A10071', 'W4')).toEqual(baker);
  conditions.add({ address: '/positions/', inOtherForms: true });
  expect(await loadHolders('A10071', 'W4')).toEqual(baker);
});
