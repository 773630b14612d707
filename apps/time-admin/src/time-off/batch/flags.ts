import { isAppAvailable } from '@vandrel/framework/global-state';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { TimeOffRights } from '../environment';

/** What somebody may do for many people at once. The hosts of the application know it by these names. */
export interface BatchFlags {
  ScheduleTimeOff: boolean;
  AdjustBalances: boolean;
  PauseAcrual: boolean;
  RecalculateBalances: boolean;
  /** An adjustment may also say what the balance is. */
  AnchorPoint: boolean;
  ImportAccrualData: boolean;
}

export const batchFlags = ({ canDecide, canAdjust, canPause, canRecalculate, canSetAnchorPoint }: TimeOffRights): BatchFlags => ({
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
