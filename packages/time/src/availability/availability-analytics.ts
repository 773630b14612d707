import { analytics, leaveAnswer, outcome } from '@vandrel/framework/analytics';

const list = 'People: People List: Overview Drawer';
const drawer = `${list}: Availability`;
const question = 'You have unsaved changes.';
const selection = { action: 'Edit Availability: Selections' };
const button = { 34: 'Button' };

/** By sign-in id, for what is done with a person's availability; by worker id for what is saved. */
const of = (id: string) => ({ 77: 'SSOGUID', 167: id });

/** By which the catalogue of reports knows one. */
const tag = (event: number) => ({ 5: `TAA:0${event}:20230801` });

/** Of those who say for somebody else when they can work. */
export const availabilityAnalytics = analytics(
  { category: 'Time & Attendance', 31: 'Time & Attendance', 32: drawer, 107: 'Availability Drawer', 200: 'Edit Availability' },
  {
    open: (person: string) => ({
      ...tag(701),
      action: 'People: Sub-Navigation',
      label: 'Availability',
      ...of(person),
      31: 'People',
      32: list,
      34: 'Link',
      92: drawer,
      107: undefined,
      170: 'Availability',
    }),
    edit: (person: string) => ({ ...tag(702), action: 'Edit Availability: Initiate', ...of(person) }),
    tickAllDay: (person: string, day: string, isSelected: boolean) => ({
      ...tag(703),
      ...selection,
      ...of(person),
      label: `${isSelected ? 'Select' : 'Deselect'}: All Day`,
      34: 'Toggle',
      127: day,
    }),
    addEntry: (person: string, day: string) => ({
      ...tag(704),
      ...selection,
      ...of(person),
      label: 'Add Entry',
      34: 'Link',
      127: day,
      170: 'Add Entry',
    }),
    removeEntry: (person: string, day: string) => ({
      ...tag(705),
      ...selection,
      ...of(person),
      label: 'Remove Entry',
      34: 'X',
      127: day,
      170: 'Remove Entry',
    }),
    changeTime: (person: string, day: string, field: 'Start Time' | 'End Time') => ({
      ...tag(706),
      ...selection,
      ...of(person),
      label: 'Edit Time',
      34: 'Text Field',
      75: field,
      127: day,
    }),
    asked: (trigger: string) => ({
      ...tag(707),
      action: 'Edit Availability: Dirty Prompt Displayed',
      label: 'Dirty Prompt',
      70: question,
      170: trigger,
    }),
    answered: (stays: boolean) => ({
      ...tag(stays ? 709 : 708),
      action: 'Edit Availability: Dirty Prompt Selection',
      ...leaveAnswer(stays),
      ...button,
      70: question,
      92: stays ? undefined : list,
    }),
    cancel: (person: string) => ({
      ...tag(710),
      action: 'Edit Availability: Cancel',
      ...of(person),
      ...button,
      92: list,
      170: 'Cancel',
    }),
    save: (worker: string, isDone: boolean) => ({
      ...tag(711),
      action: 'Edit Availability: Save',
      ...button,
      33: outcome(isDone),
      77: 'WEID',
      92: list,
      167: worker,
      170: 'Save',
    }),
  },
);
