import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { beforeEach, expect, test } from 'vitest';
import { sponsorshipPlans } from './codes';
import { inMilliseconds } from './job-board-service';
import {
  addressPatterns,
  emptyJob,
  type JobForm,
  payFault,
  prepareBudgetDetails,
  prepareJobDetails,
} from './job-form';
import { sponsorshipText } from './sponsorship';

const paying = (minimumPay: string, maximumPay = ''): JobForm => ({
  ...emptyJob(),
  hasSalary: true,
  minimumPay,
  maximumPay,
});
const { daily, monthly } = sponsorshipPlans;

test.each([
  [paying('15.00', '15.00'), { payPeriod: 'HOUR', minimumPay: '15.00' }],
  [paying('$1,200', '1,450.75'), { payPeriod: 'HOUR', minimumPay: '1200', maximumPay: '1450.75' }],
  [paying('15', '15.00'), { payPeriod: 'HOUR', minimumPay: '15' }],
  [{ ...paying('15'), hasSalary: false }, undefined],
])('Sends the exact salary of a job (case %#)', (form, salary) => {
  expect(prepareJobDetails(form, 'Juniper').salary).toEqual(salary);
});

test.each([
  ['abc', '', 'parse', undefined],
  ['15.005', '', 'parse', undefined],
  ['0', '', 'zero', undefined],
  ['20', '15', undefined, 'gt'],
  ['15', '15.00', undefined, undefined],
])('Validates a pay range from %s to %s', (lowest, highest, ...faults) => {
  const form = paying(lowest, highest);
  expect([
    payFault(form, 'minimumPay', 'maximumPay'),
    payFault(form, 'maximumPay', 'maximumPay'),
  ]).toEqual(faults);
});

test.each([
  ['EMAIL', 'jobs@juniper', false],
  ['EMAIL', "o'neil+jobs@juniper.example", true],
  ['URL', 'juniper.example', false],
  ['URL', 'HTTPS://juniper.example', false],
  ['URL', 'https://j', true],
] as const)('by %s: %s', (method, address, isRight) => {
  // Browsers read the pattern of an input like this.
  expect(new RegExp(`^(?:${addressPatterns[method]})$`, 'v').test(address)).toBe(isRight);
});

test('A sponsorship amount is sent as a plain number, and an end date only if there is one', () => {
  expect(
    prepareBudgetDetails({ jobSponsorship: { amount: '$1,500', plan: daily, endDate: '' } }),
  ).toEqual({
    amount: '1500.00',
    plan: daily,
  });
  const { endDate } = prepareBudgetDetails({
    jobSponsorship: { amount: '25', plan: monthly, endDate: '2027-07-01' },
  });
  expect(endDate).toMatch(/^2027-0[67]-\d\dT\d\d:\d\d:00Z$/);
  expect(new Date(endDate!)).toEqual(new Date(2027, 6, 1));
  expect(prepareBudgetDetails({})).toEqual({});
});

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'es' }));
test.each([
  [{ plan: monthly, amount: '1450.50' }, '$1,450.50/jobs.plan.MONTHLY'],
  [
    { plan: 'daily', amount: '25.00', endDate: '2027-03-05T12:00:00Z' },
    '$25.00/jobs.plan.DAILY (3/5/2027)',
  ],
  [
    { plan: 'daily', amount: '25.00', endDate: '2027-03-05T00:00:00Z' },
    '$25.00/jobs.plan.DAILY (3/5/2027)',
  ],
  [{ plan: 'CLICKS', amount: '0.35' }, ''],
  [{}, ''],
])('Describes the sponsorship %j as “%s”', (budget, words) => {
  expect(sponsorshipText((key, ...given) => `${given[0] ?? key}`, budget)).toBe(words);
});

test.each([1_735_689_600_000, 638_712_864_000_000_000])(
  'A posting date in milliseconds or in ticks is read as the same day: %d',
  (ticks) => {
    expect(new Date(inMilliseconds(ticks)).toISOString()).toBe('2025-01-01T00:00:00.000Z');
  },
);
