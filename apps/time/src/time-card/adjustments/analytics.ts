import { type Day, daysBetween, today } from '@vandrel/core/day';
import { analytics, leaveAnswer, outcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import type { PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { areas, offsetOf, periodOf, prompt, type Sight } from '../time-card-analytics';

const root = `${areas.card}: Pay Adjustments`;
const places = {
  options: `${areas.card}: Options: Pay Adjustments`,
  add: `${root}: Add Adjustment`,
  history: `${root}: History`,
  details: `${root}: History: View Details`,
  edit: `${root}: History: Edit Details`,
  review: `${root}: Review History: Edit Details`,
  view: `${root}: View Details`,
};
const question = "Do you want to delete this adjustment?  This can't be undone.";
const employee = 'Employee';

const rangeOf = (sight: Sight) => `${offsetOf(sight)} ${periodOf(sight)}`;
const countOf = (count: number) => `${count} Pay Adjustments for Current Period`;

/** What was done with the fields of a form. */
interface Fields {
  shown: readonly string[];
  changed: readonly string[];
  blank: number;
  required: number;
}
const names = {
  type: 'Type',
  day: 'Date',
  units: 'Amount',
  note: 'Note',
  LaborLevelDetailID: 'Organization',
  JobCostingDetailID: 'Job Costing',
  LaborDistributionDetailID: 'Labor Distribution',
} as const;
type Entered = Record<keyof typeof names, unknown>;

export function fieldsOf(entered: Entered, begun: Entered): Fields {
  const all = Object.keys(names) as (keyof Entered)[];
  return {
    shown: all.map((field) => names[field]),
    changed: all.filter((field) => entered[field] !== begun[field]).map((field) => names[field]),
    blank: all.filter((field) => !entered[field]).length,
    required: 3,
  };
}
const reportOf = ({ shown, changed, blank, required }: Fields) => ({
  62: changed.join(','),
  103: changed.length,
  154: `${shown.length} Total Fields Displayed, ${changed.length} Fields Changed, ${blank} Left Blank, ${required} Required`,
  162: [...shown].sort().join(','),
});

/** By which control a drawer was left. */
const ways: Partial<Record<string, string>> = {
  overlay: 'Negative Space',
  closeButton: 'X',
  escape: 'X',
  cancel: 'Cancel',
  back: 'Back Arrow',
};
const wayOf = (cause: LeaveCause | undefined) => ways[cause ?? ''] ?? 'Unknown';
const controlOf = (cause: LeaveCause | undefined) => (cause === 'cancel' ? 'Button' : wayOf(cause));

const deletion = (day: Day, shown: number, name: string) => ({
  label: name,
  32: places.view,
  34: 'Button',
  68: daysBetween(day, today()),
  70: question,
  75: name,
  93: shown,
  186: employee,
});
const asked = (isNew: boolean) => ({ 32: isNew ? places.add : places.review, 70: prompt });

export const adjustmentAnalytics = analytics(
  { category: 'Time & Attendance', 31: 'Time Card' },
  {
    open: (count: number, types: readonly PayAdjustmentType[]) => ({
      action: 'View Pay Adjustments',
      label: 'Open Pay Adjustments Drawer',
      32: areas.card,
      34: 'Button',
      93: countOf(count),
      170: 'Pay Adjustments',
      186: employee,
      199: types
        .map((type) => type.PayAdjustmentName)
        .sort()
        .join(','),
    }),
    showHistory: (sight: Sight) => ({
      action: 'Sub-Navigation',
      label: 'History',
      32: places.add,
      92: places.history,
      127: rangeOf(sight),
    }),
    leaveDetail: {
      action: 'Sub-Navigation',
      label: 'Go Back to Add Adjustment',
      32: places.details,
      34: 'Back Arrow',
      92: places.options,
      170: 'Back Arrow',
    },
    leaveEdit: {
      action: 'Sub-Navigation',
      label: 'Go Back to Pay Adjustments Drawer',
      32: places.edit,
      34: 'Back Arrow',
      92: places.options,
      170: 'Back Arrow',
    },
    showForm: (count: number, sight: Sight) => ({
      action: 'Sub-Navigation',
      label: 'Add Adjustment',
      32: places.history,
      92: places.add,
      93: count,
      127: rangeOf(sight),
    }),
    saveNew: (isDone: boolean, name: string, day: Day, fields: Fields, sight: Sight & { adjustmentCount: number }) => ({
      action: 'Add Pay Adjustment: Save',
      label: name,
      32: places.add,
      33: outcome(isDone),
      34: 'Button',
      68: daysBetween(today(), day),
      75: name,
      93: countOf(sight.adjustmentCount),
      127: rangeOf(sight),
      170: 'Save',
      186: employee,
      ...reportOf(fields),
    }),
    askAboutDay: (day: Day) => ({
      action: 'Add Pay Adjustment: Date Mismatch Warning Displayed',
      32: places.add,
      68: daysBetween(today(), day),
    }),
    answerAboutDay: (isSaved: boolean, day: Day) => ({
      action: 'Add Pay Adjustment: Date Mismatch Selection',
      label: isSaved ? 'Save' : 'Continue Editing',
      32: places.add,
      68: daysBetween(today(), day),
      170: isSaved ? 'Yes' : 'No',
    }),
    cancelNew: (cause: LeaveCause | undefined) => ({
      action: 'Add Pay Adjustment: Cancel',
      32: places.add,
      34: controlOf(cause),
      170: wayOf(cause),
      186: employee,
    }),

    openDetail: (count: number, name: string, sight: Sight) => ({
      action: 'View Pay Adjustment Details',
      label: name,
      32: places.history,
      34: 'Launch Card',
      75: name,
      92: places.details,
      93: count,
      127: rangeOf(sight),
      186: employee,
    }),
    edit: (count: number, name: string, sight: Sight) => ({
      action: 'Edit Pay Adjustment: Initiate',
      label: name,
      32: places.details,
      34: 'Button',
      75: name,
      92: places.edit,
      93: count,
      127: rangeOf(sight),
      170: 'Edit',
      186: employee,
    }),
    save: (isDone: boolean, name: string, fields: Fields, sight: Sight & { adjustmentCount: number }) => ({
      action: 'Edit Pay Adjustment: Save',
      label: name,
      32: places.edit,
      33: outcome(isDone),
      34: 'Button',
      75: name,
      92: places.details,
      93: sight.adjustmentCount,
      127: rangeOf(sight),
      170: 'Save',
      186: employee,
      ...reportOf(fields),
    }),
    cancel: (name: string, sight: Sight, cause: LeaveCause | undefined) => ({
      action: 'Edit Pay Adjustment: Cancel',
      label: name,
      32: places.edit,
      34: controlOf(cause),
      75: name,
      92: places.history,
      127: rangeOf(sight),
      170: wayOf(cause),
      186: employee,
    }),

    askToDelete: (day: Day, shown: number, name: string) => ({
      action: 'Delete Pay Adjustment: Initiate',
      ...deletion(day, shown, name),
      170: 'Delete',
    }),
    keep: (name: string) => ({
      action: 'Delete Pay Adjustment: Cancel',
      label: name,
      32: places.view,
      34: 'Button',
      70: question,
      75: name,
      170: 'Cancel',
      186: employee,
    }),
    remove: (day: Day, shown: number, name: string) => ({
      action: 'Delete Pay Adjustment: Confirm',
      ...deletion(day, shown, name),
      170: 'OK',
    }),

    asked: (isNew: boolean, cause: LeaveCause | undefined) => ({
      action: `${isNew ? 'Add' : 'Edit'} Pay Adjustment: Dirty Prompt Displayed`,
      label: 'Dirty Prompt Displayed',
      ...asked(isNew),
      170: wayOf(cause),
    }),
    answered: (isNew: boolean, stays: boolean) => ({
      action: `${isNew ? 'Add' : 'Edit'} Pay Adjustment: Dirty Prompt Selection`,
      ...asked(isNew),
      ...leaveAnswer(stays),
    }),
  },
);
