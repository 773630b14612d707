import { actionTriggers, actionTypes } from '../../codes';
import type { Stage, StageAction } from '../../records';

/** What everybody is sent who reaches a stage. */
export const letterOf = ({ actions = [] }: Stage): StageAction | undefined =>
  actions.find(({ trigger, type }) => trigger === actionTriggers.reached && type === actionTypes.thank);
