import type { Filter } from '@vandrel/framework/filters';
import { expect, test } from 'vitest';
import { signIn } from '../for-tests/for-tests';
import { employeeFilter, timeFilters } from './filters';

const people = employeeFilter(() => ({ from: '2026-03-01', to: '2026-03-07' }));

test.each<[what: string, filter: Filter, first: string, caid?: string]>([
  ['units', timeFilters.ORG, 'Juniper & Finch Bakery | Main Street | Main Street / Bakery'],
  ['saved filters', timeFilters.CUSTOMFILTER, 'Early shift | Late and night shift'],
  ['jobs, where there are none', timeFilters.JOB_COSTING, ''],
  [
    'jobs',
    timeFilters.JOB_COSTING,
    '1001 Harbor View 1, Framing | 1002 Mill Creek 1, Framing | 1003 Orchard Row 1, Framing',
    'A10140',
  ],
  [
    'labor distribution',
    timeFilters.LABOR_DISTRIBUTION,
    'Regular operations 1 | Inventory 1 | Training 1',
    'A10120',
  ],
  ['payroll policies', timeFilters.PAYROLLPOLICY, 'Every two weeks'],
  ['types of time off', timeFilters.TIMEOFF_TYPE, 'Vacation | Sick time | Personal day'],
  ['people', people, 'Alvarez, Marisol (101) | Bennett, Cole (102) | Chowdhury, Anika (103)'],
])('Offers the company’s own filter choices: %s', async (_, filter, first, caid) => {
  const { company } = signIn('staff', caid);
  const choices = filter.kind === 'chosen' ? await filter.load(company) : [];
  const names = choices.slice(0, 3).map(({ name }) => name);
  expect(names.join(' | ')).toBe(first);
});
