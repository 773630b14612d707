import { leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import {
  boardToggles,
  codeInWords,
  countText,
  definitionId,
  hiringAnalytics,
  originOf,
  pageNames,
  postingDimensionsOf,
  unsavedQuestionText,
  wizardStepNames,
  yesOrNo,
} from '../analytics/hiring-analytics';
import { jobStates } from '../codes';
import type { PostingForm } from './posting-form';
import type { StepId } from './steps';

/**
 * The event definitions for adding and for editing a posting. `since` is the version of the
 * definition.
 */
type Definitions = readonly [
  adding: readonly [counter: string, since?: string],
  editing: readonly [counter: string, since?: string],
];

const first = '20210728';
const second = '20211227';
const third = '20220318';
const both = (adding: string, editing: string, since = second): Definitions => [
  [adding, since],
  [editing, since],
];

/** What all records of a step have in common. */
function atStep(isEdit: boolean, step: StepId, definitions: Definitions, what: string) {
  const mode = postingDimensionsOf(isEdit);
  const [counter, since] = definitions[isEdit ? 1 : 0];
  return {
    action: mode.action(what),
    '05': definitionId(counter, since),
    where: mode.at[step],
    inside: wizardStepNames[step],
    step: wizardStepNames[step],
    workflow: mode.workflow,
  };
}

const moves: Readonly<Record<string, readonly [label: string, definitions: Definitions]>> = {
  'details workflow': [
    'Go to Workflow and Managers',
    [
      ['1847', second],
      ['1968', first],
    ],
  ],
  'workflow boards': ['Go to Boards', both('2069', '2079')],
  'boards review': ['Go to Review', [['1857'], ['1978', third]]],
  'workflow details': ['Go Back to Job Details', both('2068', '2072')],
  'boards workflow': [
    'Go Back to Workflow and Managers',
    [
      ['1848', second],
      ['1969', first],
    ],
  ],
  'review boards': ['Go Back to Boards', [['1858'], ['1979', first]]],
  'review workflow': ['Go Back to Workflow and Managers', both('2070', '2080')],
  'review details': ['Go Back to Job Details', [['1859'], ['1980', first]]],
};

export interface StepMove {
  managers: number;
  boards: readonly string[];
  /**
   * True if the user opened the step by the link in a card, and not by the buttons at the bottom.
   */
  isByLink: boolean;
}

const managers = (count: number) => countText(count, 'Managers');
/** The reports use this other name for the workflow when a posting is edited. */
const editing = (isEdit: boolean) => ({
  workflow: isEdit ? 'Edit Job Posting' : postingDimensionsOf(false).workflow,
});

/** What the user sees in the list of managers. */
interface SeenManagers {
  displayed: number;
  available: number;
  isSearched?: boolean;
}
const choosing = (
  isEdit: boolean,
  adding: string,
  changing: string,
  label: string,
  { displayed, available }: SeenManagers,
) => ({
  ...atStep(isEdit, 'workflow', both(adding, changing), 'Selections'),
  ...editing(isEdit),
  label,
  shown: managers(displayed),
  total: managers(available),
  inside: 'Hiring Manager Selection',
});
const searched = ({ isSearched }: SeenManagers) => ({
  searchPresence: `Search / Filter Present: ${yesOrNo(isSearched)}`,
});

/** What records about the question to leave without saving have in common. */
const question = (isEdit: boolean, step: StepId, definitions: Definitions, what: string) => {
  const { inside: _detail, step: _step, ...common } = atStep(isEdit, step, definitions, what);
  return { ...common, message: unsavedQuestionText() };
};
/** Tells whether the posting is new or a copy. Only reported until it is published. */
const origin = (isEdit: boolean, isCopy: boolean) => !isEdit && { summary: originOf(isCopy) };
const leaving = (isEdit: boolean, step: StepId, isCopy: boolean) => {
  const mode = postingDimensionsOf(isEdit);
  return {
    where: `${mode.at.all}: ${wizardStepNames[step]}`,
    workflow: mode.workflow,
    ...origin(isEdit, isCopy),
  };
};

export const wizardAnalytics = hiringAnalytics({
  move: (
    isEdit: boolean,
    from: StepId,
    to: StepId,
    { managers: count, boards, isByLink }: StepMove,
  ) => {
    const [label, definitions] = moves[`${from} ${to}`] ?? [];
    if (!label || !definitions) return [];
    const isForward = label.startsWith('Go to');
    return {
      ...atStep(isEdit, from, definitions, 'Navigation'),
      ...(from === 'review' && to === 'workflow' && editing(isEdit)),
      label,
      control: 'Button',
      leadsTo: postingDimensionsOf(isEdit).at[to],
      ...(from === 'workflow' && { shown: managers(count) }),
      controlText: isForward ? 'Continue' : isByLink ? 'Edit' : 'Back',
      ...(to === 'review' && { 198: boardToggles(boards) }),
    };
  },

  chooseType: (isEdit: boolean, type: string) => ({
    ...atStep(isEdit, 'details', [['1846'], ['1967', first]], 'Selections'),
    label: codeInWords(type),
    control: 'Dropdown Menu',
  }),
  chooseTemplate: (isEdit: boolean, names: readonly string[], chosen: string | undefined) => ({
    ...atStep(isEdit, 'workflow', both('2063', '2071'), 'Selections'),
    label: 'Select Template',
    control: 'Dropdown Menu',
    shown: countText(names.length, 'Templates'),
    detail: chosen ?? 'New Template',
    selection: names.join(','),
  }),
  addTemplate: (isEdit: boolean, count: number) => ({
    action: 'Add Hiring Pipeline Template: Initiate',
    label: 'From Job Posting Wizard',
    '05': definitionId('2033', second),
    where: postingDimensionsOf(isEdit).at.workflow,
    control: 'Link',
    leadsTo: `${pageNames.preferences}: Hiring Pipeline Templates: Add Template`,
    shown: countText(count, 'Templates'),
    inside: wizardStepNames.workflow,
    controlText: 'Add New',
    source: isEdit ? 'Edit Job Posting' : 'Create Job Posting',
    workflow: 'Add Hiring Pipeline Template',
  }),

  openManagers: (isEdit: boolean, count: number) => ({
    ...atStep(isEdit, 'workflow', both('2064', '2073'), 'Selections'),
    ...editing(isEdit),
    label: 'Add Manager: Initiate',
    control: 'Link',
    shown: managers(count),
  }),
  tickManager: (isEdit: boolean, seen: SeenManagers, id: string, added: number) => ({
    ...choosing(isEdit, '2065', '2074', 'Add Manager: Select Individual', seen),
    ...searched(seen),
    control: 'Checkbox',
    chosen: added,
    77: 'UEID',
    person: id,
  }),
  searchManagers: (isEdit: boolean, seen: SeenManagers) => ({
    ...choosing(isEdit, '2067', '2075', 'Add Manager: Search List of Individuals', seen),
    ...searched(seen),
    65: seen.displayed,
  }),
  keepManagers: (isEdit: boolean, seen: SeenManagers) => ({
    ...choosing(isEdit, '2067.1', '2076', 'Add Manager: Cancel', seen),
    ...searched(seen),
    control: 'Button',
  }),
  applyManagers: (isEdit: boolean, seen: SeenManagers, added: number) => ({
    ...choosing(isEdit, '2067.2', '2077', 'Add Manager: Apply', seen),
    control: 'Button',
    chosen: added,
  }),
  removeManager: (isEdit: boolean, available: number, id: string) => ({
    ...choosing(isEdit, '2067.3', '2078', 'Remove Manager', { displayed: available, available }),
    control: 'X',
    77: 'UEID',
    inside: 'Hiring Manager',
    person: id,
  }),

  open: (isEdit: boolean, state: string) => ({
    ...atStep(isEdit, 'boards', both('1849.5', '1970.5', third), 'Selections'),
    label: state === jobStates.active ? 'Open for Applications' : 'Closed for Applications',
    control: 'Radio Button',
    inside: 'Job Status',
    option: `Default Selection: ${yesOrNo(state === jobStates.active)}`,
  }),
  /** Only these two boards have event definitions. */
  chooseBoard: (isEdit: boolean, id: string, name: string, isOn: boolean) => {
    const part = { LINKEDIN: 1, ZIPRECRUITER: 2 }[id];
    if (!part) return [];
    const label = `Post to ${name}: ${yesOrNo(isOn)}`;
    const common = atStep(
      isEdit,
      'boards',
      both(`1850.${part}`, `1971.${part}`, third),
      'Selections',
    );
    return { ...common, label, control: 'Toggle', inside: 'Job Boards', detail: label };
  },

  ask: (isEdit: boolean, step: StepId) => ({
    ...question(isEdit, step, both('1860', '1981'), 'Dirty Prompt Displayed'),
    label: 'Dirty Prompt Displayed',
  }),
  answer: (isEdit: boolean, step: StepId, stays: boolean) => ({
    ...question(
      isEdit,
      step,
      stays ? both('1861', '1982') : both('1862', '1983'),
      'Dirty Prompt Selection',
    ),
    ...leaveAnswerDimensions(stays),
  }),

  saveForLater: (isEdit: boolean, step: StepId, isCopy: boolean, isDone: boolean) => ({
    action: postingDimensionsOf(isEdit).action('Save Progress'),
    label: 'Exit Job Posting Wizard',
    '05': definitionId(isEdit ? '1984' : '1863', second),
    ...leaving(isEdit, step, isCopy),
    ...(!isEdit && { outcome: outcome(isDone) }),
    leadsTo: 'Job Postings List',
    step: wizardStepNames[step],
    controlText: 'Save and Finish Later',
  }),
  exit: (isEdit: boolean, step: StepId, isCopy: boolean) => ({
    action: postingDimensionsOf(isEdit).action('Cancel'),
    label: 'Exit',
    '05': definitionId(isEdit ? '1985' : '1864', second),
    ...leaving(isEdit, step, isCopy),
    leadsTo: 'Unknown',
  }),
  publish: (
    isEdit: boolean,
    form: PostingForm & { id: string; template: string | undefined; isCopy: boolean },
    isDone: boolean,
  ) => ({
    ...atStep(
      isEdit,
      'review',
      [
        ['1865', second],
        ['1986', third],
      ],
      'Save',
    ),
    label: `Public Posting: ${yesOrNo(form.state === jobStates.active)}`,
    outcome: outcome(isDone),
    control: 'Button',
    subject: codeInWords(form.type),
    leadsTo: pageNames.details,
    shown: managers(form.managers.length),
    inside: undefined,
    detail: form.title,
    recordId: form.id,
    ...origin(isEdit, form.isCopy),
    template: form.template,
    controlText: isEdit ? 'Publish Changes' : 'Publish',
    198: boardToggles(form.boards),
  }),
});
