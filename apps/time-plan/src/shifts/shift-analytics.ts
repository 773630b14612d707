import { analytics, type Dimensions, leaveAnswer, outcome } from '@vandrel/framework/analytics';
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

/** Of the drawer that is open, in which the user chooses something. */
const selection = (isEdit: boolean) => ({ action: `${word(isEdit)}: Selections`, 32: scope(isEdit), 200: word(isEdit) });
const hours = (paid: string, unpaid: string) => `${paid} Paid Hours, ${unpaid} Unpaid Hours`;

/** Shifts of templates are edited in a drawer of the same kind. */
const asked = (isEdit: boolean, isTemplate: boolean, events: readonly [edit: number, add: number, template: number]) => ({
  5: tag(events[isTemplate ? 2 : isEdit ? 0 : 1]),
  32: isTemplate ? `${area}: Templates: Edit Shift` : scope(isEdit),
  70: leaveQuestion,
  200: word(isEdit),
  ...(isTemplate && { 107: 'Templates' }),
});

const copied = (isSameEmployee: boolean) => (isSameEmployee ? 'Duplicate Shift Different Days' : 'Duplicate Shift Other Employees');
const toOthers = copied(false);
const choosing = `${editScope}: ${toOthers}: Select Employee`;
const duplicate = (event: number, isSameEmployee: boolean, label: string) => ({
  action: 'Edit Shift: Selections',
  label: `${copied(isSameEmployee)}: ${label}`,
  5: tag(event),
  32: `${editScope}: ${copied(isSameEmployee)}`,
  107: 'Duplicate Shift',
  200: 'Edit Shift',
});
const isSearched = (isSearching: boolean) => `Search / Filter Present: ${isSearching ? 'Yes' : 'No'}`;

type Times = Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'>;
const changedOnGrid = { ...selection(true), 32: schedules, 34: 'Schedules Grid' };
const isShorter = (shift: Times, to: Times) =>
  secondsBetween(shift.StartDateTime, to.StartDateTime) > 0 || secondsBetween(to.EndDateTime, shift.EndDateTime) > 0;
const dayOfMonth = (time: string) => dayIn(time).slice(8);
const isOnOtherDay = (shift: Times, to: Times) =>
  dayOfMonth(shift.StartDateTime) !== dayOfMonth(to.StartDateTime) || dayOfMonth(shift.EndDateTime) !== dayOfMonth(to.EndDateTime);

/** What administrators do with single shifts. Tags and dimensions are those that the firm's statistics read. */
export const shiftAnalytics = analytics(
  { category: area, 31: area, 107: 'Schedules' },
  {
    /** `shown`: what the schedule shows, as its other events tell it. */
    open: (isEdit: boolean, shown: Dimensions) => ({
      ...shown,
      action: `${word(isEdit)}: Initiate`,
      5: tag(isEdit ? 655 : 640),
      32: schedules,
      34: 'Grid',
      92: `${schedules}: ${word(isEdit)}`,
      170: isEdit ? 'Schedules Grid' : '+ Add Shift',
      200: word(isEdit),
    }),
    changeBreak: (isEdit: boolean, isBreak: boolean, isRemoval: boolean) => ({
      ...selection(isEdit),
      label: `${isRemoval ? 'Remove' : 'Add'} ${isBreak ? 'Break' : 'Meal'}`,
      5: tag(isRemoval ? (isEdit ? 662 : 641) : isEdit ? 663 : 642),
      34: isRemoval ? 'Trash Can' : 'Link',
      ...(!isRemoval && { 170: isBreak ? '+ Add break' : '+ Add meal' }),
    }),
    changeLevel: (isEdit: boolean, level: string) => ({
      ...selection(isEdit),
      label: `Change ${level}`,
      5: tag(isEdit ? 664 : 643),
      34: 'Drop Down',
    }),
    addTransfer: (isEdit: boolean) => ({
      ...selection(isEdit),
      label: 'Add Transfer',
      5: tag(isEdit ? 665 : 644),
      34: 'Link',
      170: '+ Add Transfer',
    }),
    removeTransfer: (isEdit: boolean) => ({
      ...selection(isEdit),
      label: 'Remove Transfer',
      5: tag(isEdit ? 666 : 645),
      34: 'Link',
      170: 'Remove',
    }),
    showError: (content: string) => ({
      action: 'Add Shift: Error Displayed',
      label: content,
      5: tag(648),
      32: scope(false),
      70: content,
      200: 'Add Shift',
    }),
    resize: (shift: Times, to: Times) => ({
      ...changedOnGrid,
      label: 'Change Shift Length',
      5: tag(657),
      127: `Make ${isShorter(shift, to) ? 'Shorter' : 'Longer'}`,
    }),
    move: (shift: Times, to: Times) => ({
      ...changedOnGrid,
      label: 'Move Shift',
      5: tag(658),
      127: `Change ${isOnOtherDay(shift, to) ? 'Day' : 'Time'}`,
    }),
    cancel: (isEdit: boolean, paid: string, unpaid: string) => ({
      action: `${word(isEdit)}: Cancel`,
      5: tag(isEdit ? 667 : 646),
      32: scope(isEdit),
      34: 'Negative Space',
      92: schedules,
      154: hours(paid, unpaid),
      170: 'Negative Space',
      200: word(isEdit),
    }),
    save: (isEdit: boolean, paid: string, unpaid: string, note: string, isSaved: boolean) => ({
      action: `${word(isEdit)}: Save`,
      5: tag(isEdit ? 668 : 647),
      32: scope(isEdit),
      33: outcome(isSaved),
      34: 'Button',
      92: schedules,
      127: note ? 'Note Added' : 'No Note Added',
      154: hours(paid, unpaid),
      170: 'Save',
      200: word(isEdit),
    }),
    showOverlap: (warning: string) => ({
      action: 'Edit Shift: Warning',
      label: warning,
      5: tag(669),
      32: editScope,
      70: warning,
      200: 'Edit Shift',
    }),

    asked: (isEdit: boolean, cause: string, isTemplate = false) => ({
      ...asked(isEdit, isTemplate, [672, 651, 751]),
      action: `${word(isEdit)}: Dirty Prompt Displayed`,
      label: 'Dirty Prompt Displayed',
      170: cause,
    }),
    answered: (isEdit: boolean, stays: boolean, isTemplate = false) => ({
      ...asked(isEdit, isTemplate, stays ? [674, 653, 753] : [673, 652, 752]),
      action: `${word(isEdit)}: Dirty Prompt Selection`,
      ...leaveAnswer(stays),
      92: stays ? undefined : `${area}: Overview`,
    }),

    askToDelete: (isFromDrawer: boolean) => ({
      action: `${deleteShift}: Initiate`,
      5: tag(676),
      32: placeOfDelete(isFromDrawer),
      34: isFromDrawer ? 'Link' : 'Trash Can',
      200: deleteShift,
    }),
    /** `isByButton`: else the question was closed without an answer. */
    keep: (isFromDrawer: boolean, question: string, isByButton: boolean) => ({
      action: `${deleteShift}: Cancel`,
      label: question,
      5: tag(677),
      32: placeOfDelete(isFromDrawer),
      34: isByButton ? 'Button' : 'X',
      70: question,
      127: 'Keep Shift',
      170: isByButton ? 'Keep' : 'X',
      200: deleteShift,
    }),
    remove: (isFromDrawer: boolean, question: string) => ({
      action: `${deleteShift}: Confirm`,
      label: question,
      5: tag(678),
      32: placeOfDelete(isFromDrawer),
      34: 'Button',
      70: question,
      127: deleteShift,
      170: 'Remove',
      200: deleteShift,
    }),
    openOptions: (text: string) => ({
      ...selection(true),
      label: 'Open Options Flyout',
      5: tag(869),
      34: 'Button',
      170: text,
    }),
    copy: (label: string, text: string, option: string) => ({
      ...selection(true),
      label,
      5: tag(870),
      34: 'List Item',
      92: `${editScope}: ${option}`,
      107: 'Duplicate Shift',
      170: text,
    }),

    closeHint: (isSameEmployee: boolean) => ({
      ...duplicate(871, isSameEmployee, 'Notification Closed'),
      34: 'X',
      106: "Select what days you want to add to this employee's schedule, up to 14 days in the future.",
      127: 'Get Started',
    }),
    openDays: (isSameEmployee: boolean) => ({
      ...duplicate(872, isSameEmployee, 'Initiate Date Selection'),
      34: 'Calendar',
    }),
    resetDays: (isSameEmployee: boolean) => ({
      ...duplicate(873, isSameEmployee, 'Reset Date Selection'),
      34: 'Link',
      170: 'Reset',
    }),
    cancelDays: (isSameEmployee: boolean) => ({
      ...duplicate(874, isSameEmployee, 'Cancel Date Selection'),
      34: 'Button',
      170: 'Cancel',
    }),
    saveDays: (isSameEmployee: boolean) => ({
      ...duplicate(875, isSameEmployee, 'Save Date Selection'),
      34: 'Button',
      170: 'Save',
    }),
    cancelCopy: (isSameEmployee: boolean) => ({
      ...duplicate(876, isSameEmployee, 'Cancel'),
      34: 'Button',
      92: editScope,
      170: 'Cancel',
    }),
    saveCopy: (isSameEmployee: boolean, people: number) => ({
      ...duplicate(877, isSameEmployee, 'Save'),
      34: 'Button',
      92: editScope,
      170: 'Save',
      ...(!isSameEmployee && { 99: people }),
    }),
    openPeople: {
      ...duplicate(878, false, 'Initiate Employee Selection'),
      34: 'Link',
      92: choosing,
      170: '+ Add Employees',
    },
    searchPeople: (isSearching: boolean) => ({
      ...duplicate(879, false, 'Search Employee Selection'),
      32: choosing,
      65: 'Live Search',
      122: isSearched(isSearching),
    }),
    cancelPeople: (isSearching: boolean) => ({
      ...duplicate(880, false, 'Cancel Employee Selection'),
      32: choosing,
      92: `${editScope}: ${toOthers}`,
      122: isSearched(isSearching),
    }),
    savePeople: (isSearching: boolean) => ({
      ...duplicate(881, false, 'Save Employee Selection'),
      32: choosing,
      92: `${editScope}: ${toOthers}`,
      122: isSearched(isSearching),
    }),
  },
);
