import { addDays, type Day, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { type PunchType, punchTypes, unassigned } from '../src/codes/codes';
import type { TimeCardShift } from '../src/time-cards/time-cards';
import type { Punch, Shift, TimeBook } from './book';
import { plannedStart, shiftMinutes } from './schedule';

const { CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK, TRANSFER, CALLBACK } = punchTypes;

/** From one punch to the next. */
interface Stretch {
  start?: Punch;
  end?: Punch;
  isRunning?: boolean;
}

/** Breaks are paid, and part of the work around them. */
function stretchesOf({ punches }: Shift, isRunning: boolean): Stretch[] {
  const found: Stretch[] = [];
  let start: Punch | undefined;
  for (const punch of punches.filter(({ type }) => type !== BEGIN_BREAK && type !== END_BREAK)) {
    const ends = ([CLOCK_OUT, BEGIN_MEAL, TRANSFER] as PunchType[]).includes(punch.type);
    if (ends) found.push({ start, end: punch });
    start = ends && punch.type !== TRANSFER ? undefined : punch;
  }
  return start ? [...found, { start, isRunning }] : found;
}

/** Which punch is missing travels as its code less one, and 0 for none. */
const missing = (type: PunchType) => type - 1;
/** Whoever comes from a transfer is booked on another unit than whoever goes to one. */
const placeOf = ({ start, end }: Stretch) => (end && end.type !== TRANSFER ? end : start) ?? end!;
const lengthOf = ({ start, end }: Stretch) => (start && end ? Math.round((end.at - start.at) / 1000) : 0);
const toMinute = (at: number) => Math.round(at / 60_000) * 60_000;

const weekLimit = 40 * 3600;
const texts = {
  work: { en: 'Work', es: 'Trabajo' },
  timeOff: { en: 'Time off', es: 'Tiempo libre' },
  overtime: { en: 'Overtime', es: 'Horas extra' },
} as const;

/** What somebody has worked from one day to another. What is over forty hours in a week is overtime. */
export function workedIn(person: Person, book: TimeBook, from: Day, to: Day, language: 'en' | 'es' = 'en'): TimeCardShift[] {
  const all: TimeCardShift[] = [];
  const { weekStartsOn } = book.company;
  const { shift: present, status } = book.standing(person);
  let inWeek = 0;
  for (let day = weekStart(from, weekStartsOn); day <= to && day <= book.today; day = addDays(day, 1)) {
    if (day === weekStart(day, weekStartsOn)) inWeek = 0;
    const runs = (shift: Shift) => shift.day === present?.day && shift.punches[0]!.at === present.punches[0]!.at && status !== 2;
    const shifts = book.shiftsOf(person, day).flatMap((shift) =>
      stretchesOf(shift, runs(shift)).map((stretch) => {
        const seconds = lengthOf(stretch);
        const overtime = person.pay.type === 'hourly' ? Math.min(seconds, Math.max(0, inWeek + seconds - weekLimit)) : 0;
        inWeek += seconds;
        return worked(stretch, day, seconds, overtime, book, language);
      }),
    );
    if (shifts.length === 0 && day < book.today) shifts.push(...timeOff(person, book, day, language));
    if (day >= from) all.push(...withSums(shifts));
  }
  return all;
}

const blank = {
  IsFirstShiftOfDay: false,
  DailyRegularSecs: 0,
  DailyNonWorkSecs: 0,
  DailyOTSecs: 0,
  DailyUnpaidSecs: 0,
  ShiftOTSecs: 0,
  ShiftUnpaidSecs: 0,
  OvertimeDetails: [],
  MissingPunchTypeIn: 0,
  MissingPunchTypeOut: 0,
  TransactionSourceIn: 0,
  TransactionSourceOut: 0,
  EmpNoteIn: '',
  EmpNoteOut: '',
  EmpApprovedDay: false,
  MgrApprovedDay: false,
  IsCallBack: false,
  JCDetailID: unassigned,
  LDDetailID: unassigned,
};

function worked(stretch: Stretch, day: Day, seconds: number, overtime: number, book: TimeBook, language: 'en' | 'es'): TimeCardShift {
  const { start, end, isRunning } = stretch;
  const { LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID } = placeOf(stretch);
  const actual = (punch?: Punch) => (punch ? book.wallClock(punch.at) : '');
  const rounded = (punch?: Punch) => (punch ? book.wallClock(toMinute(punch.at)) : '');
  return {
    ...blank,
    TimeSlicePostID: Math.round((start ?? end)!.at / 1000),
    ApplyToDate: `${day}T00:00:00`,
    ActualDateTimeIn: actual(start),
    ActualDateTimeOut: actual(end),
    RoundedDateTimeIn: rounded(start),
    RoundedDateTimeOut: rounded(end),
    MissingPunchTypeIn: start ? 0 : missing(END_MEAL),
    MissingPunchTypeOut: end || isRunning ? 0 : missing(CLOCK_OUT),
    TransactionSourceIn: start?.source ?? 0,
    TransactionSourceOut: end?.source ?? 0,
    EmpNoteIn: start?.note ?? '',
    EmpNoteOut: end?.note ?? '',
    ShiftOTSecs: overtime,
    OvertimeDetails: overtime > 0 ? [{ OTName: texts.overtime[language], OTSecs: overtime }] : [],
    TimeDurationSeconds: seconds,
    IsWorkType: true,
    PayTypeID: 1,
    PayTypeName: texts.work[language],
    LLDetailID: LaborLevelDetailID,
    JCDetailID: JobCostingDetailID,
    LDDetailID: LaborDistributionDetailID,
    IsCallBack: start?.type === CALLBACK,
  };
}

/** Who was expected and has not come. */
function timeOff(person: Person, book: TimeBook, day: Day, language: 'en' | 'es'): TimeCardShift[] {
  const start = plannedStart(person, book.company, day);
  if (start === undefined) return [];
  const [from, to] = [book.wallClock(start), book.wallClock(start + shiftMinutes * 60_000)];
  return [
    {
      ...blank,
      TimeSlicePostID: Math.round(start / 1000),
      ApplyToDate: `${day}T00:00:00`,
      ActualDateTimeIn: from,
      ActualDateTimeOut: to,
      RoundedDateTimeIn: from,
      RoundedDateTimeOut: to,
      TimeDurationSeconds: (shiftMinutes - 30) * 60,
      IsWorkType: false,
      PayTypeID: 2,
      PayTypeName: texts.timeOff[language],
      LLDetailID: book.laborLevels.homeOf(person).LLDetailID,
    },
  ];
}

/** The first one of a day tells them. */
function withSums(shifts: TimeCardShift[]): TimeCardShift[] {
  const sum = (some: TimeCardShift[]) => some.reduce((so, { TimeDurationSeconds }) => so + TimeDurationSeconds, 0);
  const overtime = shifts.reduce((so, { ShiftOTSecs }) => so + ShiftOTSecs, 0);
  const [first, ...others] = shifts;
  if (!first) return [];
  const work = sum(shifts.filter((shift) => shift.IsWorkType));
  const sums = { DailyRegularSecs: work - overtime, DailyOTSecs: overtime, DailyNonWorkSecs: sum(shifts) - work };
  return [{ ...first, ...sums, IsFirstShiftOfDay: true }, ...others];
}
