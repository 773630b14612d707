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
  ...newMeal([], { isBreak: false }),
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
/** A saved meal whose start and end are the same. */
const noLength = { StartDateTime: '2026-03-06T09:00:00', EndDateTime: '2026-03-06T09:00:00' };
const noPolicy: SegmentPolicyCallback = () => undefined;
const unpaid: SegmentPolicyCallback = () => ({ isPaid: false });
/** Pays 15 minutes of each meal, which can begin after two hours of work. */
const partlyPaid: SegmentPolicyCallback = () => ({
  isPaid: true,
  maxPaid: 900,
  availableAfter: 7200,
  length: 1800,
});

test.each<{
  what: string;
  editedShift: EditedShift;
  policyOf?: SegmentPolicyCallback;
  fault?: string;
}>([
  {
    what: 'after midnight in a night shift',
    editedShift: shift('22:00', '06:00', [meal('01:00', '01:30')]),
  },
  {
    what: 'that goes on after midnight',
    editedShift: shift('22:00', '06:00', [meal('23:45', '00:15')]),
  },
  {
    what: 'that is before the shift',
    editedShift: shift('12:00', '16:00', [meal('11:00', '11:30')]),
    fault: 'start outside',
  },
  {
    what: 'that ends after the shift',
    editedShift: shift('08:00', '12:00', [meal('11:45', '12:15')]),
    fault: 'end outside',
  },
  {
    what: 'that ends with the shift',
    editedShift: shift('08:00', '12:00', [meal('11:30', '12:00')]),
  },
  {
    what: 'without a length',
    editedShift: shift('08:00', '12:00', [meal('10:00', '10:00')]),
    fault: 'end empty',
  },
  {
    what: 'that was saved without a length',
    editedShift: shift('08:00', '12:00', [meal('10:00', '10:00', { storedSegment: noLength })]),
    policyOf: partlyPaid,
  },
  {
    what: 'that overlaps another one',
    editedShift: shift('08:00', '16:00', [meal('12:00', '12:30'), meal('12:15', '12:45')]),
    fault: 'start overlaps',
  },
  {
    what: 'right after another one',
    editedShift: shift('08:00', '16:00', [meal('12:00', '12:30'), meal('11:45', '12:00')]),
  },
  {
    what: 'that begins earlier than its policy allows',
    editedShift: shift('08:00', '16:00', [meal('09:59', '10:30')]),
    policyOf: partlyPaid,
    fault: 'start tooEarly',
  },
  {
    what: 'that begins as early as its policy allows',
    editedShift: shift('08:00', '16:00', [meal('10:00', '10:30')]),
    policyOf: partlyPaid,
  },
  {
    what: 'on the second day of a shift that lasts several days',
    editedShift: shift('08:00', '20:00', [meal('07:00', '07:30', { day: 1 })], 1),
  },
  {
    what: 'before the start of a shift that lasts several days',
    editedShift: shift('08:00', '20:00', [meal('07:00', '07:30')], 1),
    fault: 'start outside',
  },
])('Validates a meal $what', ({ editedShift, policyOf = noPolicy, fault }) => {
  const found = mealFault(editedShift, editedShift.meals[0]!, policyOf);
  expect(found && `${found.field} ${found.kind}`).toBe(fault);
});

test('Each meal of a shift follows its own policy, and can start at any time without one', () => {
  const always = { StartDateTime: '2000-01-01T00:00:00', EndDateTime: '2100-01-01T00:00:00' };
  const mealPolicy = (hours: number) => ({
    ...always,
    LunchAvailableAfterSecs: hours * 3600,
    IsLunchPaid: false,
    MaxPaidLunchSecs: 0,
  });
  const { meals, ...times } = shift('08:00', '18:00', [
    meal('11:00', '11:30'),
    meal('12:00', '12:10', { isBreak: true }),
    meal('13:00', '13:30'),
    meal('08:30', '08:45'),
  ]);
  // The first meal can begin after three hours of work, and the second one after six.
  const preferences = { WorkerMealPolicies: [mealPolicy(3), mealPolicy(6)] };
  const tooEarlyMeals = (policyOf: SegmentPolicyCallback) =>
    meals
      .filter((one) => mealFault({ ...times, meals }, one, policyOf)?.kind === 'tooEarly')
      .map(({ start }) => start);
  expect(tooEarlyMeals(segmentPolicyLookup(preferences, meals))).toEqual(['13:00']);
  // If the other meals are unknown, the first policy applies to all of them.
  expect(tooEarlyMeals(segmentPolicyLookup(preferences))).toEqual(['08:30']);
});

test('A transfer has to be during the shift, not at its start or end', () => {
  const nightShift = shift('22:00', '06:00');
  const faultAt = (start: string) => transferFault(nightShift, { ...newTransfer([]), start })?.kind;
  expect(faultAt('00:00')).toBeUndefined();
  expect(faultAt('22:00')).toBe('outside');
  expect(faultAt('06:00')).toBe('outside');
  expect(faultAt('12:00')).toBe('outside');
});

describe('Paid and unpaid hours', () => {
  test.each<{
    what: string;
    editedShift: EditedShift;
    policyOf?: SegmentPolicyCallback;
    paidHours: number;
    unpaidHours: number;
    shiftHours?: number;
  }>([
    {
      what: 'over midnight',
      editedShift: shift('22:00', '06:00', [meal('01:00', '01:30')]),
      policyOf: unpaid,
      paidHours: 7.5,
      unpaidHours: 0.5,
    },
    {
      what: 'without a policy',
      editedShift: shift('08:00', '16:00', [meal('12:00', '12:30')]),
      paidHours: 8,
      unpaidHours: 0,
    },
    {
      what: 'with a meal longer than its paid part',
      editedShift: shift('08:00', '16:00', [meal('12:00', '12:30')]),
      policyOf: partlyPaid,
      paidHours: 7.75,
      unpaidHours: 0.25,
    },
    {
      what: 'with a meal shorter than its paid part',
      editedShift: shift('08:00', '16:00', [meal('12:00', '12:10')]),
      policyOf: partlyPaid,
      paidHours: 8,
      unpaidHours: 0,
    },
    {
      what: 'in the night in which the clocks go forward',
      editedShift: shift('22:00', '06:30', [meal('01:00', '01:30')]),
      policyOf: unpaid,
      paidHours: 7,
      unpaidHours: 0.5,
      shiftHours: 7.5,
    },
    {
      what: 'without an end',
      editedShift: shift('08:00', ''),
      policyOf: unpaid,
      paidHours: 0,
      unpaidHours: 0,
    },
  ])(
    'Calculates the paid and unpaid hours of a shift $what',
    ({ editedShift, policyOf = noPolicy, paidHours, unpaidHours, shiftHours }) => {
      const shiftSeconds = shiftHours && shiftHours * 3600;
      const { paid, unpaid } = paidAndUnpaidSecondsOf(editedShift, policyOf, shiftSeconds);
      expect(paid / 3600).toBe(paidHours);
      expect(unpaid / 3600).toBe(unpaidHours);
    },
  );
});

test('A new meal gets the usual length, and keeps its end if there is no usual length', () => {
  const day = shift('08:00', '16:00');
  expect(withStart(day, meal('', ''), '23:45', partlyPaid).end).toBe('00:15');
  expect(withStart(day, meal('', '13:00'), '12:00', noPolicy).end).toBe('13:00');
});
