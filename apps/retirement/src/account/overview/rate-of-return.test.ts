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

test.each<{
  title: string;
  overview: EmployeeOverview;
  errorCodes: string[];
  shownParts: string;
}>([
  {
    title: 'both figures',
    overview: { ...own, ...recordkeeper },
    errorCodes: [],
    shownParts: 'own recordkeeper',
  },
  {
    title: 'only the recordkeeper’s figure',
    overview: recordkeeper,
    errorCodes: [],
    shownParts: 'recordkeeper',
  },
  {
    title: 'only the plan’s own figure, even if it is 0',
    overview: own,
    errorCodes: [],
    shownParts: 'own unavailable',
  },
  {
    title: 'the plan’s own figure while the recordkeeper is down',
    overview: own,
    errorCodes: [other, down],
    shownParts: 'own unavailable',
  },
  { title: 'no figure', overview: {}, errorCodes: [], shownParts: 'unavailable' },
  {
    title: 'no figure while the recordkeeper is down',
    overview: {},
    errorCodes: ['sgScheduledDowntime'],
    shownParts: 'unavailable',
  },
  {
    title: 'both figures, and an error because the reported downtime can’t be true',
    overview: { ...own, ...recordkeeper },
    errorCodes: [down],
    shownParts: 'own recordkeeper failed',
  },
  {
    title: 'the plan’s own figure and an error',
    overview: own,
    errorCodes: [other],
    shownParts: 'own failed',
  },
  {
    title: 'an error for a figure without its date',
    overview: { yearToDatePerformancePercent: 3 },
    errorCodes: [other],
    shownParts: 'failed',
  },
])('Rates of return: shows $title', ({ overview, errorCodes, shownParts }) => {
  const found = ratesOfReturnOf(
    overview,
    errorCodes.map((code) => ({ code })),
  );
  const parts = [
    found.own && 'own',
    found.recordkeeper && 'recordkeeper',
    found.hasFailed && 'failed',
    found.isUnavailable && 'unavailable',
  ];
  expect(parts.filter(Boolean).join(' ')).toBe(shownParts);
});
