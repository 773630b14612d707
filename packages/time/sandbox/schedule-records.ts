import type { Person } from '@vandrel/sandbox/world';
import { payTypes } from '../src/codes/codes';
import type { WorkDetails } from '../src/records/records';
import type { ScheduleShift, ShiftSegment } from '../src/schedule/schedule';
import type { TimeBook } from './book';
import { colorOf } from './labor-levels';
import type { PlannedSegment, PlannedShift } from './roster';

const bookedOn = ({ LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID }: WorkDetails) => ({
  LLDetailID: LaborLevelDetailID,
  JCDetailID: JobCostingDetailID,
  LDDetailID: LaborDistributionDetailID,
});

/** A transfer lasts until the next one. */
function endOf(segment: PlannedSegment, { end, segments }: PlannedShift): string {
  if (segment.type !== payTypes.TRANSFER) return segment.end;
  const later = segments.filter(({ type, start }) => type === payTypes.TRANSFER && start > segment.start).map(({ start }) => start);
  return later.sort()[0] ?? end;
}

export const segmentRecord = (segment: PlannedSegment, shift: PlannedShift): ShiftSegment => ({
  ScheduleDetailID: segment.id,
  ScheduleDetailDraftID: 0,
  PayTypeID: segment.type,
  StartDateTime: segment.start,
  EndDateTime: endOf(segment, shift),
  ...bookedOn(segment.where),
});

/** As it travels. */
export function shiftRecord(shift: PlannedShift, person: Person, { roster, laborLevels, nameOf }: TimeBook): ScheduleShift {
  const unit = laborLevels.unitFor(person, shift.where);
  return {
    ScheduleID: shift.id,
    ScheduleDraftID: 0,
    UserID: nameOf(person).UserID,
    StartDateTime: shift.start,
    EndDateTime: shift.end,
    ShiftSeconds: roster.lengthOf(shift),
    UnpaidSeconds: roster.unpaidOf(shift),
    PayTypeID: payTypes.WORK,
    ColorCode: `_${colorOf(unit.LLDetailID)}`,
    Note: shift.note,
    UserHasBeenNotified: shift.isTold,
    ...bookedOn(shift.where),
    DeepestAssignedLLDetailID: shift.where.LaborLevelDetailID,
    LLDetailDisplayName: unit.DetailName,
    WorkerScheduleDetailList: shift.segments.map((one) => segmentRecord(one, shift)),
  };
}
