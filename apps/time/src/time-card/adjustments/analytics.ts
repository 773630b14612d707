import { type Day, daysBetween, today } from '@vandrel/core/day';
import { analytics, leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import type { PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import {
  analyticsAreas,
  leavePromptText,
  periodNameOf,
  relativeRangeName,
  type ShownRange,
} from '../time-card-analytics';

const root = `${analyticsAreas.card}: Pay Adjustments`;
const places = {
  options: `${analyticsAreas.card}: Options: Pay Adjustments`,
  add: `${root}: Add Adjustment`,
  history: `${root}: History`,
  details: `${root}: History: View Details`,
  edit: `${root}: History: Edit Details`,
  review: `${root}: Review History: Edit Details`,
  view: `${root}: View Details`,
};
const question = "Do you want to delete this adjustment?  This can't be undone.";
const employee = 'Employee';

const rangeOf = (shownRange: ShownRange) =>
  `${relativeRangeName(shownRange)} ${periodNameOf(shownRange)}`;
const countOf = (count: number) => `${count} Pay Adjustments for Current Period`;

/** How the user has filled in a form. */
interface Fields {
  shownNames: readonly string[];
  changedNames: readonly string[];
  blankCount: number;
  requiredCount: number;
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

export function fieldsOf(entered: Entered, startValue: Entered): Fields {
  const allFields = Object.keys(names) as (keyof Entered)[];
  return {
    shownNames: allFields.map((field) => names[field]),
    changedNames: allFields
      .filter((field) => entered[field] !== startValue[field])
      .map((field) => names[field]),
    blankCount: allFields.filter((field) => !entered[field]).length,
    requiredCount: 3,
  };
}
const reportOf = ({ shownNames, changedNames, blankCount, requiredCount }: Fields) => ({
  62: changedNames.join(','),
  103: changedNames.length,
  summary: `${shownNames.length} Total Fields Displayed, ${changedNames.length} Fields Changed, ${blankCount} Left Blank, ${requiredCount} Required`,
  162: [...shownNames].sort().join(','),
});

/** The name of the control that closed the drawer. */
const closingControls: Partial<Record<string, string>> = {
  overlay: 'Negative Space',
  closeButton: 'X',
  escape: 'X',
  cancel: 'Cancel',
  back: 'Back Arrow',
};
const closingControlOf = (cause: LeaveCause | undefined) =>
  closingControls[cause ?? ''] ?? 'Unknown';
const controlOf = (cause: LeaveCause | undefined) =>
  cause === 'cancel' ? 'Button' : closingControlOf(cause);

const deletion = (day: Day, shown: number, name: string) => ({
  label: name,
  where: places.view,
  control: 'Button',
  timeSpan: daysBetween(day, today()),
  message: question,
  subject: name,
  shown,
  employmentType: employee,
});
const leavePrompt = (isNew: boolean) => ({
  where: isNew ? places.add : places.review,
  message: leavePromptText,
});

export const adjustmentAnalytics = analytics(
  { category: 'Time & Attendance', area: 'Time Card' },
  {
    open: (count: number, types: readonly PayAdjustmentType[]) => ({
      action: 'View Pay Adjustments',
      label: 'Open Pay Adjustments Drawer',
      where: analyticsAreas.card,
      control: 'Button',
      shown: countOf(count),
      controlText: 'Pay Adjustments',
      employmentType: employee,
      selection: types
        .map((type) => type.PayAdjustmentName)
        .sort()
        .join(','),
    }),
    showHistory: (shownRange: ShownRange) => ({
      action: 'Sub-Navigation',
      label: 'History',
      where: places.add,
      leadsTo: places.history,
      detail: rangeOf(shownRange),
    }),
    leaveDetail: {
      action: 'Sub-Navigation',
      label: 'Go Back to Add Adjustment',
      where: places.details,
      control: 'Back Arrow',
      leadsTo: places.options,
      controlText: 'Back Arrow',
    },
    leaveEdit: {
      action: 'Sub-Navigation',
      label: 'Go Back to Pay Adjustments Drawer',
      where: places.edit,
      control: 'Back Arrow',
      leadsTo: places.options,
      controlText: 'Back Arrow',
    },
    showForm: (count: number, shownRange: ShownRange) => ({
      action: 'Sub-Navigation',
      label: 'Add Adjustment',
      where: places.history,
      leadsTo: places.add,
      shown: count,
      detail: rangeOf(shownRange),
    }),
    saveNew: (
      isDone: boolean,
      name: string,
      day: Day,
      fields: Fields,
      shownRange: ShownRange & { adjustmentCount: number },
    ) => ({
      action: 'Add Pay Adjustment: Save',
      label: name,
      where: places.add,
      outcome: outcome(isDone),
      control: 'Button',
      timeSpan: daysBetween(today(), day),
      subject: name,
      shown: countOf(shownRange.adjustmentCount),
      detail: rangeOf(shownRange),
      controlText: 'Save',
      employmentType: employee,
      ...reportOf(fields),
    }),
    askAboutDay: (day: Day) => ({
      action: 'Add Pay Adjustment: Date Mismatch Warning Displayed',
      where: places.add,
      timeSpan: daysBetween(today(), day),
    }),
    answerAboutDay: (isSaved: boolean, day: Day) => ({
      action: 'Add Pay Adjustment: Date Mismatch Selection',
      label: isSaved ? 'Save' : 'Continue Editing',
      where: places.add,
      timeSpan: daysBetween(today(), day),
      controlText: isSaved ? 'Yes' : 'No',
    }),
    cancelNew: (cause: LeaveCause | undefined) => ({
      action: 'Add Pay Adjustment: Cancel',
      where: places.add,
      control: controlOf(cause),
      controlText: closingControlOf(cause),
      employmentType: employee,
    }),

    openDetail: (count: number, name: string, shownRange: ShownRange) => ({
      action: 'View Pay Adjustment Details',
      label: name,
      where: places.history,
      control: 'Launch Card',
      subject: name,
      leadsTo: places.details,
      shown: count,
      detail: rangeOf(shownRange),
      employmentType: employee,
    }),
    edit: (count: number, name: string, shownRange: ShownRange) => ({
      action: 'Edit Pay Adjustment: Initiate',
      label: name,
      where: places.details,
      control: 'Button',
      subject: name,
      leadsTo: places.edit,
      shown: count,
      detail: rangeOf(shownRange),
      controlText: 'Edit',
      employmentType: employee,
    }),
    save: (
      isDone: boolean,
      name: string,
      fields: Fields,
      shownRange: ShownRange & { adjustmentCount: number },
    ) => ({
      action: 'Edit Pay Adjustment: Save',
      label: name,
      where: places.edit,
      outcome: outcome(isDone),
      control: 'Button',
      subject: name,
      leadsTo: places.details,
      shown: shownRange.adjustmentCount,
      detail: rangeOf(shownRange),
      controlText: 'Save',
      employmentType: employee,
      ...reportOf(fields),
    }),
    cancel: (name: string, shownRange: ShownRange, cause: LeaveCause | undefined) => ({
      action: 'Edit Pay Adjustment: Cancel',
      label: name,
      where: places.edit,
      control: controlOf(cause),
      subject: name,
      leadsTo: places.history,
      detail: rangeOf(shownRange),
      controlText: closingControlOf(cause),
      employmentType: employee,
    }),

    askToDelete: (day: Day, shown: number, name: string) => ({
      action: 'Delete Pay Adjustment: Initiate',
      ...deletion(day, shown, name),
      controlText: 'Delete',
    }),
    keep: (name: string) => ({
      action: 'Delete Pay Adjustment: Cancel',
      label: name,
      where: places.view,
      control: 'Button',
      message: question,
      subject: name,
      controlText: 'Cancel',
      employmentType: employee,
    }),
    remove: (day: Day, shown: number, name: string) => ({
      action: 'Delete Pay Adjustment: Confirm',
      ...deletion(day, shown, name),
      controlText: 'OK',
    }),

    leaveQuestionShown: (isNew: boolean, cause: LeaveCause | undefined) => ({
      action: `${isNew ? 'Add' : 'Edit'} Pay Adjustment: Dirty Prompt Displayed`,
      label: 'Dirty Prompt Displayed',
      ...leavePrompt(isNew),
      controlText: closingControlOf(cause),
    }),
    leaveQuestionAnswered: (isNew: boolean, stays: boolean) => ({
      action: `${isNew ? 'Add' : 'Edit'} Pay Adjustment: Dirty Prompt Selection`,
      ...leavePrompt(isNew),
      ...leaveAnswerDimensions(stays),
    }),
  },
);
