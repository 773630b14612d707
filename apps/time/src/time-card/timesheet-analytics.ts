import { analytics, leaveAnswer } from '@vandrel/framework/analytics';
import { areas, offsetOf, periodOf, prompt, type Sight } from './time-card-analytics';

const edited = `${areas.overview}: Edit Time Card`;
const autofill = `${edited}: Autofill Options`;
const rangeOf = (sight: Sight) => ({ 127: `${offsetOf(sight)} ${periodOf(sight)}`, 168: `${periodOf(sight)} View` });
const way = (isNew: boolean) => (isNew ? 'Add' : 'Edit');

/** Of a time card that is filled in by hand. */
export const timesheetAnalytics = analytics(
  { category: 'Time & Attendance', area: 'Time Card', workflow: 'Edit Time Card' },
  {
    edit: (sight: Sight) => ({
      action: 'Edit Time Card: Initiate',
      where: areas.card,
      control: 'Edit Time Card',
      leadsTo: edited,
      shown: `${sight.range.shifts.length} Shifts Displayed`,
      ...rangeOf(sight),
    }),
    addEntry: (sight: Sight) => ({
      action: 'Edit Time Card: Selections',
      label: 'Add Entry: Initiate',
      where: edited,
      control: 'Hyperlink',
      controlText: 'Add Entry',
      ...rangeOf(sight),
    }),
    changeLevel: (sight: Sight, isNew: boolean, level: 'Org Unit' | 'Job Costing' | 'Labor Distribution') => ({
      action: 'Edit Time Card: Selections',
      label: `${way(isNew)} Entry: ${level}`,
      where: edited,
      ...rangeOf(sight),
    }),
    changeNote: (sight: Sight, isNew: boolean) => ({
      action: 'Edit Time Card: Selections',
      label: `${way(isNew)} Entry: Note`,
      where: edited,
      ...rangeOf(sight),
    }),
    removeEntry: (sight: Sight) => ({
      action: 'Edit Time Card: Selections',
      label: 'Remove Entry',
      where: edited,
      control: 'X',
      ...rangeOf(sight),
    }),
    cancel: (sight: Sight) => ({
      action: 'Edit Time Card: Cancel',
      where: edited,
      control: 'Button',
      leadsTo: areas.card,
      controlText: 'Cancel',
      ...rangeOf(sight),
    }),

    asked: (sight: Sight, trigger: string) => ({
      action: 'Edit Time Card: Dirty Prompt Displayed',
      label: 'Dirty Prompt Displayed',
      where: edited,
      message: prompt,
      controlText: trigger || 'Unknown',
      ...rangeOf(sight),
    }),
    answered: (sight: Sight, stays: boolean) => ({
      action: 'Edit Time Card: Dirty Prompt Selection',
      ...leaveAnswer(stays),
      where: edited,
      control: 'Button',
      message: prompt,
      ...rangeOf(sight),
    }),

    openAutofill: (sight: Sight) => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Initiate',
      where: edited,
      control: 'Button',
      leadsTo: autofill,
      controlText: 'Autofill',
      ...rangeOf(sight),
    }),
    cancelAutofill: (sight: Sight, how: 'X' | 'Cancel') => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Cancel',
      where: autofill,
      control: how === 'X' ? 'X' : 'Button',
      controlText: how,
      ...rangeOf(sight),
    }),
    autofill: (sight: Sight, isFromSchedule: boolean) => ({
      action: 'Edit Time Card: Selections',
      label: 'Auto Fill Time Card: Apply',
      where: autofill,
      control: 'Button',
      controlText: 'Apply',
      172: `Fill From ${isFromSchedule ? 'Schedule' : periodOf(sight)}`,
      ...rangeOf(sight),
    }),
  },
);
