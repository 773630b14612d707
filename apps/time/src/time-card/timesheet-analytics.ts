import { analytics, leaveAnswer } from '@vandrel/framework/analytics';
import { areas, offsetOf, periodOf, prompt, type Sight } from './time-card-analytics';

const edited = `${areas.overview}: Edit Time Card`;
const autofill = `${edited}: Autofill Options`;
const rangeOf = (sight: Sight) => ({ 127: `${offsetOf(sight)} ${periodOf(sight)}`, 168: `${periodOf(sight)} View` });
const way = (isNew: boolean) => (isNew ? 'Add' : 'Edit');

/** Of a time card that is filled in by hand. */
export const timesheetAnalytics = analytics(
  { category: 'Time & Attendance', 31: 'Time Card', 200: 'Edit Time Card' },
  {
    edit: (sight: Sight) => ({
      action: 'Edit Time Card: Initiate',
      32: areas.card,
      34: 'Edit Time Card',
      92: edited,
      93: `${sight.range.shifts.length} Shifts Displayed`,
      ...rangeOf(sight),
    }),
    addEntry: (sight: Sight) => ({
      action: 'Edit Time Card: Selections',
      label: 'Add Entry: Initiate',
      32: edited,
      34: 'Hyperlink',
      170: 'Add Entry',
      ...rangeOf(sight),
    }),
    changeLevel: (sight: Sight, isNew: boolean, level: 'Org Unit' | 'Job Costing' | 'Labor Distribution') => ({
      action: 'Edit Time Card: Selections',
      label: `${way(isNew)} Entry: ${level}`,
      32: edited,
      ...rangeOf(sight),
    }),
    changeNote: (sight: Sight, isNew: boolean) => ({
      action: 'Edit Time Card: Selections',
      label: `${way(isNew)} Entry: Note`,
      32: edited,
      ...rangeOf(sight),
    }),
    removeEntry: (sight: Sight) => ({
      action: 'Edit Time Card: Selections',
      label: 'Remove Entry',
      32: edited,
      34: 'X',
      ...rangeOf(sight),
    }),
    cancel: (sight: Sight) => ({
      action: 'Edit Time Card: Cancel',
      32: edited,
      34: 'Button',
      92: areas.card,
      170: 'Cancel',
      ...rangeOf(sight),
    }),

    asked: (sight: Sight, trigger: string) => ({
      action: 'Edit Time Card: Dirty Prompt Displayed',
      label: 'Dirty Prompt Displayed',
      32: edited,
      70: prompt,
      170: trigger || 'Unknown',
      ...rangeOf(sight),
    }),
    answered: (sight: Sight, stays: boolean) => ({
      action: 'Edit Time Card: Dirty Prompt Selection',
      ...leaveAnswer(stays),
      32: edited,
      34: 'Button',
      70: prompt,
      ...rangeOf(sight),
    }),

    openAutofill: (sight: Sight) => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Initiate',
      32: edited,
      34: 'Button',
      92: autofill,
      170: 'Autofill',
      ...rangeOf(sight),
    }),
    cancelAutofill: (sight: Sight, how: 'X' | 'Cancel') => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Cancel',
      32: autofill,
      34: how === 'X' ? 'X' : 'Button',
      170: how,
      ...rangeOf(sight),
    }),
    autofill: (sight: Sight, isFromSchedule: boolean) => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Apply',
      32: autofill,
      34: 'Button',
      170: 'Apply',
      172: `Fill From ${isFromSchedule ? 'Schedule' : periodOf(sight)}`,
      ...rangeOf(sight),
    }),
  },
);
