import { analytics } from '@vandrel/framework/analytics';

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
const outcome = (isSaved: boolean) => (isSaved ? 'Success' : 'Fail');
const isButton = (click: string) => (click === 'Cancel' ? 'Button' : click);
const question = { label: 'Dirty Prompt Displayed', 32: adding[32], 70: leaveQuestion, 200: 'Add Shift' };
const answer = { ...question, action: 'Add Shift: Dirty Prompt Selection' };

/** What administrators do with the shifts of a template. Tags and dimensions are those that the firm's statistics read. */
export const templateShiftAnalytics = analytics(
  { category: area, 31: area, 107: 'Templates' },
  {
    addShiftAddMealOrBreak: ({ isBreak }: { isBreak: boolean }) => ({
      ...adding,
      label: `Add ${kindOf(isBreak)}`,
      5: tag(731),
      34: 'Link',
      170: `+ Add ${kindOf(isBreak)}`,
    }),
    addShiftRemoveMealOrBreak: ({ isBreak }: { isBreak: boolean }) => ({
      ...adding,
      label: `Remove ${kindOf(isBreak)}`,
      5: tag(732),
      34: 'Trash Can',
    }),
    addShiftChangeOrgUnit: { ...adding, label: 'Change Org Unit', 5: tag(733), 34: 'Drop Down', 127: 'Labor Level' },
    addShiftAddTransfer: { ...adding, label: 'Add Transfer', 5: tag(734), 34: 'Link', 127: 'Add Transfer', 170: '+ Add Transfer' },
    addShiftRemoveTransfer: { ...adding, label: 'Remove Transfer', 5: tag(735), 34: 'Link', 127: 'Add Transfer', 170: 'Remove' },
    scheduleTemplateAddShiftCancel: (click: string) => ({
      action: 'Add Shift: Cancel',
      5: tag(736),
      32: adding[32],
      34: isButton(click),
      92: templates,
      170: click,
      200: 'Add Shift',
    }),
    scheduleTemplateAddShiftSave: (save: { applyToAllDays: boolean; excludeWeekends: boolean; isSaved: boolean }) => ({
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
    dirtyPromptDisplayedScheduleTemplateAddShiftDrawer: (click: string) => ({
      ...question,
      action: 'Add Shift: Dirty Prompt Displayed',
      5: tag(738),
      170: click,
    }),
    dirtyPromptAbandonEditsScheduleTemplateAddShiftDrawer: {
      ...answer,
      label: 'Abandon Edits',
      5: tag(739),
      92: `${area}: Overview`,
      170: 'Leave',
    },
    dirtyPromptContinueEditingsScheduleTemplateAddShiftDrawer: { ...answer, label: 'Continue Editing', 5: tag(740), 170: 'Stay' },

    addMealOrBreak: (isBreak: boolean) => ({
      ...editing,
      label: `Add ${kindOf(isBreak)}`,
      5: tag(744),
      34: 'Link',
      170: `Add ${kindOf(isBreak)}`,
      200: 'Add Shift',
    }),
    removeMealOrBreak: (isBreak: boolean) => ({
      ...editing,
      label: `Remove ${kindOf(isBreak)}`,
      5: tag(745),
      34: 'Link',
      170: `Remove ${kindOf(isBreak)}`,
    }),
    templateShiftChangeOrgUnit: { ...editing, label: 'Change Org Unit', 5: tag(746), 34: 'Drop Down', 127: 'Labor Level' },
    addTransfer: { ...editing, label: 'Edit Transfer', 5: tag(747), 34: 'Link', 170: '+Add Transfer' },
    removeTransfer: { ...editing, label: 'Remove Transfer', 5: tag(748), 34: 'Link', 170: 'Remove Transfer' },
    templateEditShiftDrawerCancelClosed: (click: string) => ({
      action: 'Edit Shift: Cancel',
      5: tag(749),
      32: editing[32],
      34: click === 'Cancel' ? 'Button' : 'Negative Space',
      92: templates,
      170: click,
      200: 'Edit Shift',
    }),
    templateEditShiftDrawerSaveClose: (isSaved: boolean) => ({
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
