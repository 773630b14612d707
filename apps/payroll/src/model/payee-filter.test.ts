import type { FilterCriterion } from '@vandrel/payroll/records';
import { expect, test } from 'vitest';
import {
  customFilter,
  everybodyFilter,
  getFilterCriteriaString,
  type PayeeFilter,
} from './payee-filter';

const criterion = (key: FilterCriterion['key'], value: string): FilterCriterion => ({
  key,
  value,
  displayName: `“${value}”`,
});
const chosenFilter = customFilter([
  criterion('SHIFT', 'Night'),
  criterion('CHECK', 'UNPAID'),
  criterion('SHIFT', 'Day'),
]);
const hourly: PayeeFilter = { type: 'HOURLY', internalType: 'QUICK' };

test.each([
  { title: 'everybody', filter: everybodyFilter, requiredDefaults: [], text: '' },
  { title: 'nothing chosen', filter: customFilter([]), requiredDefaults: [], text: '' },
  { title: 'a group', filter: hourly, requiredDefaults: [], text: 'HOURLY' },
  {
    title: 'criteria',
    filter: chosenFilter,
    requiredDefaults: [],
    text: '(SHIFT) “Night”, “Day” >> (CHECK) “UNPAID”',
  },
  {
    title: 'criteria that apply anyway',
    filter: chosenFilter,
    requiredDefaults: [[{ value: 'Night' }, { value: 'Day' }]],
    text: '(CHECK) “UNPAID”',
  },
  {
    title: 'only some of them',
    filter: chosenFilter,
    requiredDefaults: [[{ value: 'Night' }, { value: 'Noon' }]],
    text: '(SHIFT) “Night”, “Day” >> (CHECK) “UNPAID”',
  },
])(
  'Reports describe a payee filter by its criteria: $title',
  ({ filter, requiredDefaults, text }) => {
    expect(getFilterCriteriaString(filter, requiredDefaults)).toBe(text);
  },
);
