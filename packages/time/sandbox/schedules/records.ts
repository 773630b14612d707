import type { Person } from '@vandrel/sandbox/world';
import { payTypes } from '../../src/codes/codes';
import type { WorkDetails } from '../../src/records/records';
import type { ScheduleShift, ShiftSegment } from '../../src/schedule/schedule';
import type { TimeBook } from '../book';
import { colorOf } from '../people/labor-levels';
import type { PlannedSegment, PlannedShift } from './planned-shift';
import type { Roster } from './roster';

const bookedOn = ({
  LaborLevelDetailID,
  JobCostingDetailID,
  LaborDistributionDetailID,
}: WorkDetails) => ({
  LLDetailID: LaborLevelDetailID,
  JCDetailID: JobCostingDetailID,
  LDDetailID: LaborDistributionDetailID,
});

/**
 * Returns a segment in the format of the service. In a draft, it has a draft id. If the published
 * shift also has this segment, it keeps its normal id as well.
 */
export function segmentRecord(
  segment: PlannedSegment,
  shift: PlannedShift,
  roster: Roster,
): ShiftSegment {
  const isPublished =
    !shift.draftId || roster.find(shift.id)?.segments.some(({ id }) => id === segment.id);
  return {
    ScheduleDetailID: isPublished ? segment.id : 0,
    ScheduleDetailDraftID: shift.draftId ? segment.id : 0,
    PayTypeID: segment.type,
    StartDateTime: segment.start,
    EndDateTime: segment.end || segment.start,
    ...bookedOn(segment.workDetails),
  };
}

export function shiftRecord(
  shift: PlannedShift,
  person: Person,
  { roster, laborLevels, nameOf }: TimeBook,
): ScheduleShift {
  const unit = laborLevels.unitFor(person, shift.workDetails);
  return {
    ScheduleID: shift.id,
    ScheduleDraftID: shift.draftId ?? 0,
    UserID: nameOf(person).UserID,
    StartDateTime: shift.start,
    EndDateTime: shift.end,
    ShiftSeconds: roster.secondsOf(shift),
    UnpaidSeconds: roster.unpaidSecondsOf(shift),
    PayTypeID: payTypes.WORK,
    ColorCode: `_${colorOf(unit.LLDetailID)}`,
    Note: shift.note,
    UserHasBeenNotified: shift.isNotified,
    ...bookedOn(shift.workDetails),
    DeepestAssignedLLDetailID: shift.workDetails.LaborLevelDetailID,
    LLDetailDisplayName: unit.DetailName,
    WorkerScheduleDetailList: shift.segments.map((one) => segmentRecord(one, shift, roster)),
  };
}
