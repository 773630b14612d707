import { analytics, leaveAnswer, outcome } from '@vandrel/framework/analytics';
import { type Shown, shownDimensions, unsortedKinds } from '../schedule/schedule-analytics';

const area = 'Time & Attendance';
const schedules = `${area}: Schedules`;
const templates = `${schedules}: Templates`;
const leaveQuestion = 'You have unsaved changes.';
const tag = (event: number) => `TAA:0${event}:20220223`;
const tile = 'Templates Tile';

const yesOrNo = (is: boolean) => (is ? 'Yes' : 'No');
const dontShow = (isHidden: boolean) => `Don't Show Again: ${yesOrNo(isHidden)}`;
const narrowed = (filter: string) => `Search / Filter Present: ${yesOrNo(filter !== '')}`;
const counted = (count: number) => ({ 93: `${count} Templates`, 99: `${count} Templates` });

/** Adding and changing a template are told apart in every field. */
const adding = { 32: `${templates}: New Template`, 107: 'New Template Drawer', 200: 'Add Template' };
const editing = { 32: `${templates}: Edit Template`, 107: 'Edit Template Drawer', 200: 'Edit Template' };
const drawerOf = (isAdding: boolean) => (isAdding ? adding : editing);
const assigning = { 32: templates, 107: 'Assign Employees Window', 200: 'Assign Employees' };

export interface SavedTemplate {
  isSaved: boolean;
  name: string;
  autoPublish: boolean;
  overrideAutoPublish: boolean;
  overrideManualPublish: boolean;
  privateTemplate: boolean;
}
const saved = (isAdding: boolean, template: SavedTemplate) => ({
  ...drawerOf(isAdding),
  action: `${drawerOf(isAdding)[200]}: Save`,
  5: tag(isAdding ? 699 : 708),
  33: outcome(template.isSaved),
  34: 'Button',
  92: templates,
  127: template.name,
  170: 'Save',
  172: template.autoPublish,
  198: `Override Auto Publish: ${template.overrideAutoPublish}, Override Manual Published: ${template.overrideManualPublish}, Private Template: ${template.privateTemplate}`,
});
const left = (isAdding: boolean) => ({
  ...drawerOf(isAdding),
  action: `${drawerOf(isAdding)[200]}: Cancel`,
  5: tag(isAdding ? 698 : 707),
  34: 'Button',
  92: templates,
  170: 'Cancel',
});
const question = (isAdding: boolean, action: string, added: number, edited: number) => ({
  ...drawerOf(isAdding),
  action: `${drawerOf(isAdding)[200]} Details: Dirty Prompt ${action}`,
  5: tag(isAdding ? added : edited),
  70: leaveQuestion,
  107: undefined,
});

const digits = /^[\d ]+$/;
const letters = /^[a-z ]+$/i;
/** What somebody has looked for, by the kind of its characters. */
export function kindOfSearch(filter: string): string {
  if (letters.test(filter)) return 'Alpha Only';
  if (digits.test(filter)) return 'Numeric Only';
  if (/^[a-z\d ]+$/i.test(filter)) return 'Alphanumeric';
  return filter !== '' && !/[a-z\d]/i.test(filter) ? 'Special Characters Only' : 'Unknown';
}

interface Assigning {
  /** What is searched for, and how many it finds of all. */
  filter: string;
  found: number;
  all: number;
}
const assigned = ({ filter, found, all }: Assigning) => ({
  ...assigning,
  92: templates,
  93: `${found} Employees`,
  99: `${all} Employees`,
  122: narrowed(filter),
});

/** What administrators do with templates. Tags and dimensions are those that the firm's statistics read. */
export const templateAnalytics = analytics(
  { category: area, 31: area, 32: templates, 107: 'Templates' },
  {
    open: (shown: Shown) => {
      const kinds = unsortedKinds(shown.filter);
      return {
        ...shownDimensions(shown),
        action: 'View Templates',
        5: tag(680),
        34: 'Button',
        92: templates,
        107: 'Schedules',
        136: kinds.join(),
        159: undefined,
        170: 'Templates',
      };
    },
    leave: (count: number, linkText: string) => ({
      ...counted(count),
      action: 'Return to Schedules',
      5: tag(681),
      34: 'Link',
      92: schedules,
      170: linkText,
    }),
    /** From the list of templates, or from the notice that there is none. */
    add: (count: number, isFromList: boolean) => ({
      ...counted(count),
      action: 'Add Template: Initiate',
      5: tag(695),
      34: 'Link',
      92: adding[32],
      107: isFromList ? 'Templates' : 'Templates Notification',
      170: isFromList ? '+ New template' : '+ Templates',
      185: isFromList ? 'Tile' : 'Notification',
      200: adding[200],
    }),
    /** From the notice that there is none. */
    addFirst: (linkText: string) => ({
      action: 'Notification Selection',
      label: 'Create a Template',
      5: tag(693),
      34: 'Link',
      92: adding[32],
      127: 'Add Template',
      170: linkText,
      172: dontShow(false),
    }),
    edit: (count: number) => ({
      action: 'Edit Template: Initiate',
      5: tag(704),
      34: 'Button',
      92: editing[32],
      93: count,
      170: 'Edit',
      200: editing[200],
    }),
    askToDelete: (count: number) => ({
      ...counted(count),
      action: 'Delete Template: Initiate',
      5: tag(687),
      34: 'Trash Can',
      107: tile,
      200: 'Delete Template',
    }),
    /** `button`: the one that was pressed; none where the question was closed. */
    answerToDelete: ({ isDelete, isGone, words, button }: { isDelete: boolean; isGone: boolean; words: string; button?: string }) => ({
      action: `Delete Template: ${isDelete ? 'Confirm' : 'Cancel'}`,
      label: '',
      5: tag(isDelete ? 689 : 688),
      33: isDelete ? outcome(isGone) : undefined,
      34: button ? 'Button' : 'X',
      70: words,
      107: tile,
      127: isDelete ? 'Delete Template' : 'Keep Template',
      170: button ?? 'X',
      200: 'Delete Template',
    }),
    publish: (isDone: boolean, hours: string) => ({
      action: 'Publish Template',
      5: tag(682),
      33: outcome(isDone),
      34: 'Button',
      92: schedules,
      127: `${hours} Total Hours`,
      170: 'Publish',
    }),
    showHint: {
      action: 'Notification Displayed',
      label: 'Add Shifts',
      5: tag(726),
      107: 'Templates Notification',
      127: 'View Notification',
    },
    closeHint: (isHidden: boolean) => ({
      action: 'Notification Dismissed',
      label: 'Add Shifts',
      5: tag(727),
      34: 'X',
      107: 'Templates Notification',
      127: 'Close Notification',
      172: dontShow(isHidden),
    }),
    /** From a free place of the calendar, or from the notice that the template has no shifts. */
    addShift: (isFromGrid: boolean, isHidden: boolean) => ({
      action: 'Add Shift: Initiate',
      5: tag(730),
      34: isFromGrid ? 'Calendar' : 'Link',
      92: `${templates}: Add Shift`,
      107: isFromGrid ? 'Templates' : 'Templates Notification',
      127: 'Add Shift',
      170: isFromGrid ? 'Calendar' : '+ Add Shifts',
      172: dontShow(isHidden),
      200: 'Add Shift',
    }),
    editShift: (pieces: number) => ({
      action: 'Edit Shift: Initiate',
      5: tag(742),
      34: 'Calendar',
      92: `${area}: Templates: Edit Shift`,
      93: `${pieces} Shifts Displayed`,
      200: 'Edit Shift',
    }),
    resizeShift: (change: 'Longer' | 'Shorter') => ({
      action: 'Edit Shift: Selections',
      label: 'Change Shift Length',
      5: tag(743),
      34: 'Calendar',
      127: `Make ${change}`,
      200: 'Edit Shift',
    }),
    askToDeleteShift: (isFromLink: boolean) => ({
      action: 'Delete Shift: Initiate',
      5: tag(755),
      34: isFromLink ? 'Link' : 'Trash Can',
      200: 'Delete Shift',
    }),

    openPeople: (hours: string, button: string) => ({
      action: 'Assign Employees: Initiate',
      5: tag(713),
      34: 'Button',
      92: `${templates}: Employees`,
      127: `${hours} Total Hours`,
      170: button,
      200: assigning[200],
    }),
    /** `filter` was looked for until now, and has found so many. */
    searchPeople: (filter: string, found: number) => ({
      ...assigning,
      action: 'Search Employee List',
      label: 'Clear Search',
      5: tag(714),
      34: 'Search Box',
      65: 'Live Search',
      93: found,
      122: narrowed(filter),
      127: kindOfSearch(filter),
      136: filter,
    }),
    /** `count`: how many have been ticked since. */
    savePeople: (shown: Assigning, count: number) => ({
      ...assigned(shown),
      action: 'Assign Employees: Save',
      label: count === 0 ? 'Select None' : count === 1 ? 'Select 1' : count === shown.all ? 'Select All' : 'Select Some',
      5: tag(719),
      35: `${count} Employees`,
    }),
    cancelPeople: (shown: Assigning) => ({ ...assigned(shown), action: 'Assign Employees: Cancel', 5: tag(718) }),
    showOverlap: (words: string) => ({
      ...assigning,
      action: 'Assign Employees: Notification',
      label: words,
      5: tag(723),
      106: words,
    }),

    saveNew: (template: SavedTemplate) => saved(true, template),
    save: (template: SavedTemplate) => saved(false, template),
    cancelNew: left(true),
    cancel: left(false),
    asked: (isAdding: boolean, click: string) => ({
      ...question(isAdding, 'Displayed', 700, 709),
      label: '',
      170: click,
    }),
    answered: (isAdding: boolean, stays: boolean) => ({
      ...question(isAdding, 'Selection', stays ? 702 : 701, stays ? 711 : 710),
      ...leaveAnswer(stays),
      92: stays || isAdding ? undefined : templates,
    }),
  },
);
