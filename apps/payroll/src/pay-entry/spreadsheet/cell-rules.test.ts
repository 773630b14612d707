import { expect, test } from 'vitest';
import {
  disableCellForNonRecurringEarning,
  disableCellForRecurringDeduction,
  disableCellForRecurringEarning,
  type Measure,
  type RuledLine,
  shouldShowDropDown,
  shouldShowOT,
} from './cell-rules';

const measures: Measure[] = ['HOURS', 'UNITS', 'RATE', 'AMOUNT', 'PERCENT', 'ADDITIONAL_AMOUNT'];
const open = (isReadOnly: (measure: Measure) => boolean) => measures.filter((measure) => !isReadOnly(measure)).join(' ');
const off = () => false;
const only = (name: string) => (one: string) => one === name;
const line = (more: Partial<RuledLine>): RuledLine => ({
  calcTypeId: null,
  calcAdjTypeId: null,
  offeringType: null,
  recurring: true,
  ...more,
});

test('what can be entered depends on how the pay component is worked out', () => {
  const once = (...[method, isPaidHours = false]: [RuledLine['calcTypeId'], boolean?]) =>
    open((measure) => disableCellForNonRecurringEarning(measure, method, isPaidHours));
  expect([
    once(null),
    once(null, true),
    once('PREVAILING_WAGE_OVERTIME'),
    once('VALUE_OF_EXCESS_GROUP_TERM_LIFE_INSURANCE'),
    once('TIP_CREDIT_OVERTIME'),
  ]).toEqual(['HOURS UNITS RATE AMOUNT', 'HOURS AMOUNT', 'AMOUNT', 'AMOUNT', 'HOURS RATE AMOUNT']);

  const standing = (
    ...[method, adjustment = null, isPaidHours = false]: [RuledLine['calcTypeId'], RuledLine['calcAdjTypeId']?, boolean?]
  ) => open((measure) => disableCellForRecurringEarning(measure, method, adjustment, isPaidHours));
  expect([
    standing('FLAT_DOLLAR_AMOUNT'),
    standing('FLAT_DOLLAR_AMOUNT', 'MULTIPLY'),
    standing('PERCENTAGE', 'ADD'),
    standing('STANDARD_MATCH', 'DIVIDE'),
    standing('RATE_X_HOURS'),
    standing('WEIGHTED_OVERTIME'),
    standing('RATE_X_UNITS', null, true),
  ]).toEqual([
    'AMOUNT ADDITIONAL_AMOUNT',
    'AMOUNT',
    'AMOUNT PERCENT ADDITIONAL_AMOUNT',
    'AMOUNT PERCENT',
    'RATE AMOUNT ADDITIONAL_AMOUNT',
    'AMOUNT',
    'AMOUNT',
  ]);

  const asEntered = 'NONE___CALCULATED_USING_WHAT_IS_ENTERED_IN_PAYROLL_ENTRY';
  expect(once(asEntered)).toEqual(once(null));
  expect(standing(asEntered)).toEqual(standing(null));

  const taken = (more: Partial<RuledLine>, isActive: (name: string) => boolean = off) =>
    open((measure) => disableCellForRecurringDeduction(measure, line(more), isActive));
  const dues = { classificationTypeId: 'UNION_DUES' };
  const factor = { calcTypeId: 'FLAT_DOLLAR_AMOUNT', calcAdjTypeId: 'MULTIPLY' } as const;
  expect([
    taken({ calcTypeId: 'FLAT_DOLLAR_AMOUNT' }),
    taken(factor),
    taken({ ...factor, offeringType: 'CoreStream' }),
    taken({ ...factor, offeringType: 'PAY_ON_DEMAND' }),
    taken({ ...factor, offeringType: 'PAY_ON_DEMAND' }, only('PAYACTIV_PAY_ON_DEMAND_DEDUCTION')),
    taken({ ...factor, offeringType: 'VESTWELL' }, only('benefitsMeToggle')),
    taken({ calcTypeId: 'TAXABLE_COMPENSATION_DISABILITY_CALCULATION' }),
    taken({ calcTypeId: 'RATE_X_UNITS' }),
    taken({ ...dues, calcTypeId: 'PERCENTAGE' }),
    taken({ classTypeId: 'UNION_DUES', calcTypeId: 'RATE_X_HOURS' }),
  ]).toEqual([
    'AMOUNT ADDITIONAL_AMOUNT',
    'AMOUNT',
    'AMOUNT PERCENT ADDITIONAL_AMOUNT',
    'AMOUNT',
    'AMOUNT PERCENT ADDITIONAL_AMOUNT',
    'AMOUNT PERCENT ADDITIONAL_AMOUNT',
    'AMOUNT PERCENT',
    'AMOUNT ADDITIONAL_AMOUNT',
    'AMOUNT PERCENT ADDITIONAL_AMOUNT',
    'AMOUNT',
  ]);
});

test('lists open where there is something to choose, and factors are for overtime alone', () => {
  const overrides = only('PAYROLL_AUTO_DISTRIBUTION_OVERRIDES_TOGGLE');
  expect([
    shouldShowDropDown({ measure: 'SHIFTS' }, false, off),
    shouldShowDropDown({ column: 'state' }, false, off),
    shouldShowDropDown({ measure: 'HOURS' }, true, overrides),
    shouldShowDropDown({ column: 'job' }, true, off),
    shouldShowDropDown({ column: 'job' }, true, overrides),
    shouldShowDropDown({ column: 'job' }, false, overrides),
    shouldShowDropDown({ measure: 'OT_FACTOR' }, false, off),
    shouldShowDropDown({ measure: 'OT_FACTOR' }, false, only('PAYROLL_WEIGHTED_OT_COMPLIANCE_PART2')),
  ]).toEqual([true, true, false, false, true, false, true, false]);

  const once = (calcTypeId: RuledLine['calcTypeId'], recurring = false) => line({ calcTypeId, recurring });
  expect([
    shouldShowOT(once('AVERAGE_HOURLY_OVERTIME_RATE'), 'PAID_HOURS', off),
    shouldShowOT(once('AVERAGE_HOURLY_OVERTIME_RATE'), 'RATE', off),
    shouldShowOT(once('TIP_CREDIT_OVERTIME'), 'RATE', off),
    shouldShowOT(once('TIP_CREDIT_OVERTIME', true), 'RATE', off),
    shouldShowOT(once('WEIGHTED_OVERTIME'), 'RATE', off),
    shouldShowOT(once('WEIGHTED_OVERTIME'), 'RATE', only('PAYROLL_WEIGHTED_OT_COMPLIANCE')),
    shouldShowOT(once(null), 'RATE', off),
  ]).toEqual([true, false, true, false, false, true, false]);
});
