import { describe, expect, test } from 'vitest';
import {
  type EditedShift,
  type MealOrBreak,
  mealFault,
  newMeal,
  newTransfer,
  paidAndUnpaidSecondsOf,
  type SegmentPolicyCallback,
  transferFault,
  withStart,
} from './segments';
import { segmentPolicyLookup } from './shift-policies';

const meal = (start: string, end: string, more: Partial<MealOrBreak> = {}): MealOrBreak => ({
  ...newMeal([], false),
  start,
  end,
  ...more,
});
const shift = (
  start: string,
  end: string,
  meals: MealOrBreak[] = [],
  nights = end <= start ? 1 : 0,
): EditedShift => ({
  startDay: '2026-03-07',
  start,
  endDay: `2026-03-0${7 + nights}`,
  end,
  meals: meals.map((one, id) => ({ ...one, id })),
  transfers: [],
});
const noLength = { StartDateTime: '2026-03-06T09:00:00', EndDateTime: '2026-03-06T09:00:00' };
const none: SegmentPolicyCallback = () => undefined;
const unpaid: SegmentPolicyCallback = () => ({ isPaid: false });
const paid: SegmentPolicyCallback = () => ({
  isPaid: true,
  maxPaid: 900,
  availableAfter: 7200,
  length: 1800,
});

test.each<
  [name: string, shift: EditedShift, policy: SegmentPolicyCallback, fault: string | undefined]
>([
  ['in the night after', shift('22:00', '06:00', [meal('01:00', '01:30')]), none, undefined],
  ['over midnight', shift('22:00', '06:00', [meal('23:45', '00:15')]), none, undefined],
  [
    'left outside by a shift that was made shorter',
    shift('12:00', '16:00', [meal('11:00', '11:30')]),
    none,
    'start outside',
  ],
  [
    'longer than what is left',
    shift('08:00', '12:00', [meal('11:45', '12:15')]),
    none,
    'end outside',
  ],
  ['until the end', shift('08:00', '12:00', [meal('11:30', '12:00')]), none, undefined],
  ['without a length', shift('08:00', '12:00', [meal('10:00', '10:00')]), none, 'end empty'],
  [
    'that has been stored without a length',
    shift('08:00', '12:00', [meal('10:00', '10:00', { stored: noLength })]),
    paid,
    undefined,
  ],
  [
    'over a break',
    shift('08:00', '16:00', [meal('12:00', '12:30'), meal('12:15', '12:45')]),
    none,
    'start overlaps',
  ],
  [
    'right after a break',
    shift('08:00', '16:00', [meal('12:00', '12:30'), meal('11:45', '12:00')]),
    none,
    undefined,
  ],
  [
    'before the policy lets it',
    shift('08:00', '16:00', [meal('09:59', '10:30')]),
    paid,
    'start tooEarly',
  ],
  [
    'as early as the policy lets it',
    shift('08:00', '16:00', [meal('10:00', '10:30')]),
    paid,
    undefined,
  ],
  [
    'on the second day of a long one',
    shift('08:00', '20:00', [meal('07:00', '07:30', { day: 1 })], 1),
    none,
    undefined,
  ],
  [
    'before a long one begins',
    shift('08:00', '20:00', [meal('07:00', '07:30')], 1),
    none,
    'start outside',
  ],
])('Validates a meal %s', (_name, one, policyOf, fault) => {
  const found = mealFault(one, one.meals[0]!, policyOf);
  expect(found && `${found.field} ${found.kind}`).toBe(fault);
});

test('Each meal of a shift follows its own policy, and can start at any time without one', () => {
  const always = { StartDateTime: '2000-01-01T00:00:00', EndDateTime: '2100-01-01T00:00:00' };
  const after = (hours: number) => ({
    ...always,
    LunchAvailableAfterSecs: hours * 3600,
    IsLunchPaid: false,
    MaxPaidLunchSecs: 0,
  });
  const early = meal('11:00', '11:30');
  const late = meal('13:00', '13:30');
  const one = shift('08:00', '18:00', [
    early,
    meal('12:00', '12:10', { isBreak: true }),
    late,
    meal('08:30', '08:45'),
  ]);
  const preferences = { WorkerMealPolicies: [after(3), after(6)] };
  const faultsBy = (policyOf: SegmentPolicyCallback) =>
    one.meals.map((each) => mealFault(one, each, policyOf)?.kind);
  expect(faultsBy(segmentPolicyLookup(preferences, one.meals))).toEqual([
    undefined,
    undefined,
    'tooEarly',
    undefined,
  ]);
  expect(faultsBy(segmentPolicyLookup(preferences))).toEqual([
    undefined,
    undefined,
    undefined,
    'tooEarly',
  ]);
});

test('A transfer has to be during the shift, not at its start or end', () => {
  const at = (start: string) => ({ ...newTransfer([]), start });
  const night = shift('22:00', '06:00');
  expect(
    ['22:00', '00:00', '06:00', '12:00'].map((time) => transferFault(night, at(time))?.kind),
  ).toEqual(['outside', undefined, 'outside', 'outside']);
});

describe('Paid and unpaid hours', () => {
  test.each<
    [
      name: string,
      shift: EditedShift,
      policy: SegmentPolicyCallback,
      paid: number,
      unpaid: number,
      known?: number,
    ]
  >([
    ['over midnight', shift('22:00', '06:00', [meal('01:00', '01:30')]), unpaid, 7.5, 0.5],
    ['without a policy', shift('08:00', '16:00', [meal('12:00', '12:30')]), none, 8, 0],
    ['with more than is paid', shift('08:00', '16:00', [meal('12:00', '12:30')]), paid, 7.75, 0.25],
    ['with less than is paid', shift('08:00', '16:00', [meal('12:00', '12:10')]), paid, 8, 0],
    [
      'in the night in which the clocks go forward',
      shift('22:00', '06:30', [meal('01:00', '01:30')]),
      unpaid,
      7,
      0.5,
      7.5,
    ],
    ['without an end', shift('08:00', ''), unpaid, 0, 0],
  ])(
    'Calculates the paid and unpaid hours of a shift %s',
    (_name, one, policyOf, paidHours, unpaidHours, known) => {
      expect(paidAndUnpaidSecondsOf(one, policyOf, known && known * 3600)).toEqual({
        paid: paidHours * 3600,
        unpaid: unpaidHours * 3600,
      });
    },
  );
});

test('A new meal gets the usual length, and keeps its end if there is no usual length', () => {
  const day = shift('08:00', '16:00');
  expect(withStart(day, meal('', ''), '23:45', paid).end).toBe('00:15');
  expect(withStart(day, meal('', '13:00'), '12:00', none).end).toBe('13:00');
});
