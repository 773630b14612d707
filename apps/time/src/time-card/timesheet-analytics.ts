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
const rangeOf = (sight: ShownRange) => ({
  detail: `${relativeRangeName(sight)} ${periodNameOf(sight)}`,
  view: `${periodNameOf(sight)} View`,
});
const way = (isNew: boolean) => (isNew ? 'Add' : 'Edit');

/** Analytics events for employees who type their hours. */
export const timesheetAnalytics = analytics(
  { category: 'Time & Attendance', area: 'Time Card', workflow: 'Edit Time Card' },
  {
    edit: (sight: ShownRange) => ({
      action: 'Edit Time Card: Initiate',
      where: analyticsAreas.card,
      control: 'Edit Time Card',
      leadsTo: edited,
      shown: `${sight.range.shifts.length} Shifts Displayed`,
      ...rangeOf(sight),
    }),
    addEntry: (sight: ShownRange) => ({
      action: 'Edit Time Card: Selections',
      label: 'Add Entry: Initiate',
      where: edited,
      control: 'Hyperlink',
      controlText: 'Add Entry',
      ...rangeOf(sight),
    }),
    changeLevel: (
      sight: ShownRange,
      isNew: boolean,
      level: 'Org Unit' | 'Job Costing' | 'Labor Distribution',
    ) => ({
      action: 'Edit Time Card: Selections',
      label: `${way(isNew)} Entry: ${level}`,
      where: edited,
      ...rangeOf(sight),
    }),
    changeNote: (sight: ShownRange, isNew: boolean) => ({
      action: 'Edit Time Card: Selections',
      label: `${way(isNew)} Entry: Note`,
      where: edited,
      ...rangeOf(sight),
    }),
    removeEntry: (sight: ShownRange) => ({
      action: 'Edit Time Card: Selections',
      label: 'Remove Entry',
      where: edited,
      control: 'X',
      ...rangeOf(sight),
    }),
    cancel: (sight: ShownRange) => ({
      action: 'Edit Time Card: Cancel',
      where: edited,
      control: 'Button',
      leadsTo: analyticsAreas.card,
      controlText: 'Cancel',
      ...rangeOf(sight),
    }),

    asked: (sight: ShownRange, trigger: string) => ({
      action: 'Edit Time Card: Dirty Prompt Displayed',
      label: 'Dirty Prompt Displayed',
      where: edited,
      message: leavePromptText,
      controlText: trigger || 'Unknown',
      ...rangeOf(sight),
    }),
    answered: (sight: ShownRange, stays: boolean) => ({
      action: 'Edit Time Card: Dirty Prompt Selection',
      ...leaveAnswerDimensions(stays),
      where: edited,
      control: 'Button',
      message: leavePromptText,
      ...rangeOf(sight),
    }),

    openAutofill: (sight: ShownRange) => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Initiate',
      where: edited,
      control: 'Button',
      leadsTo: autofill,
      controlText: 'Autofill',
      ...rangeOf(sight),
    }),
    cancelAutofill: (sight: ShownRange, how: 'X' | 'Cancel') => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Cancel',
      where: autofill,
      control: how === 'X' ? 'X' : 'Button',
      controlText: how,
      ...rangeOf(sight),
    }),
    autofill: (sight: ShownRange, isFromSchedule: boolean) => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Apply',
      where: autofill,
      control: 'Button',
      controlText: 'Apply',
      option: `Fill From ${isFromSchedule ? 'Schedule' : periodNameOf(sight)}`,
      ...rangeOf(sight),
    }),
  },
);
