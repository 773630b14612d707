import { expect, test } from 'vitest';
import type { EmployeeOverview } from '../../shared/account-records';
import { ratesOfReturnOf } from './rate-of-return';

const day = '2026-12-24';
const own: EmployeeOverview = { rateOfReturnDate: day, yearToDatePerformancePercent: 0 };
const recordkeeper: EmployeeOverview = {
  recordKeeperRateOfReturnDate: day,
  recordKeeperYearToDatePerformancePercent: -2.5,
};
const down = 'sgUnscheduledDowntime';
const other = 'sgOther';

test.each<[which: string, overview: EmployeeOverview, codes: string[], shown: string]>([
  ['both figures', { ...own, ...recordkeeper }, [], 'own recordkeeper'],
  ['only the recordkeeper’s', recordkeeper, [], 'recordkeeper'],
  ['only the own, also of 0', own, [], 'own unavailable'],
  ['the own while the recordkeeper is down', own, [other, down], 'own unavailable'],
  ['none', {}, [], 'unavailable'],
  ['none while the recordkeeper is down', {}, ['sgScheduledDowntime'], 'unavailable'],
  [
    'both, and a downtime that can’t be one',
    { ...own, ...recordkeeper },
    [down],
    'own recordkeeper failed',
  ],
  ['the own, and another failure', own, [other], 'own failed'],
  ['a figure without its day', { yearToDatePerformancePercent: 3 }, [other], 'failed'],
])('Chooses the rates of return to show: %s', (_which, overview, codes, shown) => {
  const found = ratesOfReturnOf(
    overview,
    codes.map((code) => ({ code })),
  );
  const parts = [
    found.own && 'own',
    found.recordkeeper && 'recordkeeper',
    found.hasFailed && 'failed',
    found.isUnavailable && 'unavailable',
  ];
  expect(parts.filter(Boolean).join(' ')).toBe(shown);
});
