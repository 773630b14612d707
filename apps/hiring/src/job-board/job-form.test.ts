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

const jobWithPay = (minimumPay: string, maximumPay = ''): JobForm => ({
  ...emptyJob(),
  hasSalary: true,
  minimumPay,
  maximumPay,
});
const { daily, monthly } = sponsorshipPlans;

test.each([
  { from: '15.00', to: '15.00', salary: { minimumPay: '15.00' } },
  { from: '15', to: '15.00', salary: { minimumPay: '15' } },
  { from: '$1,200', to: '1,450.75', salary: { minimumPay: '1200', maximumPay: '1450.75' } },
])('Sends the exact pay of a job from $from to $to', ({ from, to, salary }) => {
  const job = prepareJobDetails(jobWithPay(from, to), 'Juniper');
  expect(job.salary).toEqual({ payPeriod: 'HOUR', ...salary });
});

test('Sends no pay if the user doesn’t want to show it', () => {
  const form = { ...jobWithPay('15'), hasSalary: false };
  expect(prepareJobDetails(form, 'Juniper').salary).toBeUndefined();
});

test.each([
  { from: 'abc', to: '', minimumFault: 'parse' },
  { from: '15.005', to: '', minimumFault: 'parse' },
  { from: '0', to: '', minimumFault: 'zero' },
  { from: '20', to: '15', maximumFault: 'gt' },
  { from: '15', to: '15.00' },
])('Validates a pay range from “$from” to “$to”', ({ from, to, minimumFault, maximumFault }) => {
  const form = jobWithPay(from, to);
  expect(payFault(form, 'minimumPay', 'maximumPay')).toBe(minimumFault);
  expect(payFault(form, 'maximumPay', 'maximumPay')).toBe(maximumFault);
});

test.each([
  ['EMAIL', 'jobs@juniper', false],
  ['EMAIL', "o'neil+jobs@juniper.example", true],
  ['URL', 'juniper.example', false],
  ['URL', 'HTTPS://juniper.example', false],
  ['URL', 'https://j', true],
] as const)('To apply by %s, “%s” is a valid address: %s', (method, address, isValid) => {
  // Browsers read the pattern of an input like this.
  expect(new RegExp(`^(?:${addressPatterns[method]})$`, 'v').test(address)).toBe(isValid);
});

test('A sponsorship amount is sent as a plain number, and an end date only if there is one', () => {
  const withoutEnd = { amount: '$1,500', plan: daily, endDate: '' };
  expect(prepareBudgetDetails({ jobSponsorship: withoutEnd })).toEqual({
    amount: '1500.00',
    plan: daily,
  });
  const withEnd = { amount: '25', plan: monthly, endDate: '2027-07-01' };
  const { endDate } = prepareBudgetDetails({ jobSponsorship: withEnd });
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
])('Describes the sponsorship %j as “%s”', (budget, expected) => {
  // Shows the argument of a text, or else its key.
  const text = (key: string, ...args: unknown[]) => `${args[0] ?? key}`;
  expect(sponsorshipText(text, budget)).toBe(expected);
});

test.each([1_735_689_600_000, 638_712_864_000_000_000])(
  'A posting date in milliseconds or in ticks is read as the same day: %d',
  (ticks) => {
    expect(new Date(inMilliseconds(ticks)).toISOString()).toBe('2025-01-01T00:00:00.000Z');
  },
);
