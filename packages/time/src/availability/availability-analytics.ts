import { analytics, leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';

const list = 'People: People List: Overview Drawer';
const drawer = `${list}: Availability`;
const question = 'You have unsaved changes.';
const selection = { action: 'Edit Availability: Selections' };
const button = { control: 'Button' };

/** Opening and editing are reported with the person's sign-in id, saving with the worker id. */
const of = (id: string) => ({ 77: 'SSOGUID', person: id });

/** The event's id in the catalogue of analytics. */
const tag = (event: number) => ({ eventId: `TAA:0${event}:20230801` });

/** For managers who edit an employee's availability. */
export const availabilityAnalytics = analytics(
  {
    category: 'Time & Attendance',
    area: 'Time & Attendance',
    where: drawer,
    inside: 'Availability Drawer',
    workflow: 'Edit Availability',
  },
  {
    open: (person: string) => ({
      ...tag(701),
      action: 'People: Sub-Navigation',
      label: 'Availability',
      ...of(person),
      area: 'People',
      where: list,
      control: 'Link',
      leadsTo: drawer,
      inside: undefined,
      controlText: 'Availability',
    }),
    edit: (person: string) => ({
      ...tag(702),
      action: 'Edit Availability: Initiate',
      ...of(person),
    }),
    tickAllDay: (person: string, day: string, isSelected: boolean) => ({
      ...tag(703),
      ...selection,
      ...of(person),
      label: `${isSelected ? 'Select' : 'Deselect'}: All Day`,
      control: 'Toggle',
      detail: day,
    }),
    addEntry: (person: string, day: string) => ({
      ...tag(704),
      ...selection,
      ...of(person),
      label: 'Add Entry',
      control: 'Link',
      detail: day,
      controlText: 'Add Entry',
    }),
    removeEntry: (person: string, day: string) => ({
      ...tag(705),
      ...selection,
      ...of(person),
      label: 'Remove Entry',
      control: 'X',
      detail: day,
      controlText: 'Remove Entry',
    }),
    changeTime: (person: string, day: string, field: 'Start Time' | 'End Time') => ({
      ...tag(706),
      ...selection,
      ...of(person),
      label: 'Edit Time',
      control: 'Text Field',
      subject: field,
      detail: day,
    }),
    asked: (trigger: string) => ({
      ...tag(707),
      action: 'Edit Availability: Dirty Prompt Displayed',
      label: 'Dirty Prompt',
      message: question,
      controlText: trigger,
    }),
    answered: (stays: boolean) => ({
      ...tag(stays ? 709 : 708),
      action: 'Edit Availability: Dirty Prompt Selection',
      ...leaveAnswerDimensions(stays),
      ...button,
      message: question,
      leadsTo: stays ? undefined : list,
    }),
    cancel: (person: string) => ({
      ...tag(710),
      action: 'Edit Availability: Cancel',
      ...of(person),
      ...button,
      leadsTo: list,
      controlText: 'Cancel',
    }),
    save: (worker: string, isDone: boolean) => ({
      ...tag(711),
      action: 'Edit Availability: Save',
      ...button,
      outcome: outcome(isDone),
      77: 'WEID',
      leadsTo: list,
      person: worker,
      controlText: 'Save',
    }),
  },
);
