import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { rels } from '../shared/codes';
import { loadOwner } from './whose-row';

test('A row belongs to the employee with its number, and to nobody if the number is missing or not unique', async () => {
  vi.stubGlobal('location', new URL('http://localhost'));
  const numbers = ['101', '102', '102', undefined];
  const retirementWorkers = numbers.map((payrollEmployeeNumber, employeeNumber) => ({
    employeeNumber,
    payrollEmployeeNumber,
  }));
  signInToSandbox('admin').conditions.add({
    address: '/people',
    body: { content: { retirementWorkers } },
  });
  const company = {
    companyId: 1,
    companyName: 'Bakery',
    links: [{ rel: rels.workers, href: '/retirement-rem/people' }],
  };
  const ownerOf = (payrollEmployeeNumber?: string) =>
    loadOwner(company, { employee: { uniqueId: '1', surname: 'Ruiz', payrollEmployeeNumber } });
  expect(await ownerOf('101')).toMatchObject({ employeeNumber: 0 });
  for (const number of ['102', '103', undefined])
    await expect(ownerOf(number)).rejects.toMatchObject({
      messageGroup: { messages: [{ messageArgs: ['Ruiz'] }] },
    });
});
