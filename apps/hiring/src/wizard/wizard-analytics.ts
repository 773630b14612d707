import { leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import {
  addingDimensions,
  boardToggles,
  codeInWords,
  countText,
  definitionId,
  hiringAnalytics,
  originOf,
  pageNames,
  postingDimensionsOf,
  searchPresenceText,
  unsavedQuestionText,
  wizardStepNames,
  yesOrNo,
} from '../analytics/hiring-analytics';
import { jobStates } from '../codes';
import type { PostingForm } from './posting-form';
import type { StepId } from './steps';

/** The IDs of the event definitions for adding and for editing a posting. */
interface DefinitionIds {
  adding: string;
  editing: string;
}

const first = '20210728';
const second = '20211227';
const third = '20220318';
const definitions = (adding: string, editing: string, since = second): DefinitionIds => ({
  adding: definitionId(adding, since),
  editing: definitionId(editing, since),
});

/** What all records of a step have in common. */
function atStep(isEdit: boolean, step: StepId, ids: DefinitionIds, action: string) {
  const mode = postingDimensionsOf(isEdit);
  return {
    action: mode.action(action),
    '05': isEdit ? ids.editing : ids.adding,
    where: mode.pages[step],
    inside: wizardStepNames[step],
    step: wizardStepNames[step],
    workflow: mode.workflow,
  };
}

/** The moves between two steps that are reported. */
const moves: Readonly<Record<string, { label: string; ids: DefinitionIds }>> = {
  'details workflow': {
    label: 'Go to Workflow and Managers',
    ids: { adding: definitionId('1847', second), editing: definitionId('1968', first) },
  },
  'workflow boards': { label: 'Go to Boards', ids: definitions('2069', '2079') },
  'boards review': {
    label: 'Go to Review',
    ids: { adding: definitionId('1857'), editing: definitionId('1978', third) },
  },
  'workflow details': { label: 'Go Back to Job Details', ids: definitions('2068', '2072') },
  'boards workflow': {
    label: 'Go Back to Workflow and Managers',
    ids: { adding: definitionId('1848', second), editing: definitionId('1969', first) },
  },
  'review boards': {
    label: 'Go Back to Boards',
    ids: { adding: definitionId('1858'), editing: definitionId('1979', first) },
  },
  'review workflow': {
    label: 'Go Back to Workflow and Managers',
    ids: definitions('2070', '2080'),
  },
  'review details': {
    label: 'Go Back to Job Details',
    ids: { adding: definitionId('1859'), editing: definitionId('1980', first) },
  },
};

interface StepMove {
  managerCount: number;
  boards: readonly string[];
  /**
   * True if the user opened the step by the link in a card, and not by the buttons at the bottom.
   */
  isByLink: boolean;
}

const managersText = (count: number) => countText(count, 'Managers');
/** The reports use this other name for the workflow when a posting is edited. */
const otherWorkflow = (isEdit: boolean) => ({
  workflow: isEdit ? 'Edit Job Posting' : addingDimensions.workflow,
});

/** What the user sees in the list of managers. */
interface SeenManagers {
  displayed: number;
  available: number;
  isSearched?: boolean;
}
const choosing = (
  isEdit: boolean,
  ids: DefinitionIds,
  label: string,
  { displayed, available }: SeenManagers,
) => ({
  ...atStep(isEdit, 'workflow', ids, 'Selections'),
  ...otherWorkflow(isEdit),
  label,
  shown: managersText(displayed),
  total: managersText(available),
  inside: 'Hiring Manager Selection',
});
const searched = ({ isSearched }: SeenManagers) => ({
  searchPresence: searchPresenceText(isSearched),
});

/** What records about the question to leave without saving have in common. */
const question = (isEdit: boolean, step: StepId, ids: DefinitionIds, action: string) => {
  const { inside: _inside, step: _step, ...common } = atStep(isEdit, step, ids, action);
  return { ...common, message: unsavedQuestionText() };
};
/** Tells whether the posting is new or a copy. Only reported until it is published. */
const origin = (isEdit: boolean, isCopy: boolean) => !isEdit && { summary: originOf(isCopy) };
const leaving = (isEdit: boolean, step: StepId, isCopy: boolean) => {
  const mode = postingDimensionsOf(isEdit);
  return {
    where: `${mode.pages.all}: ${wizardStepNames[step]}`,
    workflow: mode.workflow,
    ...origin(isEdit, isCopy),
  };
};

export const wizardAnalytics = hiringAnalytics({
  move: (
    isEdit: boolean,
    from: StepId,
    to: StepId,
    { managerCount, boards, isByLink }: StepMove,
  ) => {
    const move = moves[`${from} ${to}`];
    if (!move) return [];
    const isForward = move.label.startsWith('Go to');
    const backText = isByLink ? 'Edit' : 'Back';
    return {
      ...atStep(isEdit, from, move.ids, 'Navigation'),
      ...(from === 'review' && to === 'workflow' && otherWorkflow(isEdit)),
      label: move.label,
      control: 'Button',
      leadsTo: postingDimensionsOf(isEdit).pages[to],
      ...(from === 'workflow' && { shown: managersText(managerCount) }),
      controlText: isForward ? 'Continue' : backText,
      ...(to === 'review' && { 198: boardToggles(boards) }),
    };
  },

  chooseType: (isEdit: boolean, type: string) => ({
    ...atStep(
      isEdit,
      'details',
      { adding: definitionId('1846'), editing: definitionId('1967', first) },
      'Selections',
    ),
    label: codeInWords(type),
    control: 'Dropdown Menu',
  }),
  chooseTemplate: (isEdit: boolean, names: readonly string[], chosen: string | undefined) => ({
    ...atStep(isEdit, 'workflow', definitions('2063', '2071'), 'Selections'),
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
    where: postingDimensionsOf(isEdit).pages.workflow,
    control: 'Link',
    leadsTo: `${pageNames.preferences}: Hiring Pipeline Templates: Add Template`,
    shown: countText(count, 'Templates'),
    inside: wizardStepNames.workflow,
    controlText: 'Add New',
    source: isEdit ? 'Edit Job Posting' : 'Create Job Posting',
    workflow: 'Add Hiring Pipeline Template',
  }),

  openManagers: (isEdit: boolean, count: number) => ({
    ...atStep(isEdit, 'workflow', definitions('2064', '2073'), 'Selections'),
    ...otherWorkflow(isEdit),
    label: 'Add Manager: Initiate',
    control: 'Link',
    shown: managersText(count),
  }),
  tickManager: (isEdit: boolean, seen: SeenManagers, id: string, added: number) => ({
    ...choosing(isEdit, definitions('2065', '2074'), 'Add Manager: Select Individual', seen),
    ...searched(seen),
    control: 'Checkbox',
    chosen: added,
    77: 'UEID',
    person: id,
  }),
  searchManagers: (isEdit: boolean, seen: SeenManagers) => ({
    ...choosing(
      isEdit,
      definitions('2067', '2075'),
      'Add Manager: Search List of Individuals',
      seen,
    ),
    ...searched(seen),
    65: seen.displayed,
  }),
  cancelManagers: (isEdit: boolean, seen: SeenManagers) => ({
    ...choosing(isEdit, definitions('2067.1', '2076'), 'Add Manager: Cancel', seen),
    ...searched(seen),
    control: 'Button',
  }),
  applyManagers: (isEdit: boolean, seen: SeenManagers, added: number) => ({
    ...choosing(isEdit, definitions('2067.2', '2077'), 'Add Manager: Apply', seen),
    control: 'Button',
    chosen: added,
  }),
  removeManager: (isEdit: boolean, available: number, id: string) => ({
    ...choosing(isEdit, definitions('2067.3', '2078'), 'Remove Manager', {
      displayed: available,
      available,
    }),
    control: 'X',
    77: 'UEID',
    inside: 'Hiring Manager',
    person: id,
  }),

  chooseState: (isEdit: boolean, state: string) => ({
    ...atStep(isEdit, 'boards', definitions('1849.5', '1970.5', third), 'Selections'),
    label: state === jobStates.active ? 'Open for Applications' : 'Closed for Applications',
    control: 'Radio Button',
    inside: 'Job Status',
    option: `Default Selection: ${yesOrNo(state === jobStates.active)}`,
  }),
  /** Only these two boards have event definitions. */
  chooseBoard: (isEdit: boolean, id: string, name: string, isOn: boolean) => {
    const counter = { LINKEDIN: 1, ZIPRECRUITER: 2 }[id];
    if (!counter) return [];
    const label = `Post to ${name}: ${yesOrNo(isOn)}`;
    const ids = definitions(`1850.${counter}`, `1971.${counter}`, third);
    const common = atStep(isEdit, 'boards', ids, 'Selections');
    return { ...common, label, control: 'Toggle', inside: 'Job Boards', detail: label };
  },

  ask: (isEdit: boolean, step: StepId) => ({
    ...question(isEdit, step, definitions('1860', '1981'), 'Dirty Prompt Displayed'),
    label: 'Dirty Prompt Displayed',
  }),
  answer: (isEdit: boolean, step: StepId, stays: boolean) => ({
    ...question(
      isEdit,
      step,
      stays ? definitions('1861', '1982') : definitions('1862', '1983'),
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
      { adding: definitionId('1865', second), editing: definitionId('1986', third) },
      'Save',
    ),
    label: `Public Posting: ${yesOrNo(form.state === jobStates.active)}`,
    outcome: outcome(isDone),
    control: 'Button',
    subject: codeInWords(form.type),
    leadsTo: pageNames.details,
    shown: managersText(form.managers.length),
    inside: undefined,
    detail: form.title,
    recordId: form.id,
    ...origin(isEdit, form.isCopy),
    template: form.template,
    controlText: isEdit ? 'Publish Changes' : 'Publish',
    198: boardToggles(form.boards),
  }),
});
