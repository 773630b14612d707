import { expect, test } from 'vitest';
import { draftOf, formOf } from './posting-form';

test('pay that comes as numbers and a state in small letters are edited like any other', () => {
  const details = { title: 'Baker', salary: { minimumPay: 15.5, maximumPay: 20, payPeriod: 'HOUR' } };
  const form = formOf({ details, state: 'closed' } as never);
  expect(draftOf(form)).toMatchObject({ details: { salary: { minimumPay: '15.5', maximumPay: '20' } }, state: 'CLOSED' });
});

test.each([
  { minimumPay: '', maximumPay: '25', payPeriod: 'HOUR' },
  { minimumPay: '17.3077', maximumPay: 'negotiable', payPeriod: 'HOUR' },
  { minimumPay: '52000' },
])('pay stays as it is stored: %j', (salary) => {
  const details = { title: 'Baker', salary };
  expect(draftOf(formOf({ details } as never)).details.salary).toEqual(salary);
});

test('a job stays on boards that aren’t offered here, and on those of which the service says no more than their names', () => {
  const boards = { CORKBOARD: {}, LINKEDIN: { selected: false }, INDEED: { status: 'PUBLISHED' } };
  expect(draftOf(formOf({ boards } as never)).boards).toEqual(['INDEED', 'CORKBOARD']);
});
