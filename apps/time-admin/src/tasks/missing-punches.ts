import type { Day } from '@vandrel/core/day';
import { dayIn, type EnteredTime } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import type { WorkDetails } from '@vandrel/time/records';
import type { MendedPunch, ShiftToMend } from '@vandrel/time/tasks';

/** A punch that somebody has forgotten, with what is proposed for it. */
export interface ProposedPunch {
  /** The service counts missing punches from one less. */
  type: PunchType;
  day: Day;
  time: EnteredTime;
  note: string;
  /** What the employee has written about it. */
  said?: string;
  /** The unit that the stretch is booked on, with all that it stands in. */
  place?: string;
  details: WorkDetails;
}

const aroundNoon = { in: '11:59', out: '12:01' };

/** One that two stretches lack between them is asked for once. */
export function proposedPunches(shifts: readonly ShiftToMend[]): ProposedPunch[] {
  let before = 0;
  return shifts.flatMap((shift) => {
    const { MissingPunchTypeIn: typeIn, MissingPunchTypeOut: typeOut, SuggestedDateTimeIn, SuggestedDateTimeOut } = shift;
    const propose = (missing: number, suggested: string | undefined, time: string, said?: string): ProposedPunch => ({
      type: (missing + 1) as PunchType,
      day: dayIn(suggested || shift.ApplyToDate),
      time: suggested ? suggested.slice(11, 16) : time,
      note: '',
      said,
      place: shift.OrgUnitHierarchyDisplay,
      details: {
        LaborLevelDetailID: shift.LLDetailID,
        JobCostingDetailID: shift.JCDetailID,
        LaborDistributionDetailID: shift.LDDetailID,
      },
    });
    const asked = [
      ...(typeIn && typeIn !== before ? [propose(typeIn, SuggestedDateTimeIn, aroundNoon.in, shift.EmployeeNoteIn)] : []),
      ...(typeOut ? [propose(typeOut, SuggestedDateTimeOut, aroundNoon.out, shift.EmployeeNoteOut)] : []),
    ];
    before = typeOut ?? 0;
    return asked;
  });
}

export const mended = ({ type, day, time, note, details }: ProposedPunch): MendedPunch => ({
  TransactionLocalDateTime: `${day}T${time}:00`,
  TransactionType: type,
  MgrNote: note.trim(),
  ...Object.fromEntries(Object.entries(details).filter(([, id]) => id)),
});
