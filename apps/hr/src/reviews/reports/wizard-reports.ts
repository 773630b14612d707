import { analytics } from '@vandrel/framework/analytics';
import { category, common } from '../../analytics/areas';
import type { ReviewerType } from '../../data/review-records';
import { at, capital, type Defining, defining, type Told, weighting, workflow, workflowOf } from './words';

/** Of a review that is changed, not of a new one. `frequency` is told in several ways. */
const standing = ({ isNew, status, scheduleType }: Told, frequency = capital(scheduleType)) =>
  isNew ? {} : { 147: capital(status), 187: frequency };
const asStored = (told: Told) => (told.isNew ? {} : { 147: told.status, 187: told.scheduleType });
/** As some rows have it, a review that doesn’t come back has a frequency of "Never". */
const neverOnce = (told: Told) => standing(told, told.scheduleType === 'instance' ? 'Never' : undefined);

const select = (told: Told, label: string) => ({ action: `${workflowOf(told)} Review Type: Selections`, label, ...workflow(told) });
const navigate = (told: Told, label: string) => ({ action: `${workflowOf(told)} Review Type: Navigation`, label, ...workflow(told) });

export interface Move {
  isCopy: boolean;
  isForward: boolean;
  fromSummary: boolean;
  from: string;
  to: string;
  kind: string;
}

/** What is done on the way through a review’s set-up. */
export const wizardReports = analytics(common, {
  chooseKind: (kind: string, isCopy: boolean) => ({
    action: 'Create New Review Type: Selections',
    label: kind,
    32: `${category}: Performance: Create New Review: Type`,
    163: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
    200: 'Create Performance Review',
  }),
  turnTo: (told: Told, { isCopy, isForward, fromSummary, from, to, kind }: Move) => ({
    // Forward with two blanks: the reports are read by this text.
    ...navigate(told, `Go ${isForward ? '' : 'Back'} to ${to}`),
    ...standing(told),
    32: at(told, from),
    34: 'Button',
    92: at(told, to),
    163: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
    170: fromSummary ? 'Edit' : isForward ? 'Continue' : 'Back',
  }),
  chooseReviewer: (told: Told, isOn: boolean, type: ReviewerType) => ({
    ...select(told, `${isOn ? 'Select' : 'Deselect'} ${capital(type)} Review`),
    ...neverOnce(told),
    ...(!told.isNew && { 147: told.status }),
    32: at(told, 'Details'),
    34: 'Checkbox',
    107: 'Completing Reviews',
  }),
  requestAcknowledgment: (told: Told, days: number | undefined) => ({
    ...select(told, `${days ? '' : 'Do Not '}Request Employee Acknowledgment`),
    32: at(told, 'Details'),
    34: 'Checkbox',
    107: 'Employee Acknowledgment',
    127: `Request Acknowledgment within ${days ?? 'N/A'} days of being visible`,
  }),
  chooseStart: (told: Told, type: ReviewerType, start: string) => ({
    ...select(told, 'Select Participation Start Date'),
    ...asStored(told),
    32: at(told, 'Timeline'),
    34: 'Date Selector',
    107: `${capital(type)} Review`,
    127: start,
  }),
  chooseEnd: (told: Told, type: ReviewerType, end: unknown) => ({
    ...select(told, 'Select Participation End Date'),
    ...asStored(told),
    32: at(told, 'Timeline'),
    34: 'Date Selector',
    107: `${capital(type)} Review`,
    127: end,
  }),
  chooseRecurrence: (type: string) => ({
    action: 'Create New Review Type: Selections',
    label: `${recurrences[type] ?? capital(type)} Review`,
    32: `${category}: Performance: Create New Review: Timeline`,
    107: 'How Often Should Reviews Occur',
    127: 'Until End of Time',
    200: 'Create Performance Review',
  }),
  openQuestions: (told: Told, type: ReviewerType, all: readonly ReviewerType[]) => ({
    ...navigate(told, `Go to Define ${capital(type)} Review`),
    ...standing(told),
    32: at(told, 'Define Review Overview'),
    92: defining(told, capital(type)),
    93: `${all.length} Review Types`,
    199: all.map(capital).join(', '),
  }),
  saveQuestions: (
    told: Told,
    type: ReviewerType,
    {
      sections,
      questions,
      isWeighted,
      weights,
      button,
    }: { sections: number; questions: number; isWeighted: boolean; weights: string; button: string },
  ) => ({
    ...navigate(told, 'Go to Define Review Overview'),
    ...standing(told, told.scheduleType),
    32: defining(told, capital(type)),
    34: 'Button',
    92: at(told, 'Define Review Overview'),
    107: capital(type),
    154: `${sections} Sections, ${questions} Total Questions`,
    170: button,
    172: weighting(isWeighted),
    198: isWeighted ? weights : 'N/A',
  }),
  finish: (told: Told, facts: { button: string; kind: string; isCopy: boolean; [dimension: number]: unknown }) => {
    const { button, kind, isCopy, ...dimensions } = facts;
    return {
      ...navigate(told, 'Finish and Activate'),
      32: at(told, 'Review'),
      34: 'Button',
      92: `${category}: Performance: Reviews Tab`,
      163: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
      170: button,
      147: capital(told.status),
      187: told.scheduleType,
      ...dimensions,
    };
  },
});

const recurrences: Record<string, string> = { instance: 'One Time', anniversaryInstance: 'One Time', anniversaryYearly: 'Yearly' };

const place = (of: Defining) => defining(of, capital(of.type));
const size = ({ sections, questions }: Defining) => `${sections} Sections, ${questions} Total Questions`;
const setting = 'Set Your Review Questions';

export type SetupOrigin = 'link' | 'percent' | 'card';
const origins: Record<SetupOrigin, readonly [control: string, detail: string, label: string]> = {
  link: ['Link', 'Check the Math Notification Banner', 'Update Weighting'],
  percent: ['Link', 'Weight %', 'Weight %'],
  card: ['Launch Card', 'Section Setup Launch Card', 'Section Setup'],
};

/** What is done with questions and sections. */
export const questionReports = analytics(common, {
  addOwn: (of: Defining, count: number) => ({
    ...select(of, 'Add Custom Question(s): Initiate'),
    ...standing(of),
    32: place(of),
    34: 'Link',
    92: `${place(of)}: Custom Question Drawer`,
    93: count,
    107: setting,
    170: 'Create Custom Question',
  }),
  addPredefined: (of: Defining, count: number) => ({
    ...select(of, 'Add Predefined Question(s): Initiate'),
    ...standing(of),
    32: place(of),
    34: 'Link',
    92: `${place(of)}: Predefined Question Drawer`,
    93: count,
    107: setting,
    170: 'Add Pre-defined Questions',
  }),
  chooseAnswer: (
    of: Defining,
    { isOn, isAll, isWritten, count, all }: { isOn: boolean; isAll: boolean; isWritten: boolean; count: number; all: number },
  ) => ({
    ...select(of, `${isOn ? 'Select' : 'Deselect'} ${isAll ? 'All' : 'Individual'} ${isWritten ? 'Written' : 'Scored'} Response`),
    ...neverOnce(of),
    32: place(of),
    34: 'Checkbox',
    98: count,
    99: all,
    107: setting,
  }),
  moveQuestion: (of: Defining, isDown: boolean, topic: string, count: number) => ({
    ...select(of, 'Reorder Questions'),
    ...standing(of),
    32: place(of),
    34: 'Drag Control',
    93: count,
    107: setting,
    127: topic,
    170: isDown ? 'Move Down' : 'Move Up',
  }),
  removeQuestion: (of: Defining, isPredefined: boolean, isInDrawer: boolean, count: number, topic: string) => ({
    ...select(of, `Remove ${isPredefined ? 'Predefined' : 'Custom'} Question`),
    ...standing(of),
    32: `${place(of)}${isInDrawer ? ': Predefined Questions Drawer' : ''}`,
    34: isInDrawer ? 'Checkbox' : 'X',
    93: count,
    107: setting,
    127: topic,
  }),
  editQuestion: (of: Defining, topic: string) => ({
    ...select(of, 'Edit Custom Question: Initiate'),
    ...standing(of),
    32: place(of),
    34: 'Sub-Menu Item',
    92: `${place(of)}: Edit Question Drawer`,
    93: `${of.questions} Questions`,
    127: topic,
  }),
  saveQuestion: (of: Defining, topic: string, fields: number) => ({
    ...select(of, 'Edit Custom Question: Save'),
    ...standing(of),
    32: `${place(of)}: Edit Question Drawer`,
    34: 'Button',
    92: place(of),
    103: `${fields} Fields Updated`,
    127: topic,
  }),
  cancelQuestion: (of: Defining, topic: string, isByCross: boolean) => ({
    ...select(of, 'Edit Custom Question: Cancel'),
    ...standing(of),
    32: `${place(of)}: Edit Question Drawer`,
    34: isByCross ? 'X' : 'Negative Space',
    92: place(of),
    127: topic,
  }),
  copyContent: (of: Defining, from: ReviewerType) => ({
    ...select(of, 'Copy Content'),
    32: place(of),
    34: 'Link',
    106: `Copy over the ${from} content as a starting point.`,
    107: 'Copy Section Content Notification',
    154: size(of),
    170: 'Copy Content',
    172: weighting(of.isWeighted),
  }),
  copyOffered: (of: Defining, from: ReviewerType) => ({
    ...select(of, 'Copy Content'),
    action: `${workflowOf(of)} Review Type: Notification Displayed`,
    32: place(of),
    106: `Copy over the ${from} content as a starting point.`,
    107: 'Copy Section Content Notification',
  }),
  weightsWrong: (of: Defining) => ({
    ...select(of, 'Check the Math'),
    action: `${workflowOf(of)} Review Type: Error Displayed`,
    32: place(of),
    106: "Check the math. Your total weight doesn't add up to 100%.",
    107: 'Check the Math Notification Banner',
  }),
  openSetup: (of: Defining, origin: SetupOrigin) => ({
    ...select(of, 'Section Setup: Initiate'),
    32: place(of),
    34: origins[origin][0],
    92: `${place(of)}: Section Setup Drawer`,
    107: origins[origin][1],
    154: size(of),
    170: origins[origin][2],
    172: weighting(of.isWeighted),
  }),
  openSectionMenu: (of: Defining) => ({
    ...select(of, 'Open Section Options Menu'),
    ...standing(of),
    32: place(of),
    34: '3 Dot Overflow Menu',
    172: weighting(of.isWeighted),
  }),
  addSection: (of: Defining) => ({
    ...select(of, 'Add Section'),
    ...standing(of),
    32: place(of),
    34: 'Button',
    93: `${of.sections} Sections`,
    172: weighting(of.isWeighted),
  }),
  removeSection: (of: Defining) => ({
    ...select(of, 'Remove Section'),
    ...standing(of),
    32: place(of),
    93: `${of.sections} Sections`,
    ...(of.isNew && { 172: weighting(of.isWeighted) }),
  }),
  leaveSetup: (of: Defining, button: 'Save' | 'Cancel', scored: number) => ({
    ...select(of, `Section Setup: ${button}`),
    32: `${place(of)}: Section Setup Drawer`,
    34: 'Button',
    92: place(of),
    107: 'Section Setup',
    170: button,
    172: weighting(of.isWeighted),
    ...(button === 'Save' &&
      of.isNew && {
        93: `${of.sections} Sections`,
        154: `${of.sections - scored} Sections without Scoring ${scored} Sections with Scoring ${of.sections} Total Sections`,
      }),
  }),
  weigh: (of: Defining, isOn: boolean) => ({
    ...select(of, `${isOn ? 'Enable' : 'Disable'} Score Weighting`),
    ...standing(of),
    32: place(of),
    34: 'Toggle',
    154: `${of.sections} Sections`,
    // Without a colon here.
    172: `Weighted Scoring ${isOn ? 'Enabled' : 'Disabled'}`,
  }),
  saveWeighing: (of: Defining, isOn: boolean) => ({
    ...select(of, `Section Setup: ${isOn ? 'Enable' : 'Disable'} Weighted Scoring`),
    32: `${place(of)}: Section Setup Drawer`,
    34: 'Toggle',
    92: place(of),
    93: `${of.sections} Sections`,
    107: 'Section Setup',
    172: weighting(isOn),
  }),
  moveSection: (of: Defining, name: string, isUp: boolean) => ({
    ...select(of, 'Section Setup: Reorder Section'),
    32: `${place(of)}: Section Setup Drawer`,
    34: 'Drag Control',
    92: place(of),
    93: `${of.sections} Sections`,
    107: 'Section Setup',
    127: name,
    170: isUp ? 'Move Up' : 'Move Down',
    172: weighting(of.isWeighted),
  }),
  openScoring: (of: Defining, title: string) => ({
    ...select(of, 'View Scoring Options'),
    ...asStored(of),
    32: place(of),
    34: 'Launch Card',
    92: `${place(of)}: Scoring Options Drawer`,
    107: 'Scoring Options',
    127: title,
    170: 'Scoring Options',
  }),
});

const options = (of: Defining) => `${place(of)}: Scoring Options Drawer`;
const custom = (of: Defining) => `${options(of)}: Custom Scoring Option`;
const inOptions = (of: Defining, label: string, count: number) => ({
  ...select(of, label),
  ...neverOnce(of),
  32: options(of),
  93: count,
  107: 'Scoring Options',
});
const inCustom = (of: Defining, label: string, count: number) => ({
  ...select(of, `Custom Scoring Option: ${label}`),
  ...neverOnce(of),
  32: custom(of),
  93: count,
  107: 'Scoring Options: Custom Scoring Option',
});
const zero = (isOn: boolean) => `Include Zero in Scoring: ${isOn ? 'Enabled' : 'Disabled'}`;

/** What is done about how answers are scored. `count` is how many there are to choose from, or in the custom one, to set. */
export const scoringReports = analytics(common, {
  openCustom: {
    action: 'Custom Scoring Option: Initiate',
    label: 'Open Custom Scoring Option Drawer',
    34: 'Button',
    107: 'Scoring Options',
    170: '+ Add Scoring Option',
  },
  openDefinitions: {
    action: 'View Scoring Definitions',
    label: 'Open Scoring Definitions Drawer',
    34: 'Link',
    107: 'Scoring Options',
  },
  openCustomOf: (of: Defining, count: number) => ({
    ...inOptions(of, 'Custom Scoring Option: Initiate', count),
    34: 'Button',
    92: at(of, `Define: ${capital(of.type)} Review: Scoring Options Drawer: Custom Scoring Option`),
    170: '+ Add Scoring Option',
  }),
  choose: (of: Defining, count: number, title: string, isAgain: boolean) => ({
    ...inOptions(of, 'Select Scoring Option', count),
    34: 'Button',
    127: title,
    170: isAgain ? 'Selected' : 'Select',
  }),
  apply: (of: Defining, count: number, title: string, isCustom: boolean) => ({
    ...inOptions(of, 'Apply Scoring Option Selection', count),
    34: 'Button',
    75: isCustom ? 'Custom' : 'Predefined',
    127: title,
    170: 'Apply',
  }),
  cancel: (of: Defining, count: number, title: string, isByButton: boolean) => ({
    ...inOptions(of, 'Close Scoring Options Drawer', count),
    34: isByButton ? 'Cancel' : 'Other',
    92: place(of),
    127: title,
    170: isByButton ? 'Cancel' : 'Other',
  }),
  addDefinition: (of: Defining, count: number) => ({
    ...inCustom(of, 'Add Definition', count),
    34: 'Link',
    170: '+ Add definition',
  }),
  removeDefinition: (of: Defining, count: number) => ({
    ...inCustom(of, 'Remove Definition', count),
    34: 'X',
    170: 'X',
  }),
  includeZero: (of: Defining, count: number, isOn: boolean) => ({
    ...inCustom(of, `${isOn ? 'Enable' : 'Disable'} Use of Zero in Scoring`, count),
    34: 'Toggle',
    170: isOn ? 'Turn On' : 'Turn Off',
    // As it was before.
    172: zero(!isOn),
  }),
  saveCustom: (of: Defining, count: number, isOn: boolean) => ({
    ...inCustom(of, 'Save', count),
    34: 'Button',
    92: options(of),
    107: 'Scoring Options: Create Custom Scoring Option',
    170: 'Save & Apply',
    172: zero(isOn),
  }),
  cancelCustom: (of: Defining, count: number, isByButton: boolean) => ({
    ...inCustom(of, 'Cancel', count),
    34: isByButton ? 'Button' : 'Other',
    92: options(of),
    170: isByButton ? 'Cancel' : 'Other',
  }),
});
