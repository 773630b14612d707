import {
  codeInWords,
  countText,
  definitionId,
  type EditingCounters,
  hiringAnalytics,
  pageNames,
  postingDimensionsOf,
} from '../../analytics/hiring-analytics';
import type { StageAction } from '../../records';
import type { ProcessOrigin } from '../templates/process-form';

const drawer = 'Add Action Drawer';
const actionsText = (count: number) => countText(count, 'Actions');
const verb = ({ isEdit }: ProcessOrigin) => (isEdit ? 'Edit' : 'Add');

/**
 * Returns the page that the reports name. If the drawer was opened from the posting wizard, it is
 * the wizard's step.
 */
function placeOf(origin: ProcessOrigin, child?: string): string {
  const { wizard } = origin;
  if (wizard) {
    const wizardStep = postingDimensionsOf(wizard.isEdit).pages.workflow;
    return child ? `${wizardStep}: Add Action` : wizardStep;
  }
  const templatePage = `${pageNames.preferences}: Hiring Pipeline Templates: ${verb(origin)} Template`;
  return child ? `${templatePage}: ${child}` : templatePage;
}

const step = (origin: ProcessOrigin, { adding, editing }: EditingCounters, label: string) => ({
  action: `${verb(origin)} Hiring Pipeline Template: Selections`,
  label,
  '05': definitionId(origin.isEdit ? editing : adding, '20220408', 'HRC'),
  where: placeOf(origin),
  inside: `${verb(origin)} Hiring Pipeline Template Drawer`,
  workflow: `${verb(origin)} Hiring Pipeline Template`,
});
/** What all records from the drawer of actions have in common. `count` is the number of actions. */
const inDrawer = (
  origin: ProcessOrigin,
  counters: EditingCounters,
  label: string,
  count: number,
) => ({
  ...step(origin, counters, `Add Actions: ${label}`),
  where: placeOf(origin, 'Add Action'),
  shown: actionsText(count),
  inside: drawer,
});

/** Actions in the drawer. The text of a message and the names of colleagues are never reported. */
export const stageActionAnalytics = hiringAnalytics({
  explain: (origin: ProcessOrigin, trigger: string, tooltipText: string) => ({
    ...step(origin, { adding: '2101', editing: '2090' }, 'Open Tooltip'),
    control: 'Tooltip',
    detail: tooltipText,
    controlText: trigger,
  }),
  open: (origin: ProcessOrigin, stages: number) => ({
    ...step(origin, { adding: '2102', editing: '2091' }, 'Add Actions: Initiate'),
    control: 'Link',
    leadsTo: placeOf(origin, 'Add Action'),
    shown: countText(stages, 'Stages'),
    controlText: 'Pick Action',
  }),
  chooseStage: (origin: ProcessOrigin, count: number, { trigger }: StageAction) => ({
    ...inDrawer(origin, { adding: '2103', editing: '2092' }, 'Trigger', count),
    control: 'Dropdown',
    controlText: codeInWords(trigger),
  }),
  openTypes: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, { adding: '2104', editing: '2093' }, 'Select Action', count),
    control: 'Dropdown',
    controlText: 'Add Action',
  }),
  collapse: (origin: ProcessOrigin, count: number, { type }: StageAction) => ({
    ...inDrawer(origin, { adding: '2105', editing: '2094' }, 'Close Action', count),
    control: 'Button',
    controlText: codeInWords(type),
  }),
  chooseType: (origin: ProcessOrigin, count: number, type: string) => ({
    ...inDrawer(origin, { adding: '2106', editing: '2095' }, 'Save Select', count),
    control: 'List Item',
    controlText: codeInWords(type),
  }),
  choosePeople: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, { adding: '2107', editing: '2096' }, 'Select Individual', count),
    control: 'Dropdown',
    controlText: 'Select Individuals',
  }),
  add: (origin: ProcessOrigin, count: number, type: string) => ({
    ...inDrawer(origin, { adding: '2108', editing: '2097' }, 'Add', count),
    control: 'Button',
    controlText: codeInWords(type),
  }),
  remove: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, { adding: '2108.5', editing: '2097.5' }, 'Remove', count),
    control: 'Button',
    controlText: 'Delete',
  }),
  apply: (origin: ProcessOrigin, count: number, added: readonly StageAction[]) => ({
    ...inDrawer(origin, { adding: '2110', editing: '2099' }, 'Apply', count),
    control: 'Button',
    leadsTo: placeOf(origin),
    controlText: 'Update',
    option: added.map(({ type }) => codeInWords(type)).join(', '),
  }),
  cancel: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, { adding: '2109', editing: '2098' }, 'Cancel', count),
    where: placeOf(origin, origin.isEdit ? 'Edit Action' : 'Add Action'),
    control: 'Button',
    leadsTo: placeOf(origin),
    controlText: 'Cancel',
  }),
});
