import {
  analytics,
  type Dimensions,
  leaveAnswerDimensions,
  outcome,
} from '@vandrel/framework/analytics';
import { dayIn } from '@vandrel/time/clock';
import { secondsBetween } from '@vandrel/time/periods';
import type { ScheduleShift } from '@vandrel/time/schedule';
import type { ShiftHours } from './shift-rules';

const area = 'Time & Attendance';
const schedules = `${area}: Schedules`;
const tag = (event: number) => `TAA:0${event}:20220223`;

type Workflow = 'Add Shift' | 'Edit Shift';
const workflowOf = (isEdit: boolean): Workflow => (isEdit ? 'Edit Shift' : 'Add Shift');
const drawerOf = (workflow: Workflow) => `${schedules}: ${workflow}`;
const editDrawer = drawerOf('Edit Shift');
const deleteShift = 'Delete Shift';
const placeOfDelete = (isFromDrawer: boolean) => (isFromDrawer ? editDrawer : schedules);

const selectionIn = (workflow: Workflow) => ({
  action: `${workflow}: Selections`,
  where: drawerOf(workflow),
  workflow,
});
const selection = (isEdit: boolean) => selectionIn(workflowOf(isEdit));
const segmentName = (isBreak: boolean) => (isBreak ? 'Break' : 'Meal');
const hoursText = ({ paid, unpaid }: ShiftHours) => `${paid} Paid Hours, ${unpaid} Unpaid Hours`;

/** The drawers that ask about unsaved changes, with the numbers of their events. */
const leaveQuestions = {
  add: { workflow: 'Add Shift', inside: 'Schedules', asked: 651, left: 652, stayed: 653 },
  edit: { workflow: 'Edit Shift', inside: 'Schedules', asked: 672, left: 673, stayed: 674 },
  editTemplate: { workflow: 'Edit Shift', inside: 'Templates', asked: 751, left: 752, stayed: 753 },
} as const;
type ShiftDrawerKind = keyof typeof leaveQuestions;
const leaveQuestion = (drawer: ShiftDrawerKind) => {
  const { workflow, inside } = leaveQuestions[drawer];
  return {
    where: drawer === 'editTemplate' ? `${area}: Templates: Edit Shift` : drawerOf(workflow),
    message: 'You have unsaved changes.',
    workflow,
    inside,
  };
};

const toSameEmployee = 'Duplicate Shift Different Days';
const toOthers = 'Duplicate Shift Other Employees';
const targetOf = (isSameEmployee: boolean) => (isSameEmployee ? toSameEmployee : toOthers);
const choosing = `${editDrawer}: ${toOthers}: Select Employee`;
const duplicate = (event: number, target: string, label: string) => ({
  action: 'Edit Shift: Selections',
  label: `${target}: ${label}`,
  eventId: tag(event),
  where: `${editDrawer}: ${target}`,
  inside: 'Duplicate Shift',
  workflow: 'Edit Shift',
});
const searchPresenceOf = (isSearching: boolean) =>
  `Search / Filter Present: ${isSearching ? 'Yes' : 'No'}`;

type Times = Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'>;
const changedOnGrid = {
  ...selectionIn('Edit Shift'),
  where: schedules,
  control: 'Schedules Grid',
};
const isShorter = (shift: Times, to: Times) =>
  secondsBetween(shift.StartDateTime, to.StartDateTime) > 0 ||
  secondsBetween(to.EndDateTime, shift.EndDateTime) > 0;
const dayOfMonth = (time: string) => dayIn(time).slice(8);
const isOnOtherDay = (shift: Times, to: Times) =>
  dayOfMonth(shift.StartDateTime) !== dayOfMonth(to.StartDateTime) ||
  dayOfMonth(shift.EndDateTime) !== dayOfMonth(to.EndDateTime);

interface ShiftSave {
  isEdit: boolean;
  hours: ShiftHours;
  hasNote: boolean;
  isSaved: boolean;
}
interface KeepAnswer {
  isFromDrawer: boolean;
  question: string;
  /** False if the user closed the question without an answer. */
  isByButton: boolean;
}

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
      action: `${workflowOf(isEdit)}: Initiate`,
      eventId: tag(isEdit ? 655 : 640),
      where: schedules,
      control: 'Grid',
      leadsTo: `${schedules}: ${workflowOf(isEdit)}`,
      controlText: isEdit ? 'Schedules Grid' : '+ Add Shift',
      workflow: workflowOf(isEdit),
    }),
    removeBreak: ({ isEdit, isBreak }: { isEdit: boolean; isBreak: boolean }) => ({
      ...selection(isEdit),
      label: `Remove ${segmentName(isBreak)}`,
      eventId: tag(isEdit ? 662 : 641),
      control: 'Trash Can',
    }),
    addBreak: ({ isEdit, isBreak }: { isEdit: boolean; isBreak: boolean }) => ({
      ...selection(isEdit),
      label: `Add ${segmentName(isBreak)}`,
      eventId: tag(isEdit ? 663 : 642),
      control: 'Link',
      controlText: isBreak ? '+ Add break' : '+ Add meal',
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
    errorShown: (content: string) => ({
      action: 'Add Shift: Error Displayed',
      label: content,
      eventId: tag(648),
      where: drawerOf('Add Shift'),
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
    cancel: (isEdit: boolean, hours: ShiftHours) => ({
      action: `${workflowOf(isEdit)}: Cancel`,
      eventId: tag(isEdit ? 667 : 646),
      where: drawerOf(workflowOf(isEdit)),
      control: 'Negative Space',
      leadsTo: schedules,
      summary: hoursText(hours),
      controlText: 'Negative Space',
      workflow: workflowOf(isEdit),
    }),
    save: ({ isEdit, hours, hasNote, isSaved }: ShiftSave) => ({
      action: `${workflowOf(isEdit)}: Save`,
      eventId: tag(isEdit ? 668 : 647),
      where: drawerOf(workflowOf(isEdit)),
      outcome: outcome(isSaved),
      control: 'Button',
      leadsTo: schedules,
      detail: hasNote ? 'Note Added' : 'No Note Added',
      summary: hoursText(hours),
      controlText: 'Save',
      workflow: workflowOf(isEdit),
    }),
    overlapShown: (warning: string) => ({
      action: 'Edit Shift: Warning',
      label: warning,
      eventId: tag(669),
      where: editDrawer,
      message: warning,
      workflow: 'Edit Shift',
    }),

    leaveQuestionShown: (drawer: ShiftDrawerKind, cause: string) => ({
      ...leaveQuestion(drawer),
      action: `${leaveQuestions[drawer].workflow}: Dirty Prompt Displayed`,
      label: 'Dirty Prompt Displayed',
      eventId: tag(leaveQuestions[drawer].asked),
      controlText: cause,
    }),
    leaveQuestionAnswered: (drawer: ShiftDrawerKind, stays: boolean) => ({
      ...leaveQuestion(drawer),
      action: `${leaveQuestions[drawer].workflow}: Dirty Prompt Selection`,
      eventId: tag(leaveQuestions[drawer][stays ? 'stayed' : 'left']),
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
    keep: ({ isFromDrawer, question, isByButton }: KeepAnswer) => ({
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
      ...selectionIn('Edit Shift'),
      label: 'Open Options Flyout',
      eventId: tag(869),
      control: 'Button',
      controlText: text,
    }),
    copy: ({ label, text, option }: { label: string; text: string; option: string }) => ({
      ...selectionIn('Edit Shift'),
      label,
      eventId: tag(870),
      control: 'List Item',
      leadsTo: `${editDrawer}: ${option}`,
      inside: 'Duplicate Shift',
      controlText: text,
    }),

    closeHint: (isSameEmployee: boolean) => ({
      ...duplicate(871, targetOf(isSameEmployee), 'Notification Closed'),
      control: 'X',
      noticeText:
        "Select what days you want to add to this employee's schedule, up to 14 days in the future.",
      detail: 'Get Started',
    }),
    openDays: (isSameEmployee: boolean) => ({
      ...duplicate(872, targetOf(isSameEmployee), 'Initiate Date Selection'),
      control: 'Calendar',
    }),
    resetDays: (isSameEmployee: boolean) => ({
      ...duplicate(873, targetOf(isSameEmployee), 'Reset Date Selection'),
      control: 'Link',
      controlText: 'Reset',
    }),
    cancelDays: (isSameEmployee: boolean) => ({
      ...duplicate(874, targetOf(isSameEmployee), 'Cancel Date Selection'),
      control: 'Button',
      controlText: 'Cancel',
    }),
    saveDays: (isSameEmployee: boolean) => ({
      ...duplicate(875, targetOf(isSameEmployee), 'Save Date Selection'),
      control: 'Button',
      controlText: 'Save',
    }),
    cancelCopy: (isSameEmployee: boolean) => ({
      ...duplicate(876, targetOf(isSameEmployee), 'Cancel'),
      control: 'Button',
      leadsTo: editDrawer,
      controlText: 'Cancel',
    }),
    saveCopy: (isSameEmployee: boolean, people: number) => ({
      ...duplicate(877, targetOf(isSameEmployee), 'Save'),
      control: 'Button',
      leadsTo: editDrawer,
      controlText: 'Save',
      ...(!isSameEmployee && { total: people }),
    }),
    openPeople: {
      ...duplicate(878, toOthers, 'Initiate Employee Selection'),
      control: 'Link',
      leadsTo: choosing,
      controlText: '+ Add Employees',
    },
    searchPeople: (isSearching: boolean) => ({
      ...duplicate(879, toOthers, 'Search Employee Selection'),
      where: choosing,
      65: 'Live Search',
      searchPresence: searchPresenceOf(isSearching),
    }),
    cancelPeople: (isSearching: boolean) => ({
      ...duplicate(880, toOthers, 'Cancel Employee Selection'),
      where: choosing,
      leadsTo: `${editDrawer}: ${toOthers}`,
      searchPresence: searchPresenceOf(isSearching),
    }),
    savePeople: (isSearching: boolean) => ({
      ...duplicate(881, toOthers, 'Save Employee Selection'),
      where: choosing,
      leadsTo: `${editDrawer}: ${toOthers}`,
      searchPresence: searchPresenceOf(isSearching),
    }),
  },
);
