import { analytics, leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';

const area = 'Time & Attendance';
const templates = `${area}: Schedules: Templates`;
const leaveQuestion = 'You have unsaved changes.';
const tag = (event: number) => `TAA:0${event}:20220223`;

/** Every field has separate events for adding and editing. */
const adding = {
  action: 'Add Shift: Selections',
  where: `${templates}: Add Shift`,
  workflow: 'Add Shift',
};
const editing = {
  action: 'Edit Shift: Selections',
  where: `${area}: Templates: Edit Shift`,
  workflow: 'Edit Shift',
};
const kindOf = (isBreak: boolean) => (isBreak ? 'Break' : 'Meal');
const yesOrNo = (isTrue: boolean) => (isTrue ? 'Yes' : 'No');
interface AppliedDays {
  applyToAllDays: boolean;
  excludeWeekends: boolean;
}
const appliedDaysText = ({ applyToAllDays, excludeWeekends }: AppliedDays) =>
  `All Template Dates Applied: ${yesOrNo(applyToAllDays)}, Exclude Weekend Days: ${yesOrNo(excludeWeekends)}`;
const controlOf = (click: string) => (click === 'Cancel' ? 'Button' : click);
const question = {
  label: 'Dirty Prompt Displayed',
  where: adding.where,
  message: leaveQuestion,
  workflow: 'Add Shift',
};

/**
 * Analytics events for the shifts of a template. The firm's statistics depend on these exact tags
 * and dimensions.
 */
export const templateShiftAnalytics = analytics(
  { category: area, area, inside: 'Templates' },
  {
    addBreakToNew: ({ isBreak }: { isBreak: boolean }) => ({
      ...adding,
      label: `Add ${kindOf(isBreak)}`,
      eventId: tag(731),
      control: 'Link',
      controlText: `+ Add ${kindOf(isBreak)}`,
    }),
    removeBreakOfNew: ({ isBreak }: { isBreak: boolean }) => ({
      ...adding,
      label: `Remove ${kindOf(isBreak)}`,
      eventId: tag(732),
      control: 'Trash Can',
    }),
    changeLevelOfNew: {
      ...adding,
      label: 'Change Org Unit',
      eventId: tag(733),
      control: 'Drop Down',
      detail: 'Labor Level',
    },
    addTransferToNew: {
      ...adding,
      label: 'Add Transfer',
      eventId: tag(734),
      control: 'Link',
      detail: 'Add Transfer',
      controlText: '+ Add Transfer',
    },
    removeTransferOfNew: {
      ...adding,
      label: 'Remove Transfer',
      eventId: tag(735),
      control: 'Link',
      detail: 'Add Transfer',
      controlText: 'Remove',
    },
    cancelNew: (click: string) => ({
      action: 'Add Shift: Cancel',
      eventId: tag(736),
      where: adding.where,
      control: controlOf(click),
      leadsTo: templates,
      controlText: click,
      workflow: 'Add Shift',
    }),
    saveNew: (save: AppliedDays & { isSaved: boolean }) => ({
      action: 'Add Shift: Save',
      eventId: tag(737),
      where: adding.where,
      outcome: outcome(save.isSaved),
      control: 'Button',
      leadsTo: templates,
      controlText: 'Save',
      198: appliedDaysText(save),
      workflow: 'Add Shift',
    }),
    leaveQuestionShown: (click: string) => ({
      ...question,
      action: 'Add Shift: Dirty Prompt Displayed',
      eventId: tag(738),
      controlText: click,
    }),
    leaveQuestionAnswered: (stays: boolean) => ({
      ...question,
      action: 'Add Shift: Dirty Prompt Selection',
      ...leaveAnswerDimensions(stays),
      eventId: tag(stays ? 740 : 739),
      leadsTo: stays ? undefined : `${area}: Overview`,
    }),

    addBreak: ({ isBreak }: { isBreak: boolean }) => ({
      ...editing,
      label: `Add ${kindOf(isBreak)}`,
      eventId: tag(744),
      control: 'Link',
      controlText: `Add ${kindOf(isBreak)}`,
      workflow: 'Add Shift',
    }),
    removeBreak: ({ isBreak }: { isBreak: boolean }) => ({
      ...editing,
      label: `Remove ${kindOf(isBreak)}`,
      eventId: tag(745),
      control: 'Link',
      controlText: `Remove ${kindOf(isBreak)}`,
    }),
    changeLevel: {
      ...editing,
      label: 'Change Org Unit',
      eventId: tag(746),
      control: 'Drop Down',
      detail: 'Labor Level',
    },
    addTransfer: {
      ...editing,
      label: 'Edit Transfer',
      eventId: tag(747),
      control: 'Link',
      controlText: '+Add Transfer',
    },
    removeTransfer: {
      ...editing,
      label: 'Remove Transfer',
      eventId: tag(748),
      control: 'Link',
      controlText: 'Remove Transfer',
    },
    cancel: (click: string) => ({
      action: 'Edit Shift: Cancel',
      eventId: tag(749),
      where: editing.where,
      control: click === 'Cancel' ? 'Button' : 'Negative Space',
      leadsTo: templates,
      controlText: click,
      workflow: 'Edit Shift',
    }),
    save: (isSaved: boolean) => ({
      action: 'Edit Shift: Save',
      eventId: tag(750),
      where: editing.where,
      outcome: outcome(isSaved),
      control: 'Button',
      leadsTo: templates,
      controlText: 'Save',
      198: appliedDaysText({ applyToAllDays: false, excludeWeekends: false }),
      workflow: 'Edit Shift',
    }),
  },
);
