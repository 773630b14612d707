import { analytics, leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import { type ShownSchedule, shownDimensions, unsortedKinds } from '../schedule/schedule-analytics';

const area = 'Time & Attendance';
const schedules = `${area}: Schedules`;
const templates = `${schedules}: Templates`;
const leaveQuestion = 'You have unsaved changes.';
const tag = (event: number) => `TAA:0${event}:20220223`;
const tile = 'Templates Tile';

const yesOrNo = (isTrue: boolean) => (isTrue ? 'Yes' : 'No');
const dontShow = (isHidden: boolean) => `Don't Show Again: ${yesOrNo(isHidden)}`;
const searchPresenceOf = (filter: string) => `Search / Filter Present: ${yesOrNo(filter !== '')}`;
const templateCountDimensions = (count: number) => ({
  shown: `${count} Templates`,
  total: `${count} Templates`,
});

/** Every field has separate events for adding and editing. */
const adding = {
  where: `${templates}: New Template`,
  inside: 'New Template Drawer',
  workflow: 'Add Template',
};
const editing = {
  where: `${templates}: Edit Template`,
  inside: 'Edit Template Drawer',
  workflow: 'Edit Template',
};
const assigning = {
  where: templates,
  inside: 'Assign Employees Window',
  workflow: 'Assign Employees',
};

export interface SavedTemplate {
  isSaved: boolean;
  name: string;
  autoPublish: boolean;
  overrideAutoPublish: boolean;
  overrideManualPublish: boolean;
  privateTemplate: boolean;
}
const saveEvent = (event: number, drawer: typeof adding, template: SavedTemplate) => ({
  ...drawer,
  action: `${drawer.workflow}: Save`,
  eventId: tag(event),
  outcome: outcome(template.isSaved),
  control: 'Button',
  leadsTo: templates,
  detail: template.name,
  controlText: 'Save',
  option: template.autoPublish,
  198: `Override Auto Publish: ${template.overrideAutoPublish}, Override Manual Published: ${template.overrideManualPublish}, Private Template: ${template.privateTemplate}`,
});
const cancelEvent = (event: number, drawer: typeof adding) => ({
  ...drawer,
  action: `${drawer.workflow}: Cancel`,
  eventId: tag(event),
  control: 'Button',
  leadsTo: templates,
  controlText: 'Cancel',
});
const question = (drawer: typeof adding, action: string) => ({
  ...drawer,
  action: `${drawer.workflow} Details: Dirty Prompt ${action}`,
  message: leaveQuestion,
  inside: undefined,
});

const digits = /^[\d ]+$/;
const letters = /^[a-z ]+$/i;
/** The search text can be a person's name, so analytics only gets its kind. */
export function searchCharacterKind(filter: string): string {
  if (letters.test(filter)) return 'Alpha Only';
  if (digits.test(filter)) return 'Numeric Only';
  if (/^[a-z\d ]+$/i.test(filter)) return 'Alphanumeric';
  if (filter === '' || /[a-z\d]/i.test(filter)) return 'Unknown';
  return 'Special Characters Only';
}

function selectionLabel(count: number, all: number): string {
  if (count === 0) return 'Select None';
  if (count === 1) return 'Select 1';
  return count === all ? 'Select All' : 'Select Some';
}

interface Assigning {
  /** The search text. The other fields are the number of results and of all templates. */
  filter: string;
  found: number;
  all: number;
}
const assignmentDimensions = ({ filter, found, all }: Assigning) => ({
  ...assigning,
  leadsTo: templates,
  shown: `${found} Employees`,
  total: `${all} Employees`,
  searchPresence: searchPresenceOf(filter),
});

/**
 * Analytics events for templates. The firm's statistics depend on these exact tags and dimensions.
 */
export const templateAnalytics = analytics(
  { category: area, area, where: templates, inside: 'Templates' },
  {
    open: (shown: ShownSchedule) => {
      const kinds = unsortedKinds(shown.filter);
      return {
        ...shownDimensions(shown),
        action: 'View Templates',
        eventId: tag(680),
        control: 'Button',
        leadsTo: templates,
        inside: 'Schedules',
        previousFilters: kinds.join(),
        159: undefined,
        controlText: 'Templates',
      };
    },
    leave: (count: number, linkText: string) => ({
      ...templateCountDimensions(count),
      action: 'Return to Schedules',
      eventId: tag(681),
      control: 'Link',
      leadsTo: schedules,
      controlText: linkText,
    }),
    /**
     * `isFromList` is false if the user clicked the link in the message that there are no
     * templates.
     */
    add: (count: number, { isFromList }: { isFromList: boolean }) => ({
      ...templateCountDimensions(count),
      action: 'Add Template: Initiate',
      eventId: tag(695),
      control: 'Link',
      leadsTo: adding.where,
      inside: isFromList ? 'Templates' : 'Templates Notification',
      controlText: isFromList ? '+ New template' : '+ Templates',
      source: isFromList ? 'Tile' : 'Notification',
      workflow: adding.workflow,
    }),
    /** Sent when the user clicks the link in the message that there are no templates. */
    addFirst: (linkText: string) => ({
      action: 'Notification Selection',
      label: 'Create a Template',
      eventId: tag(693),
      control: 'Link',
      leadsTo: adding.where,
      detail: 'Add Template',
      controlText: linkText,
      option: "Don't Show Again: No",
    }),
    edit: (count: number) => ({
      action: 'Edit Template: Initiate',
      eventId: tag(704),
      control: 'Button',
      leadsTo: editing.where,
      shown: count,
      controlText: 'Edit',
      workflow: editing.workflow,
    }),
    askToDelete: (count: number) => ({
      ...templateCountDimensions(count),
      action: 'Delete Template: Initiate',
      eventId: tag(687),
      control: 'Trash Can',
      inside: tile,
      workflow: 'Delete Template',
    }),
    /** `button` is the text of the clicked button. Undefined if the user closed the question. */
    answerToDelete: ({
      isConfirmed,
      isDeleted,
      message,
      button,
    }: {
      isConfirmed: boolean;
      isDeleted: boolean;
      message: string;
      button?: string;
    }) => ({
      action: `Delete Template: ${isConfirmed ? 'Confirm' : 'Cancel'}`,
      label: '',
      eventId: tag(isConfirmed ? 689 : 688),
      outcome: isConfirmed ? outcome(isDeleted) : undefined,
      control: button ? 'Button' : 'X',
      message,
      inside: tile,
      detail: isConfirmed ? 'Delete Template' : 'Keep Template',
      controlText: button ?? 'X',
      workflow: 'Delete Template',
    }),
    publish: (isDone: boolean, hours: string) => ({
      action: 'Publish Template',
      eventId: tag(682),
      outcome: outcome(isDone),
      control: 'Button',
      leadsTo: schedules,
      detail: `${hours} Total Hours`,
      controlText: 'Publish',
    }),
    showHint: {
      action: 'Notification Displayed',
      label: 'Add Shifts',
      eventId: tag(726),
      inside: 'Templates Notification',
      detail: 'View Notification',
    },
    closeHint: (isHidden: boolean) => ({
      action: 'Notification Dismissed',
      label: 'Add Shifts',
      eventId: tag(727),
      control: 'X',
      inside: 'Templates Notification',
      detail: 'Close Notification',
      option: dontShow(isHidden),
    }),
    /**
     * `isFromGrid` is false if the user clicked the link in the message that the template has no
     * shifts.
     */
    addShift: ({ isFromGrid, isHintHidden }: { isFromGrid: boolean; isHintHidden: boolean }) => ({
      action: 'Add Shift: Initiate',
      eventId: tag(730),
      control: isFromGrid ? 'Calendar' : 'Link',
      leadsTo: `${templates}: Add Shift`,
      inside: isFromGrid ? 'Templates' : 'Templates Notification',
      detail: 'Add Shift',
      controlText: isFromGrid ? 'Calendar' : '+ Add Shifts',
      option: dontShow(isHintHidden),
      workflow: 'Add Shift',
    }),
    editShift: (pieces: number) => ({
      action: 'Edit Shift: Initiate',
      eventId: tag(742),
      control: 'Calendar',
      leadsTo: `${area}: Templates: Edit Shift`,
      shown: `${pieces} Shifts Displayed`,
      workflow: 'Edit Shift',
    }),
    resizeShift: (change: 'Longer' | 'Shorter') => ({
      action: 'Edit Shift: Selections',
      label: 'Change Shift Length',
      eventId: tag(743),
      control: 'Calendar',
      detail: `Make ${change}`,
      workflow: 'Edit Shift',
    }),
    deleteShift: (isFromLink: boolean) => ({
      action: 'Delete Shift: Initiate',
      eventId: tag(755),
      control: isFromLink ? 'Link' : 'Trash Can',
      workflow: 'Delete Shift',
    }),

    openPeople: (hours: string, button: string) => ({
      action: 'Assign Employees: Initiate',
      eventId: tag(713),
      control: 'Button',
      leadsTo: `${templates}: Employees`,
      detail: `${hours} Total Hours`,
      controlText: button,
      workflow: assigning.workflow,
    }),
    /**
     * `filter` is the search text before the user cleared it, and `found` its number of results.
     */
    searchPeople: (filter: string, found: number) => ({
      ...assigning,
      action: 'Search Employee List',
      label: 'Clear Search',
      eventId: tag(714),
      control: 'Search Box',
      65: 'Live Search',
      shown: found,
      searchPresence: searchPresenceOf(filter),
      detail: searchCharacterKind(filter),
      previousFilters: filter,
    }),
    /** `count` is the number of newly selected employees. */
    savePeople: (shown: Assigning, count: number) => ({
      ...assignmentDimensions(shown),
      action: 'Assign Employees: Save',
      label: selectionLabel(count, shown.all),
      eventId: tag(719),
      chosen: `${count} Employees`,
    }),
    cancelPeople: (shown: Assigning) => ({
      ...assignmentDimensions(shown),
      action: 'Assign Employees: Cancel',
      eventId: tag(718),
    }),
    overlapShown: (warning: string) => ({
      ...assigning,
      action: 'Assign Employees: Notification',
      label: warning,
      eventId: tag(723),
      noticeText: warning,
    }),

    saveNew: (template: SavedTemplate) => saveEvent(699, adding, template),
    save: (template: SavedTemplate) => saveEvent(708, editing, template),
    cancelNew: cancelEvent(698, adding),
    cancel: cancelEvent(707, editing),
    leaveQuestionForNewShown: (click: string) => ({
      ...question(adding, 'Displayed'),
      label: '',
      eventId: tag(700),
      controlText: click,
    }),
    leaveQuestionShown: (click: string) => ({
      ...question(editing, 'Displayed'),
      label: '',
      eventId: tag(709),
      controlText: click,
    }),
    leaveQuestionForNewAnswered: (stays: boolean) => ({
      ...question(adding, 'Selection'),
      eventId: tag(stays ? 702 : 701),
      ...leaveAnswerDimensions(stays),
    }),
    leaveQuestionAnswered: (stays: boolean) => ({
      ...question(editing, 'Selection'),
      eventId: tag(stays ? 711 : 710),
      ...leaveAnswerDimensions(stays),
      leadsTo: stays ? undefined : templates,
    }),
  },
);
