import { actionTriggers, actionTypes } from '../../codes';
import type { PipelineStage, StageAction } from '../../records';

/** What everybody is sent who reaches a stage. */
export const messageActionOf = ({ actions = [] }: PipelineStage): StageAction | undefined =>
  actions.find(({ trigger, type }) => trigger === actionTriggers.reached && type === actionTypes.thank);
