import { asSearchText } from '@vandrel/core/search-text';
import type { PipelineStage, PipelineTemplate } from '../../records';
import type { TemplateDraft } from '../records';

/** Who opens the drawers of a process, as it is reported. */
export interface ProcessOrigin {
  /** It was there before. */
  isEdit: boolean;
  /** The posting wizard has opened it: whether that changes a job, or adds one. */
  wizard?: { isEdit: boolean };
}

/** The job whose own process it is. */
export interface JobOfProcess {
  id: string;
  title: string;
  status: string;
  /** How many candidates stand beside the menu that opens it; none where it shows the job’s details. */
  candidateCount?: number;
  /** Hears of its stages once they are saved. */
  onSaved?(stages: readonly PipelineStage[]): void;
}

export interface ProcessDrawerContext extends Pick<ProcessOrigin, 'wizard'> {
  caid: string;
  job?: JobOfProcess;
  /** Without one, and without a job, a new one is written. */
  template?: PipelineTemplate;
  /** Hears of a new one. */
  onAdded?(template: PipelineTemplate): void;
}

export interface ProcessForm {
  name: string;
  /** Those that end the process stand last. */
  stages: readonly PipelineStage[];
}

/** Not every service sends all of it. Without an id, a stage is known by its place: read again, it is the same one. */
const stageOf = ({ id, name = '', isFinal = false, actions = [], ...stage }: Partial<PipelineStage>, at: number): PipelineStage => ({
  ...stage,
  id: id ?? `${at}`,
  name,
  isFinal,
  actions: actions.map((action) => ({ ...action, recipients: action.recipients ?? [] })),
});

export function formOf({ name = '', stages = [] }: Partial<PipelineTemplate>): ProcessForm {
  const all = stages.map(stageOf);
  return { name, stages: [...all.filter(({ isFinal }) => !isFinal), ...all.filter(({ isFinal }) => isFinal)] };
}
export const draftOf = ({ name, stages }: ProcessForm): TemplateDraft => ({
  name: name.trim(),
  stages: stages.map((stage) => ({ ...stage, name: stage.name.trim() })),
});

/** The page names stages itself: sent twice, they are there once. */
export const newStage = (name = '', more: Partial<PipelineStage> = {}): PipelineStage => ({
  id: crypto.randomUUID(),
  name,
  isFinal: false,
  actions: [],
  ...more,
});

/** Candidates are told apart by the name of their stage. */
export function repeatedStageIds(stages: readonly PipelineStage[]): ReadonlySet<string> {
  const seen = new Set<string>();
  return new Set(
    stages.flatMap(({ id, name }) => {
      const word = asSearchText(name.trim());
      if (!word || !seen.has(word)) {
        seen.add(word);
        return [];
      }
      return [id];
    }),
  );
}

export const actionCountOf = (stages: readonly PipelineStage[]): number => stages.reduce((count, { actions }) => count + actions.length, 0);
