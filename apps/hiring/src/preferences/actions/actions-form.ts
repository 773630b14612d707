import { actionTypes } from '../../codes';
import type { PipelineStage, StageAction } from '../../records';
import type { ProcessOrigin } from '../templates/process-form';

export interface ActionsDrawerContext {
  caid: string;
  origin: ProcessOrigin;
  /** As they stand in the drawer below, which gets them back. */
  stages: readonly PipelineStage[];
}

/** One action while it is edited: it can change over to another stage. */
export interface ActionEntry extends StageAction {
  /** Of this page alone. */
  key: string;
  stageId: string;
  isNew?: boolean;
}
export interface ActionsForm {
  actions: readonly ActionEntry[];
}

export const formOf = (stages: readonly PipelineStage[]): ActionsForm => ({
  actions: stages.flatMap(({ id, actions }) => actions.map((action, at) => ({ ...action, key: `${id}-${at}`, stageId: id }))),
});

export const stagesWith = (stages: readonly PipelineStage[], { actions }: ActionsForm): PipelineStage[] =>
  stages.map((stage) => ({
    ...stage,
    actions: actions
      .filter(({ stageId }) => stageId === stage.id)
      .map(({ key: _key, stageId: _stageId, isNew: _isNew, text, ...action }) => ({
        ...action,
        ...(text?.trim() && { text: text.trim() }),
      })),
  }));

/** Whatever has to be entered is there. */
export const isComplete = ({ stageId, type, text = '' }: ActionEntry): boolean =>
  stageId !== '' && (type !== actionTypes.thank || text.trim() !== '');
