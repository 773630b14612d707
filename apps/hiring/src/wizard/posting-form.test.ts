import { expect, test } from 'vitest';
import { draftOf, formOf } from './posting-form';

test('A job can be edited if the service returns numeric pay and a lowercase state', () => {
  const details = {
    title: 'Baker',
    salary: { minimumPay: 15.5, maximumPay: 20, payPeriod: 'HOUR' },
  };
  const form = formOf({ details, state: 'closed' } as never);
  expect(draftOf(form)).toMatchObject({
    details: { salary: { minimumPay: '15.5', maximumPay: '20' } },
    state: 'CLOSED',
  });
});

test.each([
  { minimumPay: '', maximumPay: '25', payPeriod: 'HOUR' },
  { minimumPay: '17.3077', maximumPay: 'negotiable', payPeriod: 'HOUR' },
  { minimumPay: '52000' },
])('Saves stored pay unchanged: %j', (salary) => {
  const details = { title: 'Baker', salary };
  expect(draftOf(formOf({ details } as never)).details.salary).toEqual(salary);
});

test('Saving a job keeps it on job boards that the portal doesn’t offer or know details of', () => {
  const boards = { CORKBOARD: {}, LINKEDIN: { selected: false }, INDEED: { status: 'PUBLISHED' } };
  expect(draftOf(formOf({ boards } as never)).boards).toEqual(['INDEED', 'CORKBOARD']);
});
