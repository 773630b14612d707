import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import { category, hrDimensions } from '../../analytics/areas';
import type { ReviewerType } from '../../data/review-records';
import {
  capital,
  type QuestionSetupFacts,
  questionSetupPath,
  type ReviewFacts,
  weighting,
  wizardPath,
  workflowDimension,
  workflowOf,
} from './words';

/**
 * The status and frequency of an existing review. New reviews have none. The reports use several
 * forms of `frequency`.
 */
const standing = (
  { isNew, status, scheduleType }: ReviewFacts,
  frequency = capital(scheduleType),
) => (isNew ? {} : { status: capital(status), frequency });
const asStored = (told: ReviewFacts) =>
  told.isNew ? {} : { status: told.status, frequency: told.scheduleType };
/** Some records use "Never" as the frequency of a review that doesn't recur. */
const neverOnce = (told: ReviewFacts) =>
  standing(told, told.scheduleType === 'instance' ? 'Never' : undefined);

const select = (told: ReviewFacts, label: string) => ({
  action: `${workflowOf(told)} Review Type: Selections`,
  label,
  ...workflowDimension(told),
});
const navigate = (told: ReviewFacts, label: string) => ({
  action: `${workflowOf(told)} Review Type: Navigation`,
  label,
  ...workflowDimension(told),
});

export interface Move {
  isCopy: boolean;
  isForward: boolean;
  fromSummary: boolean;
  from: string;
  to: string;
  kind: string;
}

export const reviewWizardAnalytics = analytics(hrDimensions, {
  chooseKind: (kind: string, isCopy: boolean) => ({
    action: 'Create New Review Type: Selections',
    label: kind,
    where: `${category}: Performance: Create New Review: Type`,
    template: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
    workflow: 'Create Performance Review',
  }),
  turnTo: (told: ReviewFacts, { isCopy, isForward, fromSummary, from, to, kind }: Move) => ({
    // Without "Back", the text has two spaces. The reports search for exactly this text.
    ...navigate(told, `Go ${isForward ? '' : 'Back'} to ${to}`),
    ...standing(told),
    where: wizardPath(told, from),
    control: 'Button',
    leadsTo: wizardPath(told, to),
    template: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
    controlText: fromSummary ? 'Edit' : isForward ? 'Continue' : 'Back',
  }),
  chooseReviewer: (told: ReviewFacts, isOn: boolean, type: ReviewerType) => ({
    ...select(told, `${isOn ? 'Select' : 'Deselect'} ${capital(type)} Review`),
    ...neverOnce(told),
    ...(!told.isNew && { status: told.status }),
    where: wizardPath(told, 'Details'),
    control: 'Checkbox',
    inside: 'Completing Reviews',
  }),
  requestAcknowledgment: (told: ReviewFacts, days: number | undefined) => ({
    ...select(told, `${days ? '' : 'Do Not '}Request Employee Acknowledgment`),
    where: wizardPath(told, 'Details'),
    control: 'Checkbox',
    inside: 'Employee Acknowledgment',
    detail: `Request Acknowledgment within ${days ?? 'N/A'} days of being visible`,
  }),
  chooseStart: (told: ReviewFacts, type: ReviewerType, start: string) => ({
    ...select(told, 'Select Participation Start Date'),
    ...asStored(told),
    where: wizardPath(told, 'Timeline'),
    control: 'Date Selector',
    inside: `${capital(type)} Review`,
    detail: start,
  }),
  chooseEnd: (told: ReviewFacts, type: ReviewerType, end: unknown) => ({
    ...select(told, 'Select Participation End Date'),
    ...asStored(told),
    where: wizardPath(told, 'Timeline'),
    control: 'Date Selector',
    inside: `${capital(type)} Review`,
    detail: end,
  }),
  chooseRecurrence: (type: string) => ({
    action: 'Create New Review Type: Selections',
    label: `${recurrences[type] ?? capital(type)} Review`,
    where: `${category}: Performance: Create New Review: Timeline`,
    inside: 'How Often Should Reviews Occur',
    detail: 'Until End of Time',
    workflow: 'Create Performance Review',
  }),
  openQuestions: (told: ReviewFacts, type: ReviewerType, all: readonly ReviewerType[]) => ({
    ...navigate(told, `Go to Define ${capital(type)} Review`),
    ...standing(told),
    where: wizardPath(told, 'Define Review Overview'),
    leadsTo: questionSetupPath(told, capital(type)),
    shown: `${all.length} Review Types`,
    selection: all.map(capital).join(', '),
  }),
  saveQuestions: (
    told: ReviewFacts,
    type: ReviewerType,
    {
      sections,
      questions,
      isWeighted,
      weights,
      button,
    }: {
      sections: number;
      questions: number;
      isWeighted: boolean;
      weights: string;
      button: string;
    },
  ) => ({
    ...navigate(told, 'Go to Define Review Overview'),
    ...standing(told, told.scheduleType),
    where: questionSetupPath(told, capital(type)),
    control: 'Button',
    leadsTo: wizardPath(told, 'Define Review Overview'),
    inside: capital(type),
    summary: `${sections} Sections, ${questions} Total Questions`,
    controlText: button,
    option: weighting(isWeighted),
    198: isWeighted ? weights : 'N/A',
  }),
  finish: (
    told: ReviewFacts,
    facts: { button: string; kind: string; isCopy: boolean } & Dimensions,
  ) => {
    const { button, kind, isCopy, ...dimensions } = facts;
    return {
      ...navigate(told, 'Finish and Activate'),
      where: wizardPath(told, 'Review'),
      control: 'Button',
      leadsTo: `${category}: Performance: Reviews Tab`,
      template: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
      controlText: button,
      status: capital(told.status),
      frequency: told.scheduleType,
      ...dimensions,
    };
  },
});

const recurrences: Record<string, string> = {
  instance: 'One Time',
  anniversaryInstance: 'One Time',
  anniversaryYearly: 'Yearly',
};

const place = (of: QuestionSetupFacts) => questionSetupPath(of, capital(of.type));
const size = ({ sections, questions }: QuestionSetupFacts) =>
  `${sections} Sections, ${questions} Total Questions`;
const setting = 'Set Your Review Questions';

export type SetupOrigin = 'link' | 'percent' | 'card';
const origins: Record<SetupOrigin, readonly [control: string, detail: string, label: string]> = {
  link: ['Link', 'Check the Math Notification Banner', 'Update Weighting'],
  percent: ['Link', 'Weight %', 'Weight %'],
  card: ['Launch Card', 'Section Setup Launch Card', 'Section Setup'],
};

export const questionAnalytics = analytics(hrDimensions, {
  addOwn: (of: QuestionSetupFacts, count: number) => ({
    ...select(of, 'Add Custom Question(s): Initiate'),
    ...standing(of),
    where: place(of),
    control: 'Link',
    leadsTo: `${place(of)}: Custom Question Drawer`,
    shown: count,
    inside: setting,
    controlText: 'Create Custom Question',
  }),
  addPredefined: (of: QuestionSetupFacts, count: number) => ({
    ...select(of, 'Add Predefined Question(s): Initiate'),
    ...standing(of),
    where: place(of),
    control: 'Link',
    leadsTo: `${place(of)}: Predefined Question Drawer`,
    shown: count,
    inside: setting,
    controlText: 'Add Pre-defined Questions',
  }),
  chooseAnswer: (
    of: QuestionSetupFacts,
    {
      isOn,
      isAll,
      isWritten,
      count,
      all,
    }: { isOn: boolean; isAll: boolean; isWritten: boolean; count: number; all: number },
  ) => ({
    ...select(
      of,
      `${isOn ? 'Select' : 'Deselect'} ${isAll ? 'All' : 'Individual'} ${isWritten ? 'Written' : 'Scored'} Response`,
    ),
    ...neverOnce(of),
    where: place(of),
    control: 'Checkbox',
    98: count,
    total: all,
    inside: setting,
  }),
  moveQuestion: (of: QuestionSetupFacts, isDown: boolean, topic: string, count: number) => ({
    ...select(of, 'Reorder Questions'),
    ...standing(of),
    where: place(of),
    control: 'Drag Control',
    shown: count,
    inside: setting,
    detail: topic,
    controlText: isDown ? 'Move Down' : 'Move Up',
  }),
  removeQuestion: (
    of: QuestionSetupFacts,
    isPredefined: boolean,
    isInDrawer: boolean,
    count: number,
    topic: string,
  ) => ({
    ...select(of, `Remove ${isPredefined ? 'Predefined' : 'Custom'} Question`),
    ...standing(of),
    where: `${place(of)}${isInDrawer ? ': Predefined Questions Drawer' : ''}`,
    control: isInDrawer ? 'Checkbox' : 'X',
    shown: count,
    inside: setting,
    detail: topic,
  }),
  editQuestion: (of: QuestionSetupFacts, topic: string) => ({
    ...select(of, 'Edit Custom Question: Initiate'),
    ...standing(of),
    where: place(of),
    control: 'Sub-Menu Item',
    leadsTo: `${place(of)}: Edit Question Drawer`,
    shown: `${of.questions} Questions`,
    detail: topic,
  }),
  saveQuestion: (of: QuestionSetupFacts, topic: string, fields: number) => ({
    ...select(of, 'Edit Custom Question: Save'),
    ...standing(of),
    where: `${place(of)}: Edit Question Drawer`,
    control: 'Button',
    leadsTo: place(of),
    103: `${fields} Fields Updated`,
    detail: topic,
  }),
  cancelQuestion: (of: QuestionSetupFacts, topic: string, isByCross: boolean) => ({
    ...select(of, 'Edit Custom Question: Cancel'),
    ...standing(of),
    where: `${place(of)}: Edit Question Drawer`,
    control: isByCross ? 'X' : 'Negative Space',
    leadsTo: place(of),
    detail: topic,
  }),
  copyContent: (of: QuestionSetupFacts, from: ReviewerType) => ({
    ...select(of, 'Copy Content'),
    where: place(of),
    control: 'Link',
    noticeText: `Copy over the ${from} content as a starting point.`,
    inside: 'Copy Section Content Notification',
    summary: size(of),
    controlText: 'Copy Content',
    option: weighting(of.isWeighted),
  }),
  copyOffered: (of: QuestionSetupFacts, from: ReviewerType) => ({
    ...select(of, 'Copy Content'),
    action: `${workflowOf(of)} Review Type: Notification Displayed`,
    where: place(of),
    noticeText: `Copy over the ${from} content as a starting point.`,
    inside: 'Copy Section Content Notification',
  }),
  weightsWrong: (of: QuestionSetupFacts) => ({
    ...select(of, 'Check the Math'),
    action: `${workflowOf(of)} Review Type: Error Displayed`,
    where: place(of),
    noticeText: "Check the math. Your total weight doesn't add up to 100%.",
    inside: 'Check the Math Notification Banner',
  }),
  openSetup: (of: QuestionSetupFacts, origin: SetupOrigin) => ({
    ...select(of, 'Section Setup: Initiate'),
    where: place(of),
    control: origins[origin][0],
    leadsTo: `${place(of)}: Section Setup Drawer`,
    inside: origins[origin][1],
    summary: size(of),
    controlText: origins[origin][2],
    option: weighting(of.isWeighted),
  }),
  openSectionMenu: (of: QuestionSetupFacts) => ({
    ...select(of, 'Open Section Options Menu'),
    ...standing(of),
    where: place(of),
    control: '3 Dot Overflow Menu',
    option: weighting(of.isWeighted),
  }),
  addSection: (of: QuestionSetupFacts) => ({
    ...select(of, 'Add Section'),
    ...standing(of),
    where: place(of),
    control: 'Button',
    shown: `${of.sections} Sections`,
    option: weighting(of.isWeighted),
  }),
  removeSection: (of: QuestionSetupFacts) => ({
    ...select(of, 'Remove Section'),
    ...standing(of),
    where: place(of),
    shown: `${of.sections} Sections`,
    ...(of.isNew && { option: weighting(of.isWeighted) }),
  }),
  leaveSetup: (of: QuestionSetupFacts, button: 'Save' | 'Cancel', scored: number) => ({
    ...select(of, `Section Setup: ${button}`),
    where: `${place(of)}: Section Setup Drawer`,
    control: 'Button',
    leadsTo: place(of),
    inside: 'Section Setup',
    controlText: button,
    option: weighting(of.isWeighted),
    ...(button === 'Save' &&
      of.isNew && {
        shown: `${of.sections} Sections`,
        summary: `${of.sections - scored} Sections without Scoring ${scored} Sections with Scoring ${of.sections} Total Sections`,
      }),
  }),
  weigh: (of: QuestionSetupFacts, isOn: boolean) => ({
    ...select(of, `${isOn ? 'Enable' : 'Disable'} Score Weighting`),
    ...standing(of),
    where: place(of),
    control: 'Toggle',
    summary: `${of.sections} Sections`,
    // The reports expect no colon here.
    option: `Weighted Scoring ${isOn ? 'Enabled' : 'Disabled'}`,
  }),
  saveWeighing: (of: QuestionSetupFacts, isOn: boolean) => ({
    ...select(of, `Section Setup: ${isOn ? 'Enable' : 'Disable'} Weighted Scoring`),
    where: `${place(of)}: Section Setup Drawer`,
    control: 'Toggle',
    leadsTo: place(of),
    shown: `${of.sections} Sections`,
    inside: 'Section Setup',
    option: weighting(isOn),
  }),
  moveSection: (of: QuestionSetupFacts, name: string, isUp: boolean) => ({
    ...select(of, 'Section Setup: Reorder Section'),
    where: `${place(of)}: Section Setup Drawer`,
    control: 'Drag Control',
    leadsTo: place(of),
    shown: `${of.sections} Sections`,
    inside: 'Section Setup',
    detail: name,
    controlText: isUp ? 'Move Up' : 'Move Down',
    option: weighting(of.isWeighted),
  }),
  openScoring: (of: QuestionSetupFacts, title: string) => ({
    ...select(of, 'View Scoring Options'),
    ...asStored(of),
    where: place(of),
    control: 'Launch Card',
    leadsTo: `${place(of)}: Scoring Options Drawer`,
    inside: 'Scoring Options',
    detail: title,
    controlText: 'Scoring Options',
  }),
});

const options = (of: QuestionSetupFacts) => `${place(of)}: Scoring Options Drawer`;
const custom = (of: QuestionSetupFacts) => `${options(of)}: Custom Scoring Option`;
const inOptions = (of: QuestionSetupFacts, label: string, count: number) => ({
  ...select(of, label),
  ...neverOnce(of),
  where: options(of),
  shown: count,
  inside: 'Scoring Options',
});
const inCustom = (of: QuestionSetupFacts, label: string, count: number) => ({
  ...select(of, `Custom Scoring Option: ${label}`),
  ...neverOnce(of),
  where: custom(of),
  shown: count,
  inside: 'Scoring Options: Custom Scoring Option',
});
const zero = (isOn: boolean) => `Include Zero in Scoring: ${isOn ? 'Enabled' : 'Disabled'}`;

/**
 * Actions with scoring methods. `count` is the number of methods to choose from, or of scores in a
 * custom method.
 */
export const scoringAnalytics = analytics(hrDimensions, {
  openCustom: {
    action: 'Custom Scoring Option: Initiate',
    label: 'Open Custom Scoring Option Drawer',
    control: 'Button',
    inside: 'Scoring Options',
    controlText: '+ Add Scoring Option',
  },
  openDefinitions: {
    action: 'View Scoring Definitions',
    label: 'Open Scoring Definitions Drawer',
    control: 'Link',
    inside: 'Scoring Options',
  },
  openCustomOf: (of: QuestionSetupFacts, count: number) => ({
    ...inOptions(of, 'Custom Scoring Option: Initiate', count),
    control: 'Button',
    leadsTo: wizardPath(
      of,
      `Define: ${capital(of.type)} Review: Scoring Options Drawer: Custom Scoring Option`,
    ),
    controlText: '+ Add Scoring Option',
  }),
  choose: (of: QuestionSetupFacts, count: number, title: string, isAgain: boolean) => ({
    ...inOptions(of, 'Select Scoring Option', count),
    control: 'Button',
    detail: title,
    controlText: isAgain ? 'Selected' : 'Select',
  }),
  apply: (of: QuestionSetupFacts, count: number, title: string, isCustom: boolean) => ({
    ...inOptions(of, 'Apply Scoring Option Selection', count),
    control: 'Button',
    subject: isCustom ? 'Custom' : 'Predefined',
    detail: title,
    controlText: 'Apply',
  }),
  cancel: (of: QuestionSetupFacts, count: number, title: string, isByButton: boolean) => ({
    ...inOptions(of, 'Close Scoring Options Drawer', count),
    control: isByButton ? 'Cancel' : 'Other',
    leadsTo: place(of),
    detail: title,
    controlText: isByButton ? 'Cancel' : 'Other',
  }),
  addDefinition: (of: QuestionSetupFacts, count: number) => ({
    ...inCustom(of, 'Add Definition', count),
    control: 'Link',
    controlText: '+ Add definition',
  }),
  removeDefinition: (of: QuestionSetupFacts, count: number) => ({
    ...inCustom(of, 'Remove Definition', count),
    control: 'X',
    controlText: 'X',
  }),
  includeZero: (of: QuestionSetupFacts, count: number, isOn: boolean) => ({
    ...inCustom(of, `${isOn ? 'Enable' : 'Disable'} Use of Zero in Scoring`, count),
    control: 'Toggle',
    controlText: isOn ? 'Turn On' : 'Turn Off',
    // The value before the change.
    option: zero(!isOn),
  }),
  saveCustom: (of: QuestionSetupFacts, count: number, isOn: boolean) => ({
    ...inCustom(of, 'Save', count),
    control: 'Button',
    leadsTo: options(of),
    inside: 'Scoring Options: Create Custom Scoring Option',
    controlText: 'Save & Apply',
    option: zero(isOn),
  }),
  cancelCustom: (of: QuestionSetupFacts, count: number, isByButton: boolean) => ({
    ...inCustom(of, 'Cancel', count),
    control: isByButton ? 'Button' : 'Other',
    leadsTo: options(of),
    controlText: isByButton ? 'Cancel' : 'Other',
  }),
});
