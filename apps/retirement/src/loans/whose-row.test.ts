import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { rels } from '../shared/codes';
import { ownerIn } from './whose-row';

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
  const owner = (payrollEmployeeNumber?: string) =>
    ownerIn(company, { employee: { uniqueId: '1', surname: 'Ruiz', payrollEmployeeNumber } }).then(
      ({ employeeNumber }) => employeeNumber,
      ({ messageGroup }) => messageGroup.messages[0].messageArgs,
    );
  expect(await Promise.all([owner('101'), owner('102'), owner('103'), owner()])).toEqual([
    0,
    ['Ruiz'],
    ['Ruiz'],
    ['Ruiz'],
  ]);
});
