import type { Filter } from '@vandrel/framework/filters';
import { expect, test } from 'vitest';
import { signIn } from '../for-tests/for-tests';
import { employeeFilter, timeFilters } from './filters';

const people = employeeFilter(() => ({ from: '2026-03-01', to: '2026-03-07' }));

test.each<{ what: string; filter: Filter; firstNames: string; caid?: string }>([
  {
    what: 'units',
    filter: timeFilters.ORG,
    firstNames: 'Juniper & Finch Bakery | Main Street | Main Street / Bakery',
  },
  {
    what: 'saved filters',
    filter: timeFilters.CUSTOMFILTER,
    firstNames: 'Early shift | Late and night shift',
  },
  { what: 'jobs, where there are none', filter: timeFilters.JOB_COSTING, firstNames: '' },
  {
    what: 'jobs',
    filter: timeFilters.JOB_COSTING,
    firstNames:
      '1001 Harbor View 1, Framing | 1002 Mill Creek 1, Framing | 1003 Orchard Row 1, Framing',
    caid: 'A10140',
  },
  {
    what: 'labor distribution',
    filter: timeFilters.LABOR_DISTRIBUTION,
    firstNames: 'Regular operations 1 | Inventory 1 | Training 1',
    caid: 'A10120',
  },
  { what: 'payroll policies', filter: timeFilters.PAYROLLPOLICY, firstNames: 'Every two weeks' },
  {
    what: 'types of time off',
    filter: timeFilters.TIMEOFF_TYPE,
    firstNames: 'Vacation | Sick time | Personal day',
  },
  {
    what: 'people',
    filter: people,
    firstNames: 'Alvarez, Marisol (101) | Bennett, Cole (102) | Chowdhury, Anika (103)',
  },
])('Offers the company’s own filter choices: $what', async ({ filter, firstNames, caid }) => {
  const { company } = signIn('staff', caid);
  const choices = filter.kind === 'chosen' ? await filter.load(company) : [];
  const names = choices.slice(0, 3).map(({ name }) => name);
  expect(names.join(' | ')).toBe(firstNames);
});
