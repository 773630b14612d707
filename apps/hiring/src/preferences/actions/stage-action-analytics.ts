import {
  codeInWords,
  countText,
  definitionId,
  hiringAnalytics,
  pageNames,
  postingDimensionsOf,
} from '../../analytics/hiring-analytics';
import type { StageAction } from '../../records';
import type { ProcessOrigin } from '../templates/process-form';

/** The counters of the event definitions: one for adding a template, and one for editing it. */
type Counters = readonly [adding: string, editing: string];

const drawer = 'Add Action Drawer';
const actions = (count: number) => countText(count, 'Actions');
const verb = ({ isEdit }: ProcessOrigin) => (isEdit ? 'Edit' : 'Add');

/**
 * Returns the page that the reports name. If the drawer was opened from the posting wizard, it is
 * the wizard's step.
 */
function placeOf(origin: ProcessOrigin, child?: string): string {
  const { wizard } = origin;
  if (wizard) return postingDimensionsOf(wizard.isEdit).at.workflow + (child ? ': Add Action' : '');
  return `${pageNames.preferences}: Hiring Pipeline Templates: ${verb(origin)} Template${child ? `: ${child}` : ''}`;
}

const step = (origin: ProcessOrigin, [adding, editing]: Counters, label: string) => ({
  action: `${verb(origin)} Hiring Pipeline Template: Selections`,
  label,
  '05': definitionId(origin.isEdit ? editing : adding, '20220408', 'HRC'),
  where: placeOf(origin),
  inside: `${verb(origin)} Hiring Pipeline Template Drawer`,
  workflow: `${verb(origin)} Hiring Pipeline Template`,
});
/** What all records from the drawer of actions have in common. `count` is the number of actions. */
const inDrawer = (origin: ProcessOrigin, counters: Counters, label: string, count: number) => ({
  ...step(origin, counters, `Add Actions: ${label}`),
  where: placeOf(origin, 'Add Action'),
  shown: actions(count),
  inside: drawer,
});

/** Actions in the drawer. The text of a message and the names of colleagues are never reported. */
export const stageActionAnalytics = hiringAnalytics({
  explain: (origin: ProcessOrigin, trigger: string, said: string) => ({
    ...step(origin, ['2101', '2090'], 'Open Tooltip'),
    control: 'Tooltip',
    detail: said,
    controlText: trigger,
  }),
  open: (origin: ProcessOrigin, stages: number) => ({
    ...step(origin, ['2102', '2091'], 'Add Actions: Initiate'),
    control: 'Link',
    leadsTo: placeOf(origin, 'Add Action'),
    shown: countText(stages, 'Stages'),
    controlText: 'Pick Action',
  }),
  chooseStage: (origin: ProcessOrigin, count: number, { trigger }: StageAction) => ({
    ...inDrawer(origin, ['2103', '2092'], 'Trigger', count),
    control: 'Dropdown',
    controlText: codeInWords(trigger),
  }),
  openKinds: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, ['2104', '2093'], 'Select Action', count),
    control: 'Dropdown',
    controlText: 'Add Action',
  }),
  fold: (origin: ProcessOrigin, count: number, { type }: StageAction) => ({
    ...inDrawer(origin, ['2105', '2094'], 'Close Action', count),
    control: 'Button',
    controlText: codeInWords(type),
  }),
  chooseKind: (origin: ProcessOrigin, count: number, type: string) => ({
    ...inDrawer(origin, ['2106', '2095'], 'Save Select', count),
    control: 'List Item',
    controlText: codeInWords(type),
  }),
  choosePeople: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, ['2107', '2096'], 'Select Individual', count),
    control: 'Dropdown',
    controlText: 'Select Individuals',
  }),
  add: (origin: ProcessOrigin, count: number, type: string) => ({
    ...inDrawer(origin, ['2108', '2097'], 'Add', count),
    control: 'Button',
    controlText: codeInWords(type),
  }),
  remove: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, ['2108.5', '2097.5'], 'Remove', count),
    control: 'Button',
    controlText: 'Delete',
  }),
  apply: (origin: ProcessOrigin, count: number, added: readonly StageAction[]) => ({
    ...inDrawer(origin, ['2110', '2099'], 'Apply', count),
    control: 'Button',
    leadsTo: placeOf(origin),
    controlText: 'Update',
    option: added.map(({ type }) => codeInWords(type)).join(', '),
  }),
  cancel: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, ['2109', '2098'], 'Cancel', count),
    where: placeOf(origin, origin.isEdit ? 'Edit Action' : 'Add Action'),
    control: 'Button',
    leadsTo: placeOf(origin),
    controlText: 'Cancel',
  }),
});
