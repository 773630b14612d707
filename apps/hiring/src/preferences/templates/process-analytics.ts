import { leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  countText,
  definitionId,
  hiringAnalytics,
  leaveCauseText,
  leaveControlText,
  pageNames,
} from '../../analytics/hiring-analytics';
import type { PipelineStage } from '../../records';
import type { JobOfProcess } from './process-form';

const since = '20211227';
const list = `${pageNames.fromHrPreferences}: Hiring Pipeline Templates`;
const templates = (count: number) => countText(count, 'Templates');
const stagesText = (count: number) => countText(count, 'Stages');

/**
 * What adding and editing a template have in common. `added` and `changed` are the counters of
 * their definitions.
 */
function step(isEdit: boolean, name: string, added: string, changed: string) {
  const verb = isEdit ? 'Edit' : 'Add';
  return {
    action: `${verb} Hiring Pipeline Template: ${name}`,
    '05': definitionId(isEdit ? changed : added, since),
    where: `${list}: ${verb} Template`,
    inside: `${verb} Hiring Pipeline Template`,
    workflow: `${verb} Hiring Pipeline Template`,
  };
}
const inDrawer = (isEdit: boolean) => ({
  inside: `${isEdit ? 'Edit' : 'Add'} Hiring Pipeline Template Drawer`,
});

const deletion = (name: string, counter: string, template: string) => ({
  action: `Delete Hiring Pipeline Template: ${name}`,
  '05': definitionId(counter, since),
  where: list,
  control: 'Button',
  inside: 'Hiring Pipeline Templates',
  detail: template,
  workflow: 'Delete Hiring Pipeline Template',
});
/** Tells whether a question was closed by its button or by its "X". */
const closed = (isByButton: boolean) =>
  isByButton ? { control: 'Button', controlText: 'Cancel' } : { control: 'X', controlText: 'X' };

export const templateAnalytics = hiringAnalytics({
  add: (count: number) => ({
    action: 'Add Hiring Pipeline Template: Initiate',
    label: 'From Hiring Pipeline Template Drawer',
    '05': definitionId('2033', since),
    where: `${pageNames.preferences}: Hiring Pipeline Templates`,
    control: 'Button',
    leadsTo: `${pageNames.preferences}: Hiring Pipeline Templates: Add Template`,
    shown: templates(count),
    inside: 'Hiring Pipeline Templates',
    controlText: 'Add Template',
    source: 'Hiring Pipeline Template Drawer',
    workflow: 'Add Hiring Pipeline Template',
  }),
  edit: (count: number, name: string) => ({
    action: 'Edit Hiring Pipeline Template: Initiate',
    label: 'Edit Template',
    '05': definitionId('2050', since),
    where: list,
    control: 'Link',
    leadsTo: `${list}: Edit Template`,
    shown: templates(count),
    inside: 'Hiring Pipeline Templates',
    detail: name,
    workflow: 'Edit Hiring Pipeline Template',
  }),
  askToDelete: (name: string) => ({
    ...deletion('Initiate', '2047', name),
    control: 'Sub Menu Item',
  }),
  keep: (name: string, isByButton: boolean) => ({
    ...deletion('Cancel', '2048', name),
    ...closed(isByButton),
  }),
  remove: (name: string, isDone: boolean) => ({
    ...deletion('Confirm', '2049', name),
    outcome: outcome(isDone),
    controlText: 'Delete',
  }),
});

/** Actions in the drawer with a process, which belongs to a template or to a single job. */
export const processAnalytics = hiringAnalytics({
  openOfJob: ({ id, status, candidateCount }: JobOfProcess, template: string | undefined) => ({
    action: 'Edit Hiring Process Template: Initiate',
    label: 'Edit Hiring Process',
    '05': definitionId('1940.3', '20220328', 'HRC'),
    area: 'Hiring, Human Resources',
    where: pageNames.job,
    control: 'Sub Menu Item',
    leadsTo: `${pageNames.preferences}: Hiring Pipeline Templates: Edit Template`,
    shown:
      candidateCount === undefined ? 'Not Applicable' : countText(candidateCount, 'Candidates'),
    inside: candidateCount === undefined ? 'Job Details' : 'Candidates',
    detail: template,
    status,
    recordId: id,
    controlText: 'Edit Hiring Process',
    workflow: 'Edit Hiring Process Template',
  }),

  addStage: (isEdit: boolean) => ({
    ...step(isEdit, 'Selections', '2035', '2051'),
    label: 'Add Pipeline Stage',
    control: 'Button',
    controlText: 'Add Stage',
  }),
  /** `place` is the new position, starting at 1. */
  moveStage: (
    isEdit: boolean,
    name: string,
    {
      place,
      of,
      isUp,
      isDragged,
    }: { place: number; of: number; isUp: boolean; isDragged: boolean },
  ) => ({
    ...step(isEdit, 'Selections', '2041', '2057'),
    label: 'Edit Stage Order',
    control: isDragged ? 'Drag Control' : 'Button',
    shown: stagesText(of),
    detail: name,
    controlText: isUp ? 'Move Up' : 'Move Down',
    192: `${place} of ${of}`,
  }),
  askToDeleteStage: (isEdit: boolean, name: string) => ({
    ...step(isEdit, 'Selections', '2037', '2053'),
    label: 'Delete Pipeline Stage: Initiate',
    control: 'Button',
    detail: name,
  }),
  keepStage: (isEdit: boolean, name: string, isByButton: boolean) => ({
    ...step(isEdit, 'Selections', '2038', '2054'),
    label: 'Delete Pipeline Stage: Cancel',
    detail: name,
    ...closed(isByButton),
  }),
  deleteStage: (isEdit: boolean, name: string) => ({
    ...step(isEdit, 'Selections', '2039', '2055'),
    label: 'Delete Pipeline Stage: Confirm',
    outcome: outcome(true),
    control: 'Button',
    detail: name,
  }),

  askToReset: (isEdit: boolean, stages: number) => ({
    ...step(isEdit, 'Selections', '2040', '2056'),
    ...inDrawer(isEdit),
    label: 'Reset Pipeline: Initiate',
    control: 'Button',
    shown: stagesText(stages),
  }),
  answerReset: (isEdit: boolean, answer: 'Reset' | 'Cancel' | 'X', said: string) => {
    const part = answer === 'Reset' ? 2 : 1;
    return {
      ...step(isEdit, 'Selections', `2040.${part}`, `2056.${part}`),
      ...inDrawer(isEdit),
      label: `Reset Pipeline: ${answer === 'Reset' ? 'Confirm' : 'Cancel'}`,
      message: said,
      controlText: answer,
    };
  },

  save: (isEdit: boolean, isDone: boolean, name: string, stages: readonly PipelineStage[]) => ({
    ...step(isEdit, 'Save', '2042', '2058'),
    outcome: outcome(isDone),
    control: 'Button',
    leadsTo: list,
    shown: stagesText(stages.length),
    detail: name,
    controlText: 'Save',
    selection: stages.map((stage) => stage.name).join(','),
  }),
  cancel: (
    isEdit: boolean,
    cause: LeaveCause | undefined,
    name: string,
    stages: readonly PipelineStage[],
  ) => ({
    ...step(isEdit, 'Cancel', '2043', '2059'),
    control: leaveControlText(cause),
    leadsTo: cause === 'closeButton' || cause === 'overlay' ? pageNames.fromHr : list,
    shown: stagesText(stages.length),
    detail: name,
    controlText: leaveCauseText(cause),
  }),
  ask: (isEdit: boolean, cause: LeaveCause | undefined, said: string) => ({
    ...step(isEdit, 'Dirty Prompt Displayed', '2044', '2060'),
    label: 'Dirty Prompt Displayed',
    message: said,
    inside: undefined,
    controlText: leaveCauseText(cause),
  }),
  answer: (isEdit: boolean, stays: boolean, said: string) => ({
    ...step(isEdit, 'Dirty Prompt Selection', stays ? '2046' : '2045', stays ? '2062' : '2061'),
    ...leaveAnswerDimensions(stays),
    message: said,
  }),
});
