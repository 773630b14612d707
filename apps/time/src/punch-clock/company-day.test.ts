import { expect, test } from 'vitest';
import { companyDay } from './company-day';

test('the last punch tells which day it is at the company', () => {
  const ohio = { TransactionUTCDateTime: '2027-03-09T17:27:00Z', TransactionDateTime: '2027-03-09T12:27:00' };
  expect(companyDay(ohio, Date.parse('2027-03-10T04:59:00Z'))).toBe('2027-03-09');
  expect(companyDay(ohio, Date.parse('2027-03-10T05:01:00Z'))).toBe('2027-03-10');
  const guam = { TransactionUTCDateTime: '2027-03-09T22:00:00Z', TransactionDateTime: '2027-03-10T08:00:00Z' };
  expect(companyDay(guam, Date.parse('2027-03-09T22:05:00Z'))).toBe('2027-03-10');
});
