import { at, counted, hiringEvents, modeOf, tag, words } from '../../analytics/rule';
import type { StageAction } from '../../records';
import type { ProcessOrigin } from '../templates/process-form';

/** Under which definitions adding and editing a template are reported. */
type Counters = readonly [adding: string, editing: string];

const drawer = 'Add Action Drawer';
const actions = (count: number) => counted(count, 'Actions');
const verb = ({ isEdit }: ProcessOrigin) => (isEdit ? 'Edit' : 'Add');

/** Whoever has come from the posting wizard is still in its step. */
function placeOf(origin: ProcessOrigin, child?: string): string {
  const { wizard } = origin;
  if (wizard) return modeOf(wizard.isEdit).at.workflow + (child ? ': Add Action' : '');
  return `${at.preferences}: Hiring Pipeline Templates: ${verb(origin)} Template${child ? `: ${child}` : ''}`;
}

const step = (origin: ProcessOrigin, [adding, editing]: Counters, label: string) => ({
  action: `${verb(origin)} Hiring Pipeline Template: Selections`,
  label,
  '05': tag(origin.isEdit ? editing : adding, '20220408', 'HRC'),
  32: placeOf(origin),
  107: `${verb(origin)} Hiring Pipeline Template Drawer`,
  200: `${verb(origin)} Hiring Pipeline Template`,
});
/** In the drawer of actions, with so many in it. */
const inDrawer = (origin: ProcessOrigin, counters: Counters, label: string, count: number) => ({
  ...step(origin, counters, `Add Actions: ${label}`),
  32: placeOf(origin, 'Add Action'),
  93: actions(count),
  107: drawer,
});

/** What happens by itself, as somebody sets it up. Of a message nothing is told, nor who is asked. */
export const actionEvents = hiringEvents({
  explain: (origin: ProcessOrigin, trigger: string, said: string) => ({
    ...step(origin, ['2101', '2090'], 'Open Tooltip'),
    34: 'Tooltip',
    127: said,
    170: trigger,
  }),
  open: (origin: ProcessOrigin, stages: number) => ({
    ...step(origin, ['2102', '2091'], 'Add Actions: Initiate'),
    34: 'Link',
    92: placeOf(origin, 'Add Action'),
    93: counted(stages, 'Stages'),
    170: 'Pick Action',
  }),
  chooseStage: (origin: ProcessOrigin, count: number, { trigger }: StageAction) => ({
    ...inDrawer(origin, ['2103', '2092'], 'Trigger', count),
    34: 'Dropdown',
    170: words(trigger),
  }),
  openKinds: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, ['2104', '2093'], 'Select Action', count),
    34: 'Dropdown',
    170: 'Add Action',
  }),
  fold: (origin: ProcessOrigin, count: number, { type }: StageAction) => ({
    ...inDrawer(origin, ['2105', '2094'], 'Close Action', count),
    34: 'Button',
    170: words(type),
  }),
  chooseKind: (origin: ProcessOrigin, count: number, type: string) => ({
    ...inDrawer(origin, ['2106', '2095'], 'Save Select', count),
    34: 'List Item',
    170: words(type),
  }),
  choosePeople: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, ['2107', '2096'], 'Select Individual', count),
    34: 'Dropdown',
    170: 'Select Individuals',
  }),
  add: (origin: ProcessOrigin, count: number, type: string) => ({
    ...inDrawer(origin, ['2108', '2097'], 'Add', count),
    34: 'Button',
    170: words(type),
  }),
  remove: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, ['2108.5', '2097.5'], 'Remove', count),
    34: 'Button',
    170: 'Delete',
  }),
  apply: (origin: ProcessOrigin, count: number, added: readonly StageAction[]) => ({
    ...inDrawer(origin, ['2110', '2099'], 'Apply', count),
    34: 'Button',
    92: placeOf(origin),
    170: 'Update',
    172: added.map(({ type }) => words(type)).join(', '),
  }),
  cancel: (origin: ProcessOrigin, count: number) => ({
    ...inDrawer(origin, ['2109', '2098'], 'Cancel', count),
    32: placeOf(origin, origin.isEdit ? 'Edit Action' : 'Add Action'),
    34: 'Button',
    92: placeOf(origin),
    170: 'Cancel',
  }),
});
