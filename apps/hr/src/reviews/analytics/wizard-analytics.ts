/*
 * Turns choices and moves in the review wizard into records of named values for analytics. The
 * three exported groups cover the wizard's pages, the setup of questions and sections, and the
 * scoring options. Most functions start from `select` or `navigate`, which supply action, label
 * and workflow, then spread in status and frequency, and then add the place and the control. The
 * order of the spreads matters, because a later key replaces an earlier one. The functions keep no
 * state; they compute their result from the arguments and the wording helpers in `./words`.
 */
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
const statusDimensions = (
  { isNew, status, scheduleType }: ReviewFacts,
  frequency = capital(scheduleType),
) => (isNew ? {} : { status: capital(status), frequency });
/**
 * Keeps the codes as they are stored. A type of "anniversaryYearly" stays like that here, while
 * `statusDimensions` turns it into "Anniversaryyearly". The two forms aren't interchangeable in
 * the reports.
 */
const unchangedStatusDimensions = (review: ReviewFacts) =>
  review.isNew ? {} : { status: review.status, frequency: review.scheduleType };
/** Some records use "Never" as the frequency of a review that doesn't recur. */
const statusOrNeverDimensions = (review: ReviewFacts) =>
  statusDimensions(review, review.scheduleType === 'instance' ? 'Never' : undefined);

/**
 * Base of the records about a choice. A new review gives the action "Create New Review Type:
 * Selections", an existing one "Edit Review Type: Selections". Callers spread it first, so they
 * can still replace a key, as `copyOffered` and `weightsWrong` do with `action`.
 */
const select = (review: ReviewFacts, label: string) => ({
  action: `${workflowOf(review)} Review Type: Selections`,
  label,
  ...workflowDimension(review),
});
/**
 * The counterpart of `select` for going from one page to another. The two differ only in the last
 * word of the action.
 */
const navigate = (review: ReviewFacts, label: string) => ({
  action: `${workflowOf(review)} Review Type: Navigation`,
  label,
  ...workflowDimension(review),
});

/**
 * How the user turns from one wizard page to another. `turnTo` combines these values with the
 * facts of the review.
 */
export interface Move {
  isCopy: boolean;
  isForward: boolean;
  /**
   * Takes precedence over `isForward` in the text of the button, but not in the label of the
   * record.
   */
  fromSummary: boolean;
  /**
   * Like `to`, the name of a step as it appears at the end of a `wizardPath`, such as "Details" or
   * "Timeline".
   */
  from: string;
  to: string;
  kind: string;
}

/**
 * Checks the summary first, because there the direction doesn't matter: `isForward` true and false
 * both give "Edit".
 */
function buttonTextOf(isForward: boolean, fromSummary: boolean): string {
  if (fromSummary) return 'Edit';
  return isForward ? 'Continue' : 'Back';
}

/**
 * The first two parameters of `chooseKind` are all it needs: there are no review facts yet, so
 * path and workflow are spelled out. They have to match what `wizardPath` and `workflowDimension`
 * return for a new review.
 */
export const reviewWizardAnalytics = analytics(hrDimensions, {
  chooseKind: (kind: string, isCopy: boolean) => ({
    action: 'Create New Review Type: Selections',
    label: kind,
    where: `${category}: Performance: Create New Review: Type`,
    template: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
    workflow: 'Create Performance Review',
  }),
  // Going back from "Timeline" to "Details" gives the label "Go Back to Details", a `where` that
  // ends in "Timeline" and a `leadsTo` that ends in "Details".
  turnTo: (review: ReviewFacts, { isCopy, isForward, fromSummary, from, to, kind }: Move) => ({
    // Without "Back", the text has two spaces. The reports search for exactly this text.
    ...navigate(review, `Go ${isForward ? '' : 'Back'} to ${to}`),
    ...statusDimensions(review),
    where: wizardPath(review, from),
    control: 'Button',
    leadsTo: wizardPath(review, to),
    template: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
    controlText: buttonTextOf(isForward, fromSummary),
  }),
  // Mixes two forms on purpose of the key order: the later `status` puts the stored code over the
  // capitalized one, while `frequency` keeps the form from `statusOrNeverDimensions`. For a new
  // review, both spreads add nothing.
  chooseReviewer: (review: ReviewFacts, isOn: boolean, type: ReviewerType) => ({
    ...select(review, `${isOn ? 'Select' : 'Deselect'} ${capital(type)} Review`),
    ...statusOrNeverDimensions(review),
    ...(!review.isNew && { status: review.status }),
    where: wizardPath(review, 'Details'),
    control: 'Checkbox',
    inside: 'Completing Reviews',
  }),
  // Undefined `days` stands for no request: the label starts with "Do Not" and the detail says
  // "N/A". With 14, the label is "Request Employee Acknowledgment" and the detail says "within 14
  // days".
  requestAcknowledgment: (review: ReviewFacts, days: number | undefined) => ({
    ...select(review, `${days ? '' : 'Do Not '}Request Employee Acknowledgment`),
    where: wizardPath(review, 'Details'),
    control: 'Checkbox',
    inside: 'Employee Acknowledgment',
    detail: `Request Acknowledgment within ${days ?? 'N/A'} days of being visible`,
  }),
  // Sends the start as the caller formats it. Status and frequency go out as stored codes, as in
  // `chooseEnd`.
  chooseStart: (review: ReviewFacts, type: ReviewerType, start: string) => ({
    ...select(review, 'Select Participation Start Date'),
    ...unchangedStatusDimensions(review),
    where: wizardPath(review, 'Timeline'),
    control: 'Date Selector',
    inside: `${capital(type)} Review`,
    detail: start,
  }),
  // The end is passed on as it is, without formatting or a check, which is why its type can be
  // `unknown`.
  chooseEnd: (review: ReviewFacts, type: ReviewerType, end: unknown) => ({
    ...select(review, 'Select Participation End Date'),
    ...unchangedStatusDimensions(review),
    where: wizardPath(review, 'Timeline'),
    control: 'Date Selector',
    inside: `${capital(type)} Review`,
    detail: end,
  }),
  // Reads `recurrences`, a constant further down, when it is called, so a call must not happen
  // before this module has been evaluated. "anniversaryYearly" gives "Yearly Review"; a type
  // without an entry, such as "monthly", falls back to `capital` and gives "Monthly Review".
  chooseRecurrence: (type: string) => ({
    action: 'Create New Review Type: Selections',
    label: `${recurrences[type] ?? capital(type)} Review`,
    where: `${category}: Performance: Create New Review: Timeline`,
    inside: 'How Often Should Reviews Occur',
    detail: 'Until End of Time',
    workflow: 'Create Performance Review',
  }),
  // `all` holds the reviewer types of the review, not just the opened one. With manager and self,
  // `shown` is "2 Review Types" and `selection` is "Manager, Self", in the order of the list.
  openQuestions: (review: ReviewFacts, type: ReviewerType, all: readonly ReviewerType[]) => ({
    ...navigate(review, `Go to Define ${capital(type)} Review`),
    ...statusDimensions(review),
    where: wizardPath(review, 'Define Review Overview'),
    leadsTo: questionSetupPath(review, capital(type)),
    shown: `${all.length} Review Types`,
    selection: all.map(capital).join(', '),
  }),
  // Passes the schedule type explicitly, so `frequency` keeps its stored form while `status` is
  // capitalized. If the type is undefined, the default parameter of `statusDimensions` applies and
  // gives an empty text.
  saveQuestions: (
    review: ReviewFacts,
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
      /**
       * Is sent only if `isWeighted` is true. Otherwise "N/A" takes its place, whatever this text
       * contains.
       */
      weights: string;
      /**
       * The text on the button that was pressed, sent as `controlText`.
       */
      button: string;
    },
  ) => ({
    ...navigate(review, 'Go to Define Review Overview'),
    ...statusDimensions(review, review.scheduleType),
    where: questionSetupPath(review, capital(type)),
    control: 'Button',
    leadsTo: wizardPath(review, 'Define Review Overview'),
    inside: capital(type),
    summary: `${sections} Sections, ${questions} Total Questions`,
    controlText: button,
    option: weighting(isWeighted),
    198: isWeighted ? weights : 'N/A',
  }),
  // Unlike `statusDimensions`, this sends status and frequency for new reviews, too. Further
  // dimensions in `facts` are spread last, so they can replace any value set before them.
  finish: (
    review: ReviewFacts,
    facts: { button: string; kind: string; isCopy: boolean } & Dimensions,
  ) => {
    // Separates the three facts that are turned into other keys from the ready dimensions. Without
    // this, they would also be sent under their own names.
    const { button, kind, isCopy, ...dimensions } = facts;
    return {
      ...navigate(review, 'Finish and Activate'),
      where: wizardPath(review, 'Review'),
      control: 'Button',
      leadsTo: `${category}: Performance: Reviews Tab`,
      template: `${kind} Review: ${isCopy ? 'Copy' : 'New'}`,
      controlText: button,
      status: capital(review.status),
      frequency: review.scheduleType,
      ...dimensions,
    };
  },
});

/**
 * Words for schedule types whose code doesn't suit the label. Both one-time codes share one text,
 * so the label doesn't tell them apart; `chooseRecurrence` is the reader.
 */
const recurrences: Record<string, string> = {
  instance: 'One Time',
  anniversaryInstance: 'One Time',
  anniversaryYearly: 'Yearly',
};

/**
 * For the manager questions of a new review, the path ends in "Create New Review: Define Manager
 * Review". The drawers append their own names to it.
 */
const setupPath = (setup: QuestionSetupFacts) => questionSetupPath(setup, capital(setup.type));
/**
 * Has the same wording as the `summary` in `saveQuestions`. Change both together, or one report
 * will get two forms of the same text.
 */
const sizeText = ({ sections, questions }: QuestionSetupFacts) =>
  `${sections} Sections, ${questions} Total Questions`;
const setting = 'Set Your Review Questions';

/**
 * The places from which a user can open the section setup. A new member doesn't compile until
 * `originDimensions` has an entry for it.
 */
export type SetupOrigin = 'link' | 'percent' | 'card';
/**
 * `satisfies` checks that no origin is left out and that the values are valid dimensions, while
 * `as const` keeps the exact texts as types.
 */
const originDimensions = {
  link: {
    control: 'Link',
    inside: 'Check the Math Notification Banner',
    controlText: 'Update Weighting',
  },
  percent: { control: 'Link', inside: 'Weight %', controlText: 'Weight %' },
  card: {
    control: 'Launch Card',
    inside: 'Section Setup Launch Card',
    controlText: 'Section Setup',
  },
} as const satisfies Record<SetupOrigin, Dimensions>;

/**
 * These functions take `QuestionSetupFacts`, which extends `ReviewFacts`, so the same object
 * serves the status helpers, the path and the counts. The counts are those at the time when the
 * caller built the facts.
 */
export const questionAnalytics = analytics(hrDimensions, {
  addOwn: (setup: QuestionSetupFacts, count: number) => ({
    ...select(setup, 'Add Custom Question(s): Initiate'),
    ...statusDimensions(setup),
    where: setupPath(setup),
    control: 'Link',
    leadsTo: `${setupPath(setup)}: Custom Question Drawer`,
    shown: count,
    inside: setting,
    controlText: 'Create Custom Question',
  }),
  addPredefined: (setup: QuestionSetupFacts, count: number) => ({
    ...select(setup, 'Add Predefined Question(s): Initiate'),
    ...statusDimensions(setup),
    where: setupPath(setup),
    control: 'Link',
    leadsTo: `${setupPath(setup)}: Predefined Question Drawer`,
    shown: count,
    inside: setting,
    controlText: 'Add Pre-defined Questions',
  }),
  // Three flags make up the label: off, all and scored give "Deselect All Scored Response".
  // `count` and `all` are sent separately, so the record shows a part and its total.
  chooseAnswer: (
    setup: QuestionSetupFacts,
    {
      isOn,
      isAll,
      isWritten,
      count,
      all,
    }: { isOn: boolean; isAll: boolean; isWritten: boolean; count: number; all: number },
  ) => ({
    ...select(
      setup,
      `${isOn ? 'Select' : 'Deselect'} ${isAll ? 'All' : 'Individual'} ${isWritten ? 'Written' : 'Scored'} Response`,
    ),
    ...statusOrNeverDimensions(setup),
    where: setupPath(setup),
    control: 'Checkbox',
    98: count,
    total: all,
    inside: setting,
  }),
  // Here true means down. `moveSection` takes the opposite flag, `isUp`, so a call can't simply be
  // copied from one to the other.
  moveQuestion: (setup: QuestionSetupFacts, isDown: boolean, topic: string, count: number) => ({
    ...select(setup, 'Reorder Questions'),
    ...statusDimensions(setup),
    where: setupPath(setup),
    control: 'Drag Control',
    shown: count,
    inside: setting,
    detail: topic,
    controlText: isDown ? 'Move Down' : 'Move Up',
  }),
  // `isInDrawer` changes path and control together: in the drawer, a question is removed by
  // clearing its checkbox, on the page by its "X".
  removeQuestion: (
    setup: QuestionSetupFacts,
    {
      isPredefined,
      isInDrawer,
      topic,
    }: { isPredefined: boolean; isInDrawer: boolean; topic: string },
  ) => ({
    ...select(setup, `Remove ${isPredefined ? 'Predefined' : 'Custom'} Question`),
    ...statusDimensions(setup),
    where: `${setupPath(setup)}${isInDrawer ? ': Predefined Questions Drawer' : ''}`,
    control: isInDrawer ? 'Checkbox' : 'X',
    shown: setup.questions,
    inside: setting,
    detail: topic,
  }),
  // Leads from the page to the edit drawer. `saveQuestion` and `cancelQuestion` swap the two
  // paths, because they start in the drawer and return to the page.
  editQuestion: (setup: QuestionSetupFacts, topic: string) => ({
    ...select(setup, 'Edit Custom Question: Initiate'),
    ...statusDimensions(setup),
    where: setupPath(setup),
    control: 'Sub-Menu Item',
    leadsTo: `${setupPath(setup)}: Edit Question Drawer`,
    shown: `${setup.questions} Questions`,
    detail: topic,
  }),
  saveQuestion: (setup: QuestionSetupFacts, topic: string, fields: number) => ({
    ...select(setup, 'Edit Custom Question: Save'),
    ...statusDimensions(setup),
    where: `${setupPath(setup)}: Edit Question Drawer`,
    control: 'Button',
    leadsTo: setupPath(setup),
    103: `${fields} Fields Updated`,
    detail: topic,
  }),
  // Tells apart two ways to cancel: the cross, or else a click on the empty area, sent as
  // "Negative Space".
  cancelQuestion: (setup: QuestionSetupFacts, topic: string, isByCross: boolean) => ({
    ...select(setup, 'Edit Custom Question: Cancel'),
    ...statusDimensions(setup),
    where: `${setupPath(setup)}: Edit Question Drawer`,
    control: isByCross ? 'X' : 'Negative Space',
    leadsTo: setupPath(setup),
    detail: topic,
  }),
  // `from` goes into the notice as a stored code, such as "manager", without `capital`.
  // `copyOffered` repeats the same notice text, so the two records can be matched.
  copyContent: (setup: QuestionSetupFacts, from: ReviewerType) => ({
    ...select(setup, 'Copy Content'),
    where: setupPath(setup),
    control: 'Link',
    noticeText: `Copy over the ${from} content as a starting point.`,
    inside: 'Copy Section Content Notification',
    summary: sizeText(setup),
    controlText: 'Copy Content',
    option: weighting(setup.isWeighted),
  }),
  // Records that the notice appeared, not that someone used it. `action` therefore has to come
  // after `select` to replace its "Selections" action, and there is no control.
  copyOffered: (setup: QuestionSetupFacts, from: ReviewerType) => ({
    ...select(setup, 'Copy Content'),
    action: `${workflowOf(setup)} Review Type: Notification Displayed`,
    where: setupPath(setup),
    noticeText: `Copy over the ${from} content as a starting point.`,
    inside: 'Copy Section Content Notification',
  }),
  // Replaces the action in the same way as `copyOffered`, since an error is shown without a choice
  // by the user. Label and workflow still come from `select`.
  weightsWrong: (setup: QuestionSetupFacts) => ({
    ...select(setup, 'Check the Math'),
    action: `${workflowOf(setup)} Review Type: Error Displayed`,
    where: setupPath(setup),
    noticeText: "Check the math. Your total weight doesn't add up to 100%.",
    inside: 'Check the Math Notification Banner',
  }),
  // The origin supplies control, `inside` and `controlText`. With "percent", these are "Link",
  // "Weight %" and "Weight %"; the rest of the record is the same for all three origins.
  openSetup: (setup: QuestionSetupFacts, origin: SetupOrigin) => ({
    ...select(setup, 'Section Setup: Initiate'),
    where: setupPath(setup),
    ...originDimensions[origin],
    leadsTo: `${setupPath(setup)}: Section Setup Drawer`,
    summary: sizeText(setup),
    option: weighting(setup.isWeighted),
  }),
  openSectionMenu: (setup: QuestionSetupFacts) => ({
    ...select(setup, 'Open Section Options Menu'),
    ...statusDimensions(setup),
    where: setupPath(setup),
    control: '3 Dot Overflow Menu',
    option: weighting(setup.isWeighted),
  }),
  addSection: (setup: QuestionSetupFacts) => ({
    ...select(setup, 'Add Section'),
    ...statusDimensions(setup),
    where: setupPath(setup),
    control: 'Button',
    shown: `${setup.sections} Sections`,
    option: weighting(setup.isWeighted),
  }),
  // Sends the weighting for new reviews only. For an existing review, `option` is left out
  // entirely instead of being sent empty.
  removeSection: (setup: QuestionSetupFacts) => ({
    ...select(setup, 'Remove Section'),
    ...statusDimensions(setup),
    where: setupPath(setup),
    shown: `${setup.sections} Sections`,
    ...(setup.isNew && { option: weighting(setup.isWeighted) }),
  }),
  // Adds the section counts only when a new review is saved. With 5 sections and `scored` 3, the
  // summary reads "2 Sections without Scoring 3 Sections with Scoring 5 Total Sections". `scored`
  // must not exceed `setup.sections`, or the first number becomes negative.
  leaveSetup: (setup: QuestionSetupFacts, button: 'Save' | 'Cancel', scored: number) => ({
    ...select(setup, `Section Setup: ${button}`),
    where: `${setupPath(setup)}: Section Setup Drawer`,
    control: 'Button',
    leadsTo: setupPath(setup),
    inside: 'Section Setup',
    controlText: button,
    option: weighting(setup.isWeighted),
    ...(button === 'Save' &&
      setup.isNew && {
        shown: `${setup.sections} Sections`,
        summary: `${setup.sections - scored} Sections without Scoring ${scored} Sections with Scoring ${setup.sections} Total Sections`,
      }),
  }),
  // `isOn` is the state after the change. `setup.isWeighted` isn't read, so it doesn't matter
  // whether the facts were built before or after the switch.
  weigh: (setup: QuestionSetupFacts, isOn: boolean) => ({
    ...select(setup, `${isOn ? 'Enable' : 'Disable'} Score Weighting`),
    ...statusDimensions(setup),
    where: setupPath(setup),
    control: 'Toggle',
    summary: `${setup.sections} Sections`,
    // The reports expect no colon here.
    option: `Weighted Scoring ${isOn ? 'Enabled' : 'Disabled'}`,
  }),
  // Takes the new state from `isOn`, too, but uses `weighting`, whose text contains the colon that
  // `weigh` has to avoid.
  saveWeighing: (setup: QuestionSetupFacts, isOn: boolean) => ({
    ...select(setup, `Section Setup: ${isOn ? 'Enable' : 'Disable'} Weighted Scoring`),
    where: `${setupPath(setup)}: Section Setup Drawer`,
    control: 'Toggle',
    leadsTo: setupPath(setup),
    shown: `${setup.sections} Sections`,
    inside: 'Section Setup',
    option: weighting(isOn),
  }),
  moveSection: (setup: QuestionSetupFacts, name: string, isUp: boolean) => ({
    ...select(setup, 'Section Setup: Reorder Section'),
    where: `${setupPath(setup)}: Section Setup Drawer`,
    control: 'Drag Control',
    leadsTo: setupPath(setup),
    shown: `${setup.sections} Sections`,
    inside: 'Section Setup',
    detail: name,
    controlText: isUp ? 'Move Up' : 'Move Down',
    option: weighting(setup.isWeighted),
  }),
  openScoring: (setup: QuestionSetupFacts, title: string) => ({
    ...select(setup, 'View Scoring Options'),
    ...unchangedStatusDimensions(setup),
    where: setupPath(setup),
    control: 'Launch Card',
    leadsTo: `${setupPath(setup)}: Scoring Options Drawer`,
    inside: 'Scoring Options',
    detail: title,
    controlText: 'Scoring Options',
  }),
});

const optionsPath = (setup: QuestionSetupFacts) => `${setupPath(setup)}: Scoring Options Drawer`;
/**
 * Extends the path of the drawer, because the custom option opens inside it. Saving and cancelling
 * lead back to `optionsPath`.
 */
const customOptionPath = (setup: QuestionSetupFacts) =>
  `${optionsPath(setup)}: Custom Scoring Option`;
/**
 * Base of the actions in the drawer itself. `count` becomes `shown`, and one-time reviews get
 * "Never" as their frequency.
 */
const optionsDimensions = (setup: QuestionSetupFacts, label: string, count: number) => ({
  ...select(setup, label),
  ...statusOrNeverDimensions(setup),
  where: optionsPath(setup),
  shown: count,
  inside: 'Scoring Options',
});
/**
 * Base of the actions on a custom method. It adds the prefix to the label, so callers pass only
 * "Save" or "Add Definition".
 */
const customOptionDimensions = (setup: QuestionSetupFacts, label: string, count: number) => ({
  ...select(setup, `Custom Scoring Option: ${label}`),
  ...statusOrNeverDimensions(setup),
  where: customOptionPath(setup),
  shown: count,
  inside: 'Scoring Options: Custom Scoring Option',
});
const zeroText = (isOn: boolean) => `Include Zero in Scoring: ${isOn ? 'Enabled' : 'Disabled'}`;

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
  // Corresponds to the constant `openCustom`, for callers that have the facts of a review and can
  // add path, workflow, status and count.
  openCustomOf: (setup: QuestionSetupFacts, count: number) => ({
    ...optionsDimensions(setup, 'Custom Scoring Option: Initiate', count),
    control: 'Button',
    leadsTo: wizardPath(
      setup,
      `Define: ${capital(setup.type)} Review: Scoring Options Drawer: Custom Scoring Option`,
    ),
    controlText: '+ Add Scoring Option',
  }),
  // Choosing the method that is already chosen is recorded as well; `isAgain` then gives
  // "Selected" instead of "Select".
  choose: (setup: QuestionSetupFacts, count: number, title: string, isAgain: boolean) => ({
    ...optionsDimensions(setup, 'Select Scoring Option', count),
    control: 'Button',
    detail: title,
    controlText: isAgain ? 'Selected' : 'Select',
  }),
  apply: (setup: QuestionSetupFacts, count: number, title: string, isCustom: boolean) => ({
    ...optionsDimensions(setup, 'Apply Scoring Option Selection', count),
    control: 'Button',
    subject: isCustom ? 'Custom' : 'Predefined',
    detail: title,
    controlText: 'Apply',
  }),
  // Closing the drawer in another way than by the button gives "Other" as both control and text.
  cancel: (setup: QuestionSetupFacts, count: number, title: string, isByButton: boolean) => ({
    ...optionsDimensions(setup, 'Close Scoring Options Drawer', count),
    control: isByButton ? 'Cancel' : 'Other',
    leadsTo: setupPath(setup),
    detail: title,
    controlText: isByButton ? 'Cancel' : 'Other',
  }),
  addDefinition: (setup: QuestionSetupFacts, count: number) => ({
    ...customOptionDimensions(setup, 'Add Definition', count),
    control: 'Link',
    controlText: '+ Add definition',
  }),
  removeDefinition: (setup: QuestionSetupFacts, count: number) => ({
    ...customOptionDimensions(setup, 'Remove Definition', count),
    control: 'X',
    controlText: 'X',
  }),
  // Turning zero on gives the label "Enable Use of Zero in Scoring" and the text "Turn On", but
  // the option "Include Zero in Scoring: Disabled".
  includeZero: (setup: QuestionSetupFacts, count: number, isOn: boolean) => ({
    ...customOptionDimensions(
      setup,
      `${isOn ? 'Enable' : 'Disable'} Use of Zero in Scoring`,
      count,
    ),
    control: 'Toggle',
    controlText: isOn ? 'Turn On' : 'Turn Off',
    // The value before the change.
    option: zeroText(!isOn),
  }),
  // Sends the current setting, not the reversed one as in `includeZero`. Its `inside` must follow
  // the spread to replace the one from `customOptionDimensions`.
  saveCustom: (setup: QuestionSetupFacts, count: number, isOn: boolean) => ({
    ...customOptionDimensions(setup, 'Save', count),
    control: 'Button',
    leadsTo: optionsPath(setup),
    inside: 'Scoring Options: Create Custom Scoring Option',
    controlText: 'Save & Apply',
    option: zeroText(isOn),
  }),
  cancelCustom: (setup: QuestionSetupFacts, count: number, isByButton: boolean) => ({
    ...customOptionDimensions(setup, 'Cancel', count),
    control: isByButton ? 'Button' : 'Other',
    leadsTo: optionsPath(setup),
    controlText: isByButton ? 'Cancel' : 'Other',
  }),
});
