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
const chosen = customFilter([
  criterion('SHIFT', 'Night'),
  criterion('CHECK', 'UNPAID'),
  criterion('SHIFT', 'Day'),
]);
const hourly: PayeeFilter = { type: 'HOURLY', internalType: 'QUICK' };

test.each([
  ['everybody', everybodyFilter, [], ''],
  ['nothing chosen', customFilter([]), [], ''],
  ['a group', hourly, [], 'HOURLY'],
  ['criteria', chosen, [], '(SHIFT) “Night”, “Day” >> (CHECK) “UNPAID”'],
  [
    'criteria that apply anyway',
    chosen,
    [[{ value: 'Night' }, { value: 'Day' }]],
    '(CHECK) “UNPAID”',
  ],
  [
    'only some of them',
    chosen,
    [[{ value: 'Night' }, { value: 'Noon' }]],
    '(SHIFT) “Night”, “Day” >> (CHECK) “UNPAID”',
  ],
])('Reports describe a payee filter by its criteria: %s', (_, filter, requiredDefaults, text) => {
  expect(getFilterCriteriaString(filter, requiredDefaults)).toBe(text);
});
