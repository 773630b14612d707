import { analytics, leaveAnswerDimensions } from '@vandrel/framework/analytics';
import {
  analyticsAreas,
  leavePromptText,
  periodNameOf,
  relativeRangeName,
  type ShownRange,
} from './time-card-analytics';

const edited = `${analyticsAreas.overview}: Edit Time Card`;
const autofill = `${edited}: Autofill Options`;
const rangeOf = (shownRange: ShownRange) => ({
  detail: `${relativeRangeName(shownRange)} ${periodNameOf(shownRange)}`,
  view: `${periodNameOf(shownRange)} View`,
});
const way = (isNew: boolean) => (isNew ? 'Add' : 'Edit');

/** Analytics events for employees who type their hours. */
export const timesheetAnalytics = analytics(
  { category: 'Time & Attendance', area: 'Time Card', workflow: 'Edit Time Card' },
  {
    edit: (shownRange: ShownRange) => ({
      action: 'Edit Time Card: Initiate',
      where: analyticsAreas.card,
      control: 'Edit Time Card',
      leadsTo: edited,
      shown: `${shownRange.range.shifts.length} Shifts Displayed`,
      ...rangeOf(shownRange),
    }),
    addEntry: (shownRange: ShownRange) => ({
      action: 'Edit Time Card: Selections',
      label: 'Add Entry: Initiate',
      where: edited,
      control: 'Hyperlink',
      controlText: 'Add Entry',
      ...rangeOf(shownRange),
    }),
    changeLevel: (
      shownRange: ShownRange,
      isNew: boolean,
      level: 'Org Unit' | 'Job Costing' | 'Labor Distribution',
    ) => ({
      action: 'Edit Time Card: Selections',
      label: `${way(isNew)} Entry: ${level}`,
      where: edited,
      ...rangeOf(shownRange),
    }),
    changeNote: (shownRange: ShownRange, isNew: boolean) => ({
      action: 'Edit Time Card: Selections',
      label: `${way(isNew)} Entry: Note`,
      where: edited,
      ...rangeOf(shownRange),
    }),
    removeEntry: (shownRange: ShownRange) => ({
      action: 'Edit Time Card: Selections',
      label: 'Remove Entry',
      where: edited,
      control: 'X',
      ...rangeOf(shownRange),
    }),
    cancel: (shownRange: ShownRange) => ({
      action: 'Edit Time Card: Cancel',
      where: edited,
      control: 'Button',
      leadsTo: analyticsAreas.card,
      controlText: 'Cancel',
      ...rangeOf(shownRange),
    }),

    leaveQuestionShown: (shownRange: ShownRange, trigger: string) => ({
      action: 'Edit Time Card: Dirty Prompt Displayed',
      label: 'Dirty Prompt Displayed',
      where: edited,
      message: leavePromptText,
      controlText: trigger || 'Unknown',
      ...rangeOf(shownRange),
    }),
    leaveQuestionAnswered: (shownRange: ShownRange, stays: boolean) => ({
      action: 'Edit Time Card: Dirty Prompt Selection',
      ...leaveAnswerDimensions(stays),
      where: edited,
      control: 'Button',
      message: leavePromptText,
      ...rangeOf(shownRange),
    }),

    openAutofill: (shownRange: ShownRange) => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Initiate',
      where: edited,
      control: 'Button',
      leadsTo: autofill,
      controlText: 'Autofill',
      ...rangeOf(shownRange),
    }),
    cancelAutofill: (shownRange: ShownRange, control: 'X' | 'Cancel') => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Cancel',
      where: autofill,
      control: control === 'X' ? 'X' : 'Button',
      controlText: control,
      ...rangeOf(shownRange),
    }),
    autofill: (shownRange: ShownRange, isFromSchedule: boolean) => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Apply',
      where: autofill,
      control: 'Button',
      controlText: 'Apply',
      option: `Fill From ${isFromSchedule ? 'Schedule' : periodNameOf(shownRange)}`,
      ...rangeOf(shownRange),
    }),
  },
);
