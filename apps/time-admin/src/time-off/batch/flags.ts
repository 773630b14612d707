import { isOffered } from '@vandrel/framework/global-state';
import { openFrom } from '@vandrel/framework/way-back';
import type { TimeOffRights } from '../host';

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

export const batchFlags = ({ decide, adjust, pause, recalculate, anchor }: TimeOffRights): BatchFlags => ({
  ScheduleTimeOff: decide,
  AdjustBalances: adjust,
  PauseAcrual: pause,
  RecalculateBalances: recalculate,
  AnchorPoint: anchor,
  ImportAccrualData: adjust,
});

const app = 'TAA_ADMIN_BATCHACTION';

export const mayChangeMany = (rights: TimeOffRights): boolean => {
  const { AnchorPoint, ...actions } = batchFlags(rights);
  return Object.values(actions).includes(true) && isOffered(app);
};
export const openBatch = (rights: TimeOffRights): void => {
  openFrom('vandrel.app.time.admin.timeOff.title', { app }, { FAT: batchFlags(rights) });
};
