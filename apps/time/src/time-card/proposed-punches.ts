import { addDays, type Day } from '@vandrel/core/day';
import { dayIn, dayOfNext, timeOfDay } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import { punchFault } from '@vandrel/time/periods';
import type { WallClock, WorkDetails } from '@vandrel/time/records';
import type { MissingPunchEntry, TimeCardShift } from '@vandrel/time/time-cards';

/** A punch that a shift lacks. */
export interface MissingPunch {
  key: string;
  type: PunchType;
  shift: TimeCardShift;
  /** On which it probably was: whoever begins in the evening leaves on the next day. */
  day: Day;
  /** When somebody last began to work before it. */
  previousStart: WallClock | '';
}

/** What has been entered for the gaps, by their keys. */
export type ProposedPunchFields = { [Field in `${'time' | 'day' | 'note'} ${string}`]?: string } & {
  /** Only where somebody has chosen another place. */
  where: { readonly [key: string]: WorkDetails | undefined };
};

const evening = '16:00';

/** Of each shift first the one after it. A missing punch travels as its code less one. */
export const missingPunchesIn = (shifts: readonly TimeCardShift[]): MissingPunch[] =>
  shifts.flatMap((shift, at) => {
    const { TimeSlicePostID, MissingPunchTypeIn, MissingPunchTypeOut, ActualDateTimeIn, ActualDateTimeOut, ApplyToDate } = shift;
    const beganLate = timeOfDay(ActualDateTimeIn) >= evening;
    const out = addDays(dayIn(ActualDateTimeIn || ApplyToDate), beganLate ? 1 : 0);
    const gap = (missing: number, end: 'in' | 'out', day: Day, previousStart = '') =>
      missing ? [{ key: `${TimeSlicePostID}-${end}`, type: (missing + 1) as PunchType, shift, day, previousStart }] : [];
    return [
      ...gap(MissingPunchTypeOut, 'out', out, ActualDateTimeIn),
      ...gap(MissingPunchTypeIn, 'in', dayIn(ActualDateTimeOut || ApplyToDate), shifts[at - 1]?.ActualDateTimeIn),
    ];
  });

/** On which day each of them probably was, by its time. */
export const daysFor = (gaps: readonly MissingPunch[], value: ProposedPunchFields): Partial<ProposedPunchFields> =>
  Object.fromEntries(gaps.map(({ key, previousStart, day }) => [`day ${key}`, dayOfNext(value[`time ${key}`] ?? '', previousStart, day)]));

const momentOf = ({ key, day }: MissingPunch, value: ProposedPunchFields): WallClock =>
  `${value[`day ${key}`] || day}T${value[`time ${key}`]}:00`;
export const faultOf = (gap: MissingPunch, value: ProposedPunchFields) =>
  value[`time ${gap.key}`] && punchFault(momentOf(gap, value), { begin: gap.shift.ActualDateTimeIn, end: gap.shift.ActualDateTimeOut });

/** Those for which a time was entered. Whatever was not chosen is left out, and follows from the shift. */
export const getProposedPunches = (gaps: readonly MissingPunch[], value: ProposedPunchFields): MissingPunchEntry[] =>
  gaps.flatMap((gap) => {
    if (!value[`time ${gap.key}`]) return [];
    const where = value.where[gap.key];
    return [
      {
        TransactionLocalDateTime: momentOf(gap, value),
        TransactionType: `${gap.type}`,
        EmployeeNote: value[`note ${gap.key}`]?.trim() ?? '',
        ...(where?.LaborLevelDetailID && { LaborLevelDetailID: `${where.LaborLevelDetailID}` }),
        ...(where?.JobCostingDetailID && { JobCostingDetailID: `${where.JobCostingDetailID}` }),
        ...(where?.LaborDistributionDetailID && { LaborDistributionDetailID: `${where.LaborDistributionDetailID}` }),
      },
    ];
  });
