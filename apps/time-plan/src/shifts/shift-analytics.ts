import {
  analytics,
  type Dimensions,
  leaveAnswerDimensions,
  outcome,
} from '@vandrel/framework/analytics';
import { dayIn } from '@vandrel/time/clock';
import { secondsBetween } from '@vandrel/time/periods';
import type { ScheduleShift } from '@vandrel/time/schedule';

const area = 'Time & Attendance';
const schedules = `${area}: Schedules`;
const leaveQuestion = 'You have unsaved changes.';
const tag = (event: number) => `TAA:0${event}:20220223`;

const word = (isEdit: boolean) => (isEdit ? 'Edit Shift' : 'Add Shift');
const scope = (isEdit: boolean) => `${schedules}: ${word(isEdit)}`;
const editScope = scope(true);
const deleteShift = 'Delete Shift';
const placeOfDelete = (isFromDrawer: boolean) => (isFromDrawer ? editScope : schedules);

const selection = (isEdit: boolean) => ({
  action: `${word(isEdit)}: Selections`,
  where: scope(isEdit),
  workflow: word(isEdit),
});
const hours = (paid: string, unpaid: string) => `${paid} Paid Hours, ${unpaid} Unpaid Hours`;

/** Events for the question about unsaved changes. Template shifts use the same kind of drawer. */
const asked = (
  isEdit: boolean,
  isTemplate: boolean,
  events: readonly [edit: number, add: number, template: number],
) => ({
  eventId: tag(events[isTemplate ? 2 : isEdit ? 0 : 1]),
  where: isTemplate ? `${area}: Templates: Edit Shift` : scope(isEdit),
  message: leaveQuestion,
  workflow: word(isEdit),
  ...(isTemplate && { inside: 'Templates' }),
});

const copied = (isSameEmployee: boolean) =>
  isSameEmployee ? 'Duplicate Shift Different Days' : 'Duplicate Shift Other Employees';
const toOthers = copied(false);
const choosing = `${editScope}: ${toOthers}: Select Employee`;
const duplicate = (event: number, isSameEmployee: boolean, label: string) => ({
  action: 'Edit Shift: Selections',
  label: `${copied(isSameEmployee)}: ${label}`,
  eventId: tag(event),
  where: `${editScope}: ${copied(isSameEmployee)}`,
  inside: 'Duplicate Shift',
  workflow: 'Edit Shift',
});
const isSearched = (isSearching: boolean) =>
  `Search / Filter Present: ${isSearching ? 'Yes' : 'No'}`;

type Times = Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'>;
const changedOnGrid = { ...selection(true), where: schedules, control: 'Schedules Grid' };
const isShorter = (shift: Times, to: Times) =>
  secondsBetween(shift.StartDateTime, to.StartDateTime) > 0 ||
  secondsBetween(to.EndDateTime, shift.EndDateTime) > 0;
const dayOfMonth = (time: string) => dayIn(time).slice(8);
const isOnOtherDay = (shift: Times, to: Times) =>
  dayOfMonth(shift.StartDateTime) !== dayOfMonth(to.StartDateTime) ||
  dayOfMonth(shift.EndDateTime) !== dayOfMonth(to.EndDateTime);

/**
 * Analytics events for single shifts. The firm's statistics depend on these exact tags and
 * dimensions.
 */
export const shiftAnalytics = analytics(
  { category: area, area, inside: 'Schedules' },
  {
    /** `shown` describes the schedule, in the form that its other events use. */
    open: (isEdit: boolean, shown: Dimensions) => ({
      ...shown,
      action: `${word(isEdit)}: Initiate`,
      eventId: tag(isEdit ? 655 : 640),
      where: schedules,
      control: 'Grid',
      leadsTo: `${schedules}: ${word(isEdit)}`,
      controlText: isEdit ? 'Schedules Grid' : '+ Add Shift',
      workflow: word(isEdit),
    }),
    changeBreak: (isEdit: boolean, isBreak: boolean, isRemoval: boolean) => ({
      ...selection(isEdit),
      label: `${isRemoval ? 'Remove' : 'Add'} ${isBreak ? 'Break' : 'Meal'}`,
      eventId: tag(isRemoval ? (isEdit ? 662 : 641) : isEdit ? 663 : 642),
      control: isRemoval ? 'Trash Can' : 'Link',
      ...(!isRemoval && { controlText: isBreak ? '+ Add break' : '+ Add meal' }),
    }),
    changeLevel: (isEdit: boolean, level: string) => ({
      ...selection(isEdit),
      label: `Change ${level}`,
      eventId: tag(isEdit ? 664 : 643),
      control: 'Drop Down',
    }),
    addTransfer: (isEdit: boolean) => ({
      ...selection(isEdit),
      label: 'Add Transfer',
      eventId: tag(isEdit ? 665 : 644),
      control: 'Link',
      controlText: '+ Add Transfer',
    }),
    removeTransfer: (isEdit: boolean) => ({
      ...selection(isEdit),
      label: 'Remove Transfer',
      eventId: tag(isEdit ? 666 : 645),
      control: 'Link',
      controlText: 'Remove',
    }),
    showError: (content: string) => ({
      action: 'Add Shift: Error Displayed',
      label: content,
      eventId: tag(648),
      where: scope(false),
      message: content,
      workflow: 'Add Shift',
    }),
    resize: (shift: Times, to: Times) => ({
      ...changedOnGrid,
      label: 'Change Shift Length',
      eventId: tag(657),
      detail: `Make ${isShorter(shift, to) ? 'Shorter' : 'Longer'}`,
    }),
    move: (shift: Times, to: Times) => ({
      ...changedOnGrid,
      label: 'Move Shift',
      eventId: tag(658),
      detail: `Change ${isOnOtherDay(shift, to) ? 'Day' : 'Time'}`,
    }),
    cancel: (isEdit: boolean, paid: string, unpaid: string) => ({
      action: `${word(isEdit)}: Cancel`,
      eventId: tag(isEdit ? 667 : 646),
      where: scope(isEdit),
      control: 'Negative Space',
      leadsTo: schedules,
      summary: hours(paid, unpaid),
      controlText: 'Negative Space',
      workflow: word(isEdit),
    }),
    save: (isEdit: boolean, paid: string, unpaid: string, note: string, isSaved: boolean) => ({
      action: `${word(isEdit)}: Save`,
      eventId: tag(isEdit ? 668 : 647),
      where: scope(isEdit),
      outcome: outcome(isSaved),
      control: 'Button',
      leadsTo: schedules,
      detail: note ? 'Note Added' : 'No Note Added',
      summary: hours(paid, unpaid),
      controlText: 'Save',
      workflow: word(isEdit),
    }),
    showOverlap: (warning: string) => ({
      action: 'Edit Shift: Warning',
      label: warning,
      eventId: tag(669),
      where: editScope,
      message: warning,
      workflow: 'Edit Shift',
    }),

    asked: (isEdit: boolean, cause: string, isTemplate = false) => ({
      ...asked(isEdit, isTemplate, [672, 651, 751]),
      action: `${word(isEdit)}: Dirty Prompt Displayed`,
      label: 'Dirty Prompt Displayed',
      controlText: cause,
    }),
    answered: (isEdit: boolean, stays: boolean, isTemplate = false) => ({
      ...asked(isEdit, isTemplate, stays ? [674, 653, 753] : [673, 652, 752]),
      action: `${word(isEdit)}: Dirty Prompt Selection`,
      ...leaveAnswerDimensions(stays),
      leadsTo: stays ? undefined : `${area}: Overview`,
    }),

    askToDelete: (isFromDrawer: boolean) => ({
      action: `${deleteShift}: Initiate`,
      eventId: tag(676),
      where: placeOfDelete(isFromDrawer),
      control: isFromDrawer ? 'Link' : 'Trash Can',
      workflow: deleteShift,
    }),
    /** `isByButton` is false if the user closed the question without an answer. */
    keep: (isFromDrawer: boolean, question: string, isByButton: boolean) => ({
      action: `${deleteShift}: Cancel`,
      label: question,
      eventId: tag(677),
      where: placeOfDelete(isFromDrawer),
      control: isByButton ? 'Button' : 'X',
      message: question,
      detail: 'Keep Shift',
      controlText: isByButton ? 'Keep' : 'X',
      workflow: deleteShift,
    }),
    remove: (isFromDrawer: boolean, question: string) => ({
      action: `${deleteShift}: Confirm`,
      label: question,
      eventId: tag(678),
      where: placeOfDelete(isFromDrawer),
      control: 'Button',
      message: question,
      detail: deleteShift,
      controlText: 'Remove',
      workflow: deleteShift,
    }),
    openOptions: (text: string) => ({
      ...selection(true),
      label: 'Open Options Flyout',
      eventId: tag(869),
      control: 'Button',
      controlText: text,
    }),
    copy: (label: string, text: string, option: string) => ({
      ...selection(true),
      label,
      eventId: tag(870),
      control: 'List Item',
      leadsTo: `${editScope}: ${option}`,
      inside: 'Duplicate Shift',
      controlText: text,
    }),

    closeHint: (isSameEmployee: boolean) => ({
      ...duplicate(871, isSameEmployee, 'Notification Closed'),
      control: 'X',
      noticeText:
        "Select what days you want to add to this employee's schedule, up to 14 days in the future.",
      detail: 'Get Started',
    }),
    openDays: (isSameEmployee: boolean) => ({
      ...duplicate(872, isSameEmployee, 'Initiate Date Selection'),
      control: 'Calendar',
    }),
    resetDays: (isSameEmployee: boolean) => ({
      ...duplicate(873, isSameEmployee, 'Reset Date Selection'),
      control: 'Link',
      controlText: 'Reset',
    }),
    cancelDays: (isSameEmployee: boolean) => ({
      ...duplicate(874, isSameEmployee, 'Cancel Date Selection'),
      control: 'Button',
      controlText: 'Cancel',
    }),
    saveDays: (isSameEmployee: boolean) => ({
      ...duplicate(875, isSameEmployee, 'Save Date Selection'),
      control: 'Button',
      controlText: 'Save',
    }),
    cancelCopy: (isSameEmployee: boolean) => ({
      ...duplicate(876, isSameEmployee, 'Cancel'),
      control: 'Button',
      leadsTo: editScope,
      controlText: 'Cancel',
    }),
    saveCopy: (isSameEmployee: boolean, people: number) => ({
      ...duplicate(877, isSameEmployee, 'Save'),
      control: 'Button',
      leadsTo: editScope,
      controlText: 'Save',
      ...(!isSameEmployee && { total: people }),
    }),
    openPeople: {
      ...duplicate(878, false, 'Initiate Employee Selection'),
      control: 'Link',
      leadsTo: choosing,
      controlText: '+ Add Employees',
    },
    searchPeople: (isSearching: boolean) => ({
      ...duplicate(879, false, 'Search Employee Selection'),
      where: choosing,
      65: 'Live Search',
      searchPresence: isSearched(isSearching),
    }),
    cancelPeople: (isSearching: boolean) => ({
      ...duplicate(880, false, 'Cancel Employee Selection'),
      where: choosing,
      leadsTo: `${editScope}: ${toOthers}`,
      searchPresence: isSearched(isSearching),
    }),
    savePeople: (isSearching: boolean) => ({
      ...duplicate(881, false, 'Save Employee Selection'),
      where: choosing,
      leadsTo: `${editScope}: ${toOthers}`,
      searchPresence: isSearched(isSearching),
    }),
  },
);
