import { leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  countText,
  definitionId,
  type EditingCounters,
  hiringAnalytics,
  leaveCauseText,
  leaveControlText,
  pageNames,
} from '../../analytics/hiring-analytics';
import type { PipelineStage } from '../../records';
import type { JobOfProcess } from './process-form';

const since = '20211227';
const list = `${pageNames.fromHrPreferences}: Hiring Pipeline Templates`;
const templatesText = (count: number) => countText(count, 'Templates');
const stagesText = (count: number) => countText(count, 'Stages');

/** What adding and editing a template have in common. */
function step(isEdit: boolean, name: string, counters: EditingCounters) {
  const verb = isEdit ? 'Edit' : 'Add';
  return {
    action: `${verb} Hiring Pipeline Template: ${name}`,
    '05': definitionId(isEdit ? counters.editing : counters.adding, since),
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
const closedBy = (isByButton: boolean) =>
  isByButton ? { control: 'Button', controlText: 'Cancel' } : { control: 'X', controlText: 'X' };

export const templateAnalytics = hiringAnalytics({
  add: (count: number) => ({
    action: 'Add Hiring Pipeline Template: Initiate',
    label: 'From Hiring Pipeline Template Drawer',
    '05': definitionId('2033', since),
    where: `${pageNames.preferences}: Hiring Pipeline Templates`,
    control: 'Button',
    leadsTo: `${pageNames.preferences}: Hiring Pipeline Templates: Add Template`,
    shown: templatesText(count),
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
    shown: templatesText(count),
    inside: 'Hiring Pipeline Templates',
    detail: name,
    workflow: 'Edit Hiring Pipeline Template',
  }),
  askToDelete: (name: string) => ({
    ...deletion('Initiate', '2047', name),
    control: 'Sub Menu Item',
  }),
  cancelDelete: (name: string, isByButton: boolean) => ({
    ...deletion('Cancel', '2048', name),
    ...closedBy(isByButton),
  }),
  remove: (name: string, isDone: boolean) => ({
    ...deletion('Confirm', '2049', name),
    outcome: outcome(isDone),
    controlText: 'Delete',
  }),
});

interface StageMove {
  /** The new position, starting at 1. */
  position: number;
  stageCount: number;
  isUp: boolean;
  isDragged: boolean;
}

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
    ...step(isEdit, 'Selections', { adding: '2035', editing: '2051' }),
    label: 'Add Pipeline Stage',
    control: 'Button',
    controlText: 'Add Stage',
  }),
  moveStage: (
    isEdit: boolean,
    name: string,
    { position, stageCount, isUp, isDragged }: StageMove,
  ) => ({
    ...step(isEdit, 'Selections', { adding: '2041', editing: '2057' }),
    label: 'Edit Stage Order',
    control: isDragged ? 'Drag Control' : 'Button',
    shown: stagesText(stageCount),
    detail: name,
    controlText: isUp ? 'Move Up' : 'Move Down',
    192: `${position} of ${stageCount}`,
  }),
  askToDeleteStage: (isEdit: boolean, name: string) => ({
    ...step(isEdit, 'Selections', { adding: '2037', editing: '2053' }),
    label: 'Delete Pipeline Stage: Initiate',
    control: 'Button',
    detail: name,
  }),
  cancelDeleteStage: (isEdit: boolean, name: string, isByButton: boolean) => ({
    ...step(isEdit, 'Selections', { adding: '2038', editing: '2054' }),
    label: 'Delete Pipeline Stage: Cancel',
    detail: name,
    ...closedBy(isByButton),
  }),
  deleteStage: (isEdit: boolean, name: string) => ({
    ...step(isEdit, 'Selections', { adding: '2039', editing: '2055' }),
    label: 'Delete Pipeline Stage: Confirm',
    outcome: outcome(true),
    control: 'Button',
    detail: name,
  }),

  askToReset: (isEdit: boolean, stages: number) => ({
    ...step(isEdit, 'Selections', { adding: '2040', editing: '2056' }),
    ...inDrawer(isEdit),
    label: 'Reset Pipeline: Initiate',
    control: 'Button',
    shown: stagesText(stages),
  }),
  answerReset: (isEdit: boolean, answer: 'Reset' | 'Cancel' | 'X', question: string) => {
    const part = answer === 'Reset' ? 2 : 1;
    return {
      ...step(isEdit, 'Selections', { adding: `2040.${part}`, editing: `2056.${part}` }),
      ...inDrawer(isEdit),
      label: `Reset Pipeline: ${answer === 'Reset' ? 'Confirm' : 'Cancel'}`,
      message: question,
      controlText: answer,
    };
  },

  save: (isEdit: boolean, isDone: boolean, name: string, stages: readonly PipelineStage[]) => ({
    ...step(isEdit, 'Save', { adding: '2042', editing: '2058' }),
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
    ...step(isEdit, 'Cancel', { adding: '2043', editing: '2059' }),
    control: leaveControlText(cause),
    leadsTo: cause === 'closeButton' || cause === 'overlay' ? pageNames.fromHr : list,
    shown: stagesText(stages.length),
    detail: name,
    controlText: leaveCauseText(cause),
  }),
  ask: (isEdit: boolean, cause: LeaveCause | undefined, question: string) => ({
    ...step(isEdit, 'Dirty Prompt Displayed', { adding: '2044', editing: '2060' }),
    label: 'Dirty Prompt Displayed',
    message: question,
    inside: undefined,
    controlText: leaveCauseText(cause),
  }),
  answer: (isEdit: boolean, stays: boolean, question: string) => ({
    ...step(
      isEdit,
      'Dirty Prompt Selection',
      stays ? { adding: '2046', editing: '2062' } : { adding: '2045', editing: '2061' },
    ),
    ...leaveAnswerDimensions(stays),
    message: question,
  }),
});
