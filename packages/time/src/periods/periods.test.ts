import { expect, test } from 'vitest';
import { companyDay, instantOn } from './periods';

const ohio = {
  TransactionUTCDateTime: '2027-03-09T17:27:00Z',
  TransactionDateTime: '2027-03-09T12:27:00',
};
const guam = {
  TransactionUTCDateTime: '2027-03-09T22:00:00Z',
  TransactionDateTime: '2027-03-10T08:00:00Z',
};

test('The company’s current day follows the time zone of its last punch', () => {
  const beforeMidnightInOhio = Date.parse('2027-03-10T04:59:00Z');
  expect(companyDay(ohio, beforeMidnightInOhio)).toBe('2027-03-09');
  expect(companyDay(ohio, Date.parse('2027-03-10T05:01:00Z'))).toBe('2027-03-10');
  // Some services send this UTC time without a "Z".
  const ohioWithoutZ = { ...ohio, TransactionUTCDateTime: '2027-03-09T17:27:00' };
  expect(companyDay(ohioWithoutZ, beforeMidnightInOhio)).toBe('2027-03-09');
  expect(companyDay(guam, Date.parse('2027-03-09T22:05:00Z'))).toBe('2027-03-10');
});

test('A time on the company’s clock is the same moment in every browser time zone', () => {
  expect(instantOn('2027-03-08T10:00:00', ohio)).toBe('2027-03-08T15:00:00.000Z');
  expect(instantOn('2027-03-09T10:00:00', guam)).toBe('2027-03-09T00:00:00.000Z');
  // Without a punch, the browser's clock is used.
  expect(instantOn('2027-03-08T10:00:00', {})).toBe(new Date('2027-03-08T10:00:00').toISOString());
});
