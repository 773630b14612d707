import { asSearchText } from '@vandrel/core/search-text';
import { partition } from 'es-toolkit';
import type { PipelineStage, PipelineTemplate } from '../../records';
import type { TemplateDraft } from '../records';

/** How the drawers of a process were opened. Analytics needs this. */
export interface ProcessOrigin {
  /** True if the process already exists. */
  isEdit: boolean;
  /**
   * Set if the posting wizard has opened the drawer. `isEdit` tells whether the wizard changes a
   * job or adds one.
   */
  wizard?: { isEdit: boolean };
}

/** The job to which the process belongs. */
export interface JobOfProcess {
  id: string;
  title: string;
  status: string;
  /**
   * The number of candidates next to the menu that opened the drawer. Missing if the menu isn't
   * next to a list of candidates.
   */
  candidateCount?: number;
  /** Called after the stages were saved. */
  onSaved?(stages: readonly PipelineStage[]): void;
}

export interface ProcessDrawerContext extends Pick<ProcessOrigin, 'wizard'> {
  caid: string;
  job?: JobOfProcess;
  /** Missing for a new template, and for the process of a job. */
  template?: PipelineTemplate;
  /** Called after a new template was saved. */
  onAdded?(template: PipelineTemplate): void;
}

export interface ProcessForm {
  name: string;
  /** The final stages come last. */
  stages: readonly PipelineStage[];
}

/**
 * Adds default values, because some services leave out fields. A stage without an ID gets its
 * position, so that it is the same after a reload.
 */
const stageOf = (
  { id, name = '', isFinal = false, actions = [], ...stage }: Partial<PipelineStage>,
  index: number,
): PipelineStage => ({
  ...stage,
  id: id ?? `${index}`,
  name,
  isFinal,
  actions: actions.map((action) => ({ ...action, recipients: action.recipients ?? [] })),
});

export function formOf({ name = '', stages = [] }: Partial<PipelineTemplate>): ProcessForm {
  const [finalStages, steps] = partition(stages.map(stageOf), ({ isFinal }) => isFinal);
  return { name, stages: [...steps, ...finalStages] };
}
export const draftOf = ({ name, stages }: ProcessForm): TemplateDraft => ({
  name: name.trim(),
  stages: stages.map((stage) => ({ ...stage, name: stage.name.trim() })),
});

/** The page generates the ID, so that a retry doesn't add the stage twice. */
export const newStage = (name = '', fields: Partial<PipelineStage> = {}): PipelineStage => ({
  id: crypto.randomUUID(),
  name,
  isFinal: false,
  actions: [],
  ...fields,
});

/**
 * Returns the stages whose name another one already has. Names must be unique, because a
 * candidate's status is only the name of the stage.
 */
export function repeatedStageIds(stages: readonly PipelineStage[]): ReadonlySet<string> {
  const namesAbove = new Set<string>();
  const repeatedIds = new Set<string>();
  for (const { id, name } of stages) {
    const comparableName = asSearchText(name.trim());
    if (comparableName && namesAbove.has(comparableName)) repeatedIds.add(id);
    namesAbove.add(comparableName);
  }
  return repeatedIds;
}

export const actionCountOf = (stages: readonly PipelineStage[]): number =>
  stages.reduce((count, { actions }) => count + actions.length, 0);
