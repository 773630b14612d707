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

type Method = RuledLine['calcTypeId'];

const measures: Measure[] = ['HOURS', 'UNITS', 'RATE', 'AMOUNT', 'PERCENT', 'ADDITIONAL_AMOUNT'];
/** Returns the measures that can be entered, such as "HOURS AMOUNT". */
const open = (isReadOnly: (measure: Measure) => boolean) =>
  measures.filter((measure) => !isReadOnly(measure)).join(' ');
const allSwitchedOff = () => false;
const only = (featureSwitch: string) => (name: string) => name === featureSwitch;
const lineWith = (more: Partial<RuledLine>): RuledLine => ({
  calcTypeId: null,
  calcAdjTypeId: null,
  offeringType: null,
  recurring: true,
  ...more,
});

const asEntered = 'NONE___CALCULATED_USING_WHAT_IS_ENTERED_IN_PAYROLL_ENTRY';

const openOnEarning = (method: Method, { isPaidHours = false } = {}) =>
  open((measure) => disableCellForNonRecurringEarning(measure, method, isPaidHours));

test('What can be entered on an earning depends on how it is worked out', () => {
  expect(openOnEarning(null)).toBe('HOURS UNITS RATE AMOUNT');
  expect(openOnEarning(asEntered)).toBe('HOURS UNITS RATE AMOUNT');
  expect(openOnEarning(null, { isPaidHours: true })).toBe('HOURS AMOUNT');
  expect(openOnEarning('PREVAILING_WAGE_OVERTIME')).toBe('AMOUNT');
  expect(openOnEarning('VALUE_OF_EXCESS_GROUP_TERM_LIFE_INSURANCE')).toBe('AMOUNT');
  expect(openOnEarning('TIP_CREDIT_OVERTIME')).toBe('HOURS RATE AMOUNT');
});

interface RecurringOptions {
  adjustment?: RuledLine['calcAdjTypeId'];
  isPaidHours?: boolean;
}
const openOnRecurringEarning = (
  method: Method,
  { adjustment = null, isPaidHours = false }: RecurringOptions = {},
) => open((measure) => disableCellForRecurringEarning(measure, method, adjustment, isPaidHours));

test('What can be entered on a recurring earning depends on its instruction, too', () => {
  expect(openOnRecurringEarning(asEntered)).toBe(openOnRecurringEarning(null));
  expect(openOnRecurringEarning('FLAT_DOLLAR_AMOUNT')).toBe('AMOUNT ADDITIONAL_AMOUNT');
  expect(openOnRecurringEarning('FLAT_DOLLAR_AMOUNT', { adjustment: 'MULTIPLY' })).toBe('AMOUNT');
  expect(openOnRecurringEarning('PERCENTAGE', { adjustment: 'ADD' })).toBe(
    'AMOUNT PERCENT ADDITIONAL_AMOUNT',
  );
  expect(openOnRecurringEarning('STANDARD_MATCH', { adjustment: 'DIVIDE' })).toBe('AMOUNT PERCENT');
  expect(openOnRecurringEarning('RATE_X_HOURS')).toBe('RATE AMOUNT ADDITIONAL_AMOUNT');
  expect(openOnRecurringEarning('WEIGHTED_OVERTIME')).toBe('AMOUNT');
  expect(openOnRecurringEarning('RATE_X_UNITS', { isPaidHours: true })).toBe('AMOUNT');
});

const openOnDeduction = (
  more: Partial<RuledLine>,
  isActive: (featureSwitch: string) => boolean = allSwitchedOff,
) => open((measure) => disableCellForRecurringDeduction(measure, lineWith(more), isActive));

test('What can be entered on a deduction depends on how it is worked out', () => {
  expect(openOnDeduction({ calcTypeId: 'FLAT_DOLLAR_AMOUNT' })).toBe('AMOUNT ADDITIONAL_AMOUNT');
  expect(openOnDeduction({ calcTypeId: 'FLAT_DOLLAR_AMOUNT', calcAdjTypeId: 'MULTIPLY' })).toBe(
    'AMOUNT',
  );
  expect(openOnDeduction({ calcTypeId: 'TAXABLE_COMPENSATION_DISABILITY_CALCULATION' })).toBe(
    'AMOUNT PERCENT',
  );
  expect(openOnDeduction({ calcTypeId: 'RATE_X_UNITS' })).toBe('AMOUNT ADDITIONAL_AMOUNT');
  expect(openOnDeduction({ classificationTypeId: 'UNION_DUES', calcTypeId: 'PERCENTAGE' })).toBe(
    'AMOUNT PERCENT ADDITIONAL_AMOUNT',
  );
  expect(openOnDeduction({ classTypeId: 'UNION_DUES', calcTypeId: 'RATE_X_HOURS' })).toBe('AMOUNT');
});

test('Some providers allow more entries on their deductions', () => {
  const deductionOf = (offeringType: string) =>
    ({ calcTypeId: 'FLAT_DOLLAR_AMOUNT', calcAdjTypeId: 'MULTIPLY', offeringType }) as const;
  const everyEntry = 'AMOUNT PERCENT ADDITIONAL_AMOUNT';
  expect(openOnDeduction(deductionOf('CoreStream'))).toBe(everyEntry);
  expect(openOnDeduction(deductionOf('PAY_ON_DEMAND'))).toBe('AMOUNT');
  expect(
    openOnDeduction(deductionOf('PAY_ON_DEMAND'), only('PAYACTIV_PAY_ON_DEMAND_DEDUCTION')),
  ).toBe(everyEntry);
  expect(openOnDeduction(deductionOf('VESTWELL'), only('benefitsMeToggle'))).toBe(everyEntry);
});

test('Lists open where there is something to choose', () => {
  expect(shouldShowDropDown({ measure: 'SHIFTS' }, false, allSwitchedOff)).toBe(true);
  expect(shouldShowDropDown({ column: 'state' }, false, allSwitchedOff)).toBe(true);
  expect(shouldShowDropDown({ measure: 'OT_FACTOR' }, false, allSwitchedOff)).toBe(true);
  expect(
    shouldShowDropDown(
      { measure: 'OT_FACTOR' },
      false,
      only('PAYROLL_WEIGHTED_OT_COMPLIANCE_PART2'),
    ),
  ).toBe(false);
});

test('A job can be chosen where pay is distributed automatically, if that may be overridden', () => {
  const mayOverride = only('PAYROLL_AUTO_DISTRIBUTION_OVERRIDES_TOGGLE');
  expect(shouldShowDropDown({ column: 'job' }, true, mayOverride)).toBe(true);
  expect(shouldShowDropDown({ column: 'job' }, true, allSwitchedOff)).toBe(false);
  expect(shouldShowDropDown({ column: 'job' }, false, mayOverride)).toBe(false);
  expect(shouldShowDropDown({ measure: 'HOURS' }, true, mayOverride)).toBe(false);
});

test('Factors are for overtime alone', () => {
  const earning = (calcTypeId: Method) => lineWith({ calcTypeId, recurring: false });
  expect(shouldShowOT(earning('AVERAGE_HOURLY_OVERTIME_RATE'), 'PAID_HOURS', allSwitchedOff)).toBe(
    true,
  );
  expect(shouldShowOT(earning('AVERAGE_HOURLY_OVERTIME_RATE'), 'RATE', allSwitchedOff)).toBe(false);
  expect(shouldShowOT(earning('TIP_CREDIT_OVERTIME'), 'RATE', allSwitchedOff)).toBe(true);
  expect(
    shouldShowOT(
      lineWith({ calcTypeId: 'TIP_CREDIT_OVERTIME', recurring: true }),
      'RATE',
      allSwitchedOff,
    ),
  ).toBe(false);
  expect(shouldShowOT(earning('WEIGHTED_OVERTIME'), 'RATE', allSwitchedOff)).toBe(false);
  expect(
    shouldShowOT(earning('WEIGHTED_OVERTIME'), 'RATE', only('PAYROLL_WEIGHTED_OT_COMPLIANCE')),
  ).toBe(true);
  expect(shouldShowOT(earning(null), 'RATE', allSwitchedOff)).toBe(false);
});
