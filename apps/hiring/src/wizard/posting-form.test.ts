import { expect, test } from 'vitest';
import type { JobPosting } from '../records';
import { draftOf, formOf } from './posting-form';

test('pay that comes as numbers and a state in small letters are edited like any other', () => {
  const details = { title: 'Baker', salary: { minimumPay: 15.5, maximumPay: 20, payPeriod: 'HOUR' } };
  const form = formOf({ details, state: 'closed' } as unknown as JobPosting);
  expect(draftOf(form)).toMatchObject({ details: { salary: { minimumPay: '15.5', maximumPay: '20' } }, state: 'CLOSED' });
});

test('of pay only its upper end may be known', () => {
  const details = { title: 'Baker', salary: { minimumPay: '', maximumPay: '25', payPeriod: 'HOUR' } };
  const once = draftOf(formOf({ details } as unknown as JobPosting));
  expect(once.details.salary).toEqual(details.salary);
});
