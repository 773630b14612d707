import type { CheckStubRecord } from '@vandrel/payroll/records';
import { expect, test } from 'vitest';
import { payeeName, withNamesakes } from './payees';

test('the checks of two people of one name are told apart by their numbers', () => {
  const stub = (workerId: string, workerNameFirst: string) =>
    ({ payee: { workerId, workerRefNbr: `10${workerId}`, workerNameFirst, workerNameLast: 'Haas' } }) as CheckStubRecord;
  const rows = withNamesakes([stub('7', 'Luca'), stub('8', 'Ana'), stub('8', 'Ana'), stub('9', 'Luca')]);
  expect(rows.map(payeeName)).toEqual(['Haas, Luca (107)', 'Haas, Ana', 'Haas, Ana', 'Haas, Luca (109)']);
});
