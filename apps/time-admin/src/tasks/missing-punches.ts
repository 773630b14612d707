import type { Day } from '@vandrel/core/day';
import { dayIn, dayOfNext, type EnteredTime, timeOfDay } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import { type IncompleteStretch, punchFault } from '@vandrel/time/periods';
import type { WallClock, WorkDetails } from '@vandrel/time/records';
import type { MendedPunch, ShiftToMend } from '@vandrel/time/tasks';

/** A missing punch, with the time that is proposed for it. */
export interface ProposedPunch extends IncompleteStretch {
  /** The type of punch. The service's numbers for missing punches are one lower than these. */
  type: PunchType;
  /** Only set if the user has chosen a day. */
  day?: Day;
  /**
   * The proposed day. It is used while the day doesn't follow from the time and the punch before.
   */
  likelyDay: Day;
  time: EnteredTime;
  /** The last punch before this one. Empty if there is none. */
  punchBefore: WallClock;
  note: string;
  employeeNote?: string;
  /** The organization unit of this work, with all units above it. */
  unitPath?: string;
  details: WorkDetails;
}

const aroundNoon = { in: '11:59', out: '12:01' };

/**
 * Returns the punches that are missing. If one is missing between two parts of a shift, both parts
 * report it, but it is returned only once.
 */
export function proposedPunches(shifts: readonly ShiftToMend[]): ProposedPunch[] {
  let before = 0;
  let last: WallClock = '';
  return shifts.flatMap((shift) => {
    const {
      MissingPunchTypeIn: typeIn,
      MissingPunchTypeOut: typeOut,
      SuggestedDateTimeIn,
      SuggestedDateTimeOut,
    } = shift;
    const propose = (
      missing: number,
      suggested: string | undefined,
      time: string,
      said?: string,
    ): ProposedPunch => ({
      type: (missing + 1) as PunchType,
      likelyDay: dayIn(suggested || shift.ApplyToDate),
      time: timeOfDay(suggested) || time,
      punchBefore: last,
      begin: shift.RoundedDateTimeIn,
      end: shift.RoundedDateTimeOut,
      note: '',
      employeeNote: said,
      unitPath: shift.OrgUnitHierarchyDisplay,
      details: {
        LaborLevelDetailID: shift.LLDetailID,
        JobCostingDetailID: shift.JCDetailID,
        LaborDistributionDetailID: shift.LDDetailID,
      },
    });
    const missingIn =
      typeIn && typeIn !== before
        ? [propose(typeIn, SuggestedDateTimeIn, aroundNoon.in, shift.EmployeeNoteIn)]
        : [];
    last = shift.RoundedDateTimeIn || last;
    const missingOut = typeOut
      ? [propose(typeOut, SuggestedDateTimeOut, aroundNoon.out, shift.EmployeeNoteOut)]
      : [];
    last = shift.RoundedDateTimeOut || last;
    before = typeOut ?? 0;
    return [...missingIn, ...missingOut];
  });
}

export const dayOf = ({ day, time, punchBefore, likelyDay }: ProposedPunch): Day =>
  day ?? dayOfNext(time, punchBefore, likelyDay);

const momentOf = (punch: ProposedPunch): WallClock => `${dayOf(punch)}T${punch.time}:00`;
export const faultOf = (punch: ProposedPunch) => punchFault(momentOf(punch), punch);

export const asMendedPunch = (punch: ProposedPunch): MendedPunch => ({
  TransactionLocalDateTime: momentOf(punch),
  TransactionType: punch.type,
  MgrNote: punch.note.trim(),
  ...Object.fromEntries(Object.entries(punch.details).filter(([, id]) => id)),
});
