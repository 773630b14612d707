import { actionTriggers, actionTypes } from '../../codes';
import type { PipelineStage, StageAction } from '../../records';

/** Returns the action that sends a message to each candidate who reaches the stage. */
export const messageActionOf = ({ actions = [] }: PipelineStage): StageAction | undefined =>
  actions.find(
    ({ trigger, type }) => trigger === actionTriggers.reached && type === actionTypes.thank,
  );
