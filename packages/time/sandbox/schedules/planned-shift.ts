import { unassigned } from '../../src/codes/codes';
import type { Seconds, WallClock, WorkDetails } from '../../src/records/records';
import type { SelectedLevels } from '../../src/schedule/schedule';
import { after, minutesBetween } from '../wall-clock';

/** A meal, a break, or work elsewhere from then on. */
export interface PlannedSegment {
  id: number;
  type: number;
  start: WallClock;
  /** A transfer has none: it lasts until the next one. */
  end: WallClock;
  where: WorkDetails;
}
/** A shift as it is planned, by the clock on the wall. Several may begin on a day, and one may end on the next. */
export interface PlannedShift {
  /** 0 as long as nobody but those who plan has heard of it. */
  id: number;
  /** Of a draft. */
  draftId?: number;
  weid: string;
  start: WallClock;
  end: WallClock;
  /** 0 is where its person usually works. */
  where: WorkDetails;
  segments: readonly PlannedSegment[];
  note: string;
  /** Its person knows it as it is; or knows of it, but not of the last change. */
  isTold: boolean;
  isKnown: boolean;
  /** The template that it comes from, as long as nobody has changed it. */
  templateId?: number;
  /** The open shift that it was before somebody got it. */
  openId?: number;
  /** Since when it is planned so, in milliseconds since the epoch. */
  since: number;
}
export type NewShift = Omit<PlannedShift, 'id' | 'draftId' | 'isTold' | 'isKnown' | 'since'>;

/** Where vans are loaded in the morning. */
export const deliveriesUnitId = 112;
export const usualPlace: WorkDetails = { LaborLevelDetailID: 0, JobCostingDetailID: 0, LaborDistributionDetailID: 0 };
/** More of a break is not paid, and nothing of a meal. */
export const longestPaidBreak: Seconds = 15 * 60;

/** They keep their places in a shift that begins at another time. */
export const withTimesMoved = (segments: readonly PlannedSegment[], from: WallClock, to: WallClock): PlannedSegment[] => {
  const minutes = minutesBetween(from, to);
  return segments.map((one) => ({ ...one, start: after(one.start, minutes), end: one.end && after(one.end, minutes) }));
};
/** What is below 0 says that there is nothing to choose from, or that nothing was assigned. */
export const placeIn = ({ SelectedLLDetailID, SelectedJCDetailID, SelectedLDDetailID }: SelectedLevels): WorkDetails => ({
  LaborLevelDetailID: Math.max(0, SelectedLLDetailID),
  JobCostingDetailID: Math.max(unassigned, SelectedJCDetailID),
  LaborDistributionDetailID: Math.max(unassigned, SelectedLDDetailID),
});
