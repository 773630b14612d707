import { isAppAvailable } from '@vandrel/framework/global-state';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { TimeOffRights } from '../environment';

/**
 * The changes that a user may make for many employees at once. Other applications pass these names,
 * so they can't be renamed.
 */
export interface BatchFlags {
  ScheduleTimeOff: boolean;
  AdjustBalances: boolean;
  PauseAcrual: boolean;
  RecalculateBalances: boolean;
  /** True if an adjustment may also set a balance, not only change it. */
  AnchorPoint: boolean;
  ImportAccrualData: boolean;
}

export const batchFlags = ({
  canDecide,
  canAdjust,
  canPause,
  canRecalculate,
  canSetAnchorPoint,
}: TimeOffRights): BatchFlags => ({
  ScheduleTimeOff: canDecide,
  AdjustBalances: canAdjust,
  PauseAcrual: canPause,
  RecalculateBalances: canRecalculate,
  AnchorPoint: canSetAnchorPoint,
  ImportAccrualData: canAdjust,
});

const app = 'TAA_ADMIN_BATCHACTION';

export const canChangeManyPeople = (rights: TimeOffRights): boolean => {
  const { AnchorPoint, ...actions } = batchFlags(rights);
  return Object.values(actions).includes(true) && isAppAvailable(app);
};
export const openBatch = (rights: TimeOffRights): void => {
  openAppWithTrail('vandrel.app.time.admin.timeOff.title', { app }, { FAT: batchFlags(rights) });
};
