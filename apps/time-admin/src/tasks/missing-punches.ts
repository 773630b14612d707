import type { Day } from '@vandrel/core/day';
import { dayIn, dayOfNext, type EnteredTime, timeOfDay } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import { type IncompleteStretch, punchFault } from '@vandrel/time/periods';
import type { WallClock, WorkDetails } from '@vandrel/time/records';
import type { MendedPunch, ShiftToMend } from '@vandrel/time/tasks';
import { pickBy } from 'es-toolkit';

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

/** The proposed times if the service suggests none. */
const timeWithoutSuggestion = { in: '11:59', out: '12:01' };

/**
 * Returns the punches that are missing. If one is missing between two parts of a shift, both parts
 * report it, but it is returned only once.
 */
export function proposedPunches(shifts: readonly ShiftToMend[]): ProposedPunch[] {
  const punches: ProposedPunch[] = [];
  let typeMissingBefore = 0;
  let punchBefore: WallClock = '';
  for (const shift of shifts) {
    const { MissingPunchTypeIn: typeIn, MissingPunchTypeOut: typeOut } = shift;
    if (typeIn && typeIn !== typeMissingBefore)
      punches.push({
        ...proposedPunch(shift, typeIn, shift.SuggestedDateTimeIn, timeWithoutSuggestion.in),
        punchBefore,
        employeeNote: shift.EmployeeNoteIn,
      });
    punchBefore = shift.RoundedDateTimeIn || punchBefore;
    if (typeOut)
      punches.push({
        ...proposedPunch(shift, typeOut, shift.SuggestedDateTimeOut, timeWithoutSuggestion.out),
        punchBefore,
        employeeNote: shift.EmployeeNoteOut,
      });
    punchBefore = shift.RoundedDateTimeOut || punchBefore;
    typeMissingBefore = typeOut ?? 0;
  }
  return punches;
}

const proposedPunch = (
  shift: ShiftToMend,
  missingType: number,
  suggestion: WallClock | undefined,
  otherTime: EnteredTime,
) => ({
  type: (missingType + 1) as PunchType,
  likelyDay: dayIn(suggestion || shift.ApplyToDate),
  time: timeOfDay(suggestion) || otherTime,
  begin: shift.RoundedDateTimeIn,
  end: shift.RoundedDateTimeOut,
  note: '',
  unitPath: shift.OrgUnitHierarchyDisplay,
  details: {
    LaborLevelDetailID: shift.LLDetailID,
    JobCostingDetailID: shift.JCDetailID,
    LaborDistributionDetailID: shift.LDDetailID,
  },
});

export const dayOf = ({ day, time, punchBefore, likelyDay }: ProposedPunch): Day =>
  day ?? dayOfNext(time, punchBefore, likelyDay);

const momentOf = (punch: ProposedPunch): WallClock => `${dayOf(punch)}T${punch.time}:00`;
export const faultOf = (punch: ProposedPunch) => punchFault(momentOf(punch), punch);

export const asMendedPunch = (punch: ProposedPunch): MendedPunch => ({
  TransactionLocalDateTime: momentOf(punch),
  TransactionType: punch.type,
  MgrNote: punch.note.trim(),
  ...pickBy(punch.details, Boolean),
});
