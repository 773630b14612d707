import { analytics, leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';

const list = 'People: People List: Overview Drawer';
const drawer = `${list}: Availability`;
const leaveQuestion = 'You have unsaved changes.';
const selection = { action: 'Edit Availability: Selections' };
const button = { control: 'Button' };

/** Opening and editing are reported with the person's sign-in id, saving with the worker id. */
const withSignInId = (id: string) => ({ 77: 'SSOGUID', person: id });

/** The event's id in the catalogue of analytics. */
const idOf = (event: number) => ({ eventId: `TAA:0${event}:20230801` });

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
      ...idOf(701),
      action: 'People: Sub-Navigation',
      label: 'Availability',
      ...withSignInId(person),
      area: 'People',
      where: list,
      control: 'Link',
      leadsTo: drawer,
      inside: undefined,
      controlText: 'Availability',
    }),
    edit: (person: string) => ({
      ...idOf(702),
      action: 'Edit Availability: Initiate',
      ...withSignInId(person),
    }),
    tickAllDay: (person: string, day: string, isSelected: boolean) => ({
      ...idOf(703),
      ...selection,
      ...withSignInId(person),
      label: `${isSelected ? 'Select' : 'Deselect'}: All Day`,
      control: 'Toggle',
      detail: day,
    }),
    addEntry: (person: string, day: string) => ({
      ...idOf(704),
      ...selection,
      ...withSignInId(person),
      label: 'Add Entry',
      control: 'Link',
      detail: day,
      controlText: 'Add Entry',
    }),
    removeEntry: (person: string, day: string) => ({
      ...idOf(705),
      ...selection,
      ...withSignInId(person),
      label: 'Remove Entry',
      control: 'X',
      detail: day,
      controlText: 'Remove Entry',
    }),
    changeTime: (person: string, day: string, field: 'Start Time' | 'End Time') => ({
      ...idOf(706),
      ...selection,
      ...withSignInId(person),
      label: 'Edit Time',
      control: 'Text Field',
      subject: field,
      detail: day,
    }),
    leaveQuestionShown: (trigger: string) => ({
      ...idOf(707),
      action: 'Edit Availability: Dirty Prompt Displayed',
      label: 'Dirty Prompt',
      message: leaveQuestion,
      controlText: trigger,
    }),
    leaveQuestionAnswered: (stays: boolean) => ({
      ...idOf(stays ? 709 : 708),
      action: 'Edit Availability: Dirty Prompt Selection',
      ...leaveAnswerDimensions(stays),
      ...button,
      message: leaveQuestion,
      leadsTo: stays ? undefined : list,
    }),
    cancel: (person: string) => ({
      ...idOf(710),
      action: 'Edit Availability: Cancel',
      ...withSignInId(person),
      ...button,
      leadsTo: list,
      controlText: 'Cancel',
    }),
    save: (worker: string, isDone: boolean) => ({
      ...idOf(711),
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
