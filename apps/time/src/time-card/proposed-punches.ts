import { addDays, type Day } from '@vandrel/core/day';
import { dayIn, dayOfNext, timeOfDay } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import { punchFault } from '@vandrel/time/periods';
import type { WallClock, WorkDetails } from '@vandrel/time/records';
import type { MissingPunchEntry, TimeCardShift } from '@vandrel/time/time-cards';

export interface MissingPunch {
  key: string;
  type: PunchType;
  shift: TimeCardShift;
  /** The probable day. A shift that begins in the evening usually ends on the next day. */
  day: Day;
  /** The last start of work before the missing punch. */
  previousStart: WallClock | '';
}

/** The entered values, by the key of the missing punch. */
export type ProposedPunchFields = { [Field in `${'time' | 'day' | 'note'} ${string}`]?: string } & {
  /** Only contains work details that the user has changed. */
  where: { readonly [key: string]: WorkDetails | undefined };
};

const evening = '16:00';

/**
 * Returns the missing punches, with the end of a shift before its start. The service sends the type
 * of a missing punch as its code minus one.
 */
export const missingPunchesIn = (shifts: readonly TimeCardShift[]): MissingPunch[] =>
  shifts.flatMap((shift, index) => {
    const {
      TimeSlicePostID,
      MissingPunchTypeIn,
      MissingPunchTypeOut,
      ActualDateTimeIn,
      ActualDateTimeOut,
      ApplyToDate,
    } = shift;
    const beganLate = timeOfDay(ActualDateTimeIn) >= evening;
    const out = addDays(dayIn(ActualDateTimeIn || ApplyToDate), beganLate ? 1 : 0);
    const gap = (missing: number, end: 'in' | 'out', day: Day, previousStart = '') =>
      missing
        ? [
            {
              key: `${TimeSlicePostID}-${end}`,
              type: (missing + 1) as PunchType,
              shift,
              day,
              previousStart,
            },
          ]
        : [];
    return [
      ...gap(MissingPunchTypeOut, 'out', out, ActualDateTimeIn),
      ...gap(
        MissingPunchTypeIn,
        'in',
        dayIn(ActualDateTimeOut || ApplyToDate),
        shifts[index - 1]?.ActualDateTimeIn,
      ),
    ];
  });

/** Returns the probable day of each punch, based on the entered time. */
export const daysFor = (
  gaps: readonly MissingPunch[],
  value: ProposedPunchFields,
): Partial<ProposedPunchFields> =>
  Object.fromEntries(
    gaps.map(({ key, previousStart, day }) => [
      `day ${key}`,
      dayOfNext(value[`time ${key}`] ?? '', previousStart, day),
    ]),
  );

const momentOf = ({ key, day }: MissingPunch, value: ProposedPunchFields): WallClock =>
  `${value[`day ${key}`] || day}T${value[`time ${key}`]}:00`;
export const faultOf = (gap: MissingPunch, value: ProposedPunchFields) =>
  value[`time ${gap.key}`] &&
  punchFault(momentOf(gap, value), {
    begin: gap.shift.ActualDateTimeIn,
    end: gap.shift.ActualDateTimeOut,
  });

/**
 * Returns the punches for which a time was entered. Work details that weren't changed are left out,
 * because the service takes them from the shift.
 */
export const getProposedPunches = (
  gaps: readonly MissingPunch[],
  value: ProposedPunchFields,
): MissingPunchEntry[] =>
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
        ...(where?.LaborDistributionDetailID && {
          LaborDistributionDetailID: `${where.LaborDistributionDetailID}`,
        }),
      },
    ];
  });
