import { manageAdjustments } from './adjustments';
import {
  closeOrLock,
  deleteTimeCards,
  forecastTimeCards,
  openTimeCards,
  reassignLaborLevels,
  reprocessTimeCards,
} from './cards';
import { addNonWorkShift, addPunch, addWorkShift } from './entries';
import { manageModifiers } from './modifiers';

/** The batch actions, by the names that the time service has for them. */
export const actions = {
  ADD_PUNCH: addPunch,
  ADD_WORK_SHIFT: addWorkShift,
  ADD_NON_WORK_SHIFT: addNonWorkShift,
  MANAGE_MODIFIERS: manageModifiers,
  MANAGE_PAY_ADJUSTMENTS: manageAdjustments,
  REASSIGN_LABOR_LEVELS: reassignLaborLevels,
  DELETE_TIME_CARDS: deleteTimeCards,
  CLOSE_OR_LOCK_TIMECARDS: closeOrLock,
  OPEN_TIMECARDS: openTimeCards,
  FORECAST_TIMECARDS: forecastTimeCards,
  REPROCESS_TIMECARDS: reprocessTimeCards,
} as const;
