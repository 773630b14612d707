import { unassigned } from '../../src/codes/codes';
import type { Seconds, WallClock, WorkDetails } from '../../src/records/records';
import type { SelectedLevels } from '../../src/schedule/schedule';
import { addMinutes, minutesBetween } from '../wall-clock';

/** A meal, a break, or a transfer to another unit. */
export interface PlannedSegment {
  id: number;
  type: number;
  start: WallClock;
  /** Empty for a transfer, which lasts until the next one. */
  end: WallClock;
  workDetails: WorkDetails;
}
/**
 * A planned shift, with times on the company's clock. A day may have several shifts, and a shift
 * may end on the next day.
 */
export interface PlannedShift {
  /** 0 if the shift was never published. */
  id: number;
  draftId?: number;
  weid: string;
  start: WallClock;
  end: WallClock;
  /** 0 means the employee's usual unit. */
  workDetails: WorkDetails;
  segments: readonly PlannedSegment[];
  note: string;
  /**
   * True if the employee has been notified of the current version. `wasEverNotified`: they have been
   * notified of some version.
   */
  isNotified: boolean;
  wasEverNotified: boolean;
  /** The template that the shift was made from. Removed when the shift is changed by hand. */
  templateId?: number;
  /** The id of the open shift that an employee has taken. */
  openId?: number;
  /** When the shift was last planned or changed, in milliseconds since 1970. */
  plannedAt: number;
}
export type NewShift = Omit<
  PlannedShift,
  'id' | 'draftId' | 'isNotified' | 'wasEverNotified' | 'plannedAt'
>;

/** The unit in which vans are loaded in the morning. */
export const deliveriesUnitId = 112;
export const usualWorkDetails: WorkDetails = {
  LaborLevelDetailID: 0,
  JobCostingDetailID: 0,
  LaborDistributionDetailID: 0,
};
/** The longest paid break. The rest of a break is unpaid, and so is every meal. */
export const longestPaidBreak: Seconds = 15 * 60;

/** Moves the meals and breaks together with the start of their shift. */
export const movedSegments = (
  segments: readonly PlannedSegment[],
  from: WallClock,
  to: WallClock,
): PlannedSegment[] => {
  const minutes = minutesBetween(from, to);
  return segments.map((one) => ({
    ...one,
    start: addMinutes(one.start, minutes),
    end: one.end && addMinutes(one.end, minutes),
  }));
};
/** Negative ids mean that the company has no such units, or that the work is unassigned. */
export const placeIn = ({
  SelectedLLDetailID,
  SelectedJCDetailID,
  SelectedLDDetailID,
}: SelectedLevels): WorkDetails => ({
  LaborLevelDetailID: Math.max(0, SelectedLLDetailID),
  JobCostingDetailID: Math.max(unassigned, SelectedJCDetailID),
  LaborDistributionDetailID: Math.max(unassigned, SelectedLDDetailID),
});
