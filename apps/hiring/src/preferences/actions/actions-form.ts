import { actionTypes } from '../../codes';
import type { PipelineStage, StageAction } from '../../records';
import type { ProcessOrigin } from '../templates/process-form';

export interface ActionsDrawerContext {
  caid: string;
  origin: ProcessOrigin;
  /** The stages from the drawer below. They are returned to it with the changed actions. */
  stages: readonly PipelineStage[];
}

/** An action in the form. It can be moved to another stage. */
export interface ActionEntry extends StageAction {
  /** Identifies the action on this page. It is never sent. */
  key: string;
  stageId: string;
  isNew?: boolean;
}
export interface ActionsForm {
  actions: readonly ActionEntry[];
}

export const formOf = (stages: readonly PipelineStage[]): ActionsForm => ({
  actions: stages.flatMap(({ id, actions }) =>
    actions.map((action, index) => ({ ...action, key: `${id}-${index}`, stageId: id })),
  ),
});

/** Returns the action as it is sent to the service. */
function actionOf({ key: _key, stageId: _stageId, isNew: _isNew, text, ...action }: ActionEntry) {
  const message = text?.trim();
  return { ...action, ...(message && { text: message }) };
}

/** Returns the stages with the actions from the form. */
export const stagesWith = (
  stages: readonly PipelineStage[],
  { actions }: ActionsForm,
): PipelineStage[] =>
  stages.map((stage) => ({
    ...stage,
    actions: actions.filter(({ stageId }) => stageId === stage.id).map(actionOf),
  }));

/** True if all required fields have a value. */
export const isComplete = ({ stageId, type, text = '' }: ActionEntry): boolean =>
  stageId !== '' && (type !== actionTypes.thank || text.trim() !== '');
