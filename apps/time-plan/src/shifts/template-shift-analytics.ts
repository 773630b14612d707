import { analytics, leaveAnswer, outcome } from '@vandrel/framework/analytics';

const area = 'Time & Attendance';
const templates = `${area}: Schedules: Templates`;
const leaveQuestion = 'You have unsaved changes.';
const tag = (event: number) => `TAA:0${event}:20220223`;

/** Adding and changing are told apart in every field. */
const adding = { action: 'Add Shift: Selections', 32: `${templates}: Add Shift`, 200: 'Add Shift' };
const editing = { action: 'Edit Shift: Selections', 32: `${area}: Templates: Edit Shift`, 200: 'Edit Shift' };
const kindOf = (isBreak: boolean) => (isBreak ? 'Break' : 'Meal');
const yesOrNo = (is: boolean) => (is ? 'Yes' : 'No');
const scopeOf = (all: boolean, noWeekends: boolean) =>
  `All Template Dates Applied: ${yesOrNo(all)}, Exclude Weekend Days: ${yesOrNo(noWeekends)}`;
const isButton = (click: string) => (click === 'Cancel' ? 'Button' : click);
const question = { label: 'Dirty Prompt Displayed', 32: adding[32], 70: leaveQuestion, 200: 'Add Shift' };

/** What administrators do with the shifts of a template. Tags and dimensions are those that the firm's statistics read. */
export const templateShiftAnalytics = analytics(
  { category: area, 31: area, 107: 'Templates' },
  {
    addBreakToNew: ({ isBreak }: { isBreak: boolean }) => ({
      ...adding,
      label: `Add ${kindOf(isBreak)}`,
      5: tag(731),
      34: 'Link',
      170: `+ Add ${kindOf(isBreak)}`,
    }),
    removeBreakOfNew: ({ isBreak }: { isBreak: boolean }) => ({
      ...adding,
      label: `Remove ${kindOf(isBreak)}`,
      5: tag(732),
      34: 'Trash Can',
    }),
    changeLevelOfNew: { ...adding, label: 'Change Org Unit', 5: tag(733), 34: 'Drop Down', 127: 'Labor Level' },
    addTransferToNew: { ...adding, label: 'Add Transfer', 5: tag(734), 34: 'Link', 127: 'Add Transfer', 170: '+ Add Transfer' },
    removeTransferOfNew: { ...adding, label: 'Remove Transfer', 5: tag(735), 34: 'Link', 127: 'Add Transfer', 170: 'Remove' },
    cancelNew: (click: string) => ({
      action: 'Add Shift: Cancel',
      5: tag(736),
      32: adding[32],
      34: isButton(click),
      92: templates,
      170: click,
      200: 'Add Shift',
    }),
    saveNew: (save: { applyToAllDays: boolean; excludeWeekends: boolean; isSaved: boolean }) => ({
      action: 'Add Shift: Save',
      5: tag(737),
      32: adding[32],
      33: outcome(save.isSaved),
      34: 'Button',
      92: templates,
      170: 'Save',
      198: scopeOf(save.applyToAllDays, save.excludeWeekends),
      200: 'Add Shift',
    }),
    asked: (click: string) => ({
      ...question,
      action: 'Add Shift: Dirty Prompt Displayed',
      5: tag(738),
      170: click,
    }),
    answered: (stays: boolean) => ({
      ...question,
      action: 'Add Shift: Dirty Prompt Selection',
      ...leaveAnswer(stays),
      5: tag(stays ? 740 : 739),
      92: stays ? undefined : `${area}: Overview`,
    }),

    addBreak: (isBreak: boolean) => ({
      ...editing,
      label: `Add ${kindOf(isBreak)}`,
      5: tag(744),
      34: 'Link',
      170: `Add ${kindOf(isBreak)}`,
      200: 'Add Shift',
    }),
    removeBreak: (isBreak: boolean) => ({
      ...editing,
      label: `Remove ${kindOf(isBreak)}`,
      5: tag(745),
      34: 'Link',
      170: `Remove ${kindOf(isBreak)}`,
    }),
    changeLevel: { ...editing, label: 'Change Org Unit', 5: tag(746), 34: 'Drop Down', 127: 'Labor Level' },
    addTransfer: { ...editing, label: 'Edit Transfer', 5: tag(747), 34: 'Link', 170: '+Add Transfer' },
    removeTransfer: { ...editing, label: 'Remove Transfer', 5: tag(748), 34: 'Link', 170: 'Remove Transfer' },
    cancel: (click: string) => ({
      action: 'Edit Shift: Cancel',
      5: tag(749),
      32: editing[32],
      34: click === 'Cancel' ? 'Button' : 'Negative Space',
      92: templates,
      170: click,
      200: 'Edit Shift',
    }),
    save: (isSaved: boolean) => ({
      action: 'Edit Shift: Save',
      5: tag(750),
      32: editing[32],
      33: outcome(isSaved),
      34: 'Button',
      92: templates,
      170: 'Save',
      198: scopeOf(false, false),
      200: 'Edit Shift',
    }),
  },
);
