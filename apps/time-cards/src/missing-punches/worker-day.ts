import type { Day } from '@vandrel/core/day';
import {
  dayIn,
  dayOfNext,
  type EnteredTime,
  isTime,
  timeOfDay,
  withoutZone,
} from '@vandrel/time/clock';
import { type PunchType, punchTypes } from '@vandrel/time/codes';
import { orgDetailsOf, unitIdOf } from '@vandrel/time/labor-levels';
import type {
  EmployeeMissingPunches,
  ManagerMissingPunches,
  MissingPunchDay,
  PredictedPunch,
  RecordedShift,
} from '@vandrel/time/missing-punches';
import type { WallClock } from '@vandrel/time/records';
import { notePattern } from '@vandrel/time/timesheets';

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK } = punchTypes;

/** The pay type of work. All other pay types are meals and breaks. */
const workPayType = -1;

/** The code with which the service reports that a punch of this type is missing. */
const missingCodeOf = (punchType: PunchType) => punchType - 1;

/** The punch types that can be missing, and so can be added. */
export const addablePunchTypes: readonly PunchType[] = [
  CLOCK_IN,
  CLOCK_OUT,
  BEGIN_MEAL,
  END_MEAL,
  BEGIN_BREAK,
  END_BREAK,
];

export interface MissingPunchEntry {
  id: string;
  punchType: PunchType;
  day: Day;
  time: EnteredTime;
  note: string;
  /** The note that the employee has already sent. */
  employeeNote?: string;
  /** Explains why the service suggests this punch. */
  aiTooltipText?: string;
  providerName?: string;
  photoUrl?: string;
}

function punchTypeOf({ punchType = '', punchInOut = '' }: PredictedPunch): PunchType | undefined {
  const direction = punchInOut.toLowerCase();
  const types: Readonly<Record<string, PunchType>> = {
    meal: direction === 'out' ? END_MEAL : BEGIN_MEAL,
    break: direction === 'out' ? END_BREAK : BEGIN_BREAK,
    work: direction === 'in' ? CLOCK_IN : CLOCK_OUT,
  };
  return types[punchType.toLowerCase()];
}

export const predictionsToEntries = (predictions: readonly PredictedPunch[]): MissingPunchEntry[] =>
  predictions
    .filter(({ datetime = '' }) => !Number.isNaN(Date.parse(datetime)))
    .flatMap((predicted, index) => {
      const punchType = punchTypeOf(predicted);
      if (punchType === undefined) return [];
      const { datetime, reasoning = [] } = predicted;
      const aiTooltipText = reasoning.find(({ header }) => header === 'Hover Prediction')?.details;
      return {
        id: `ai-punch-${index + 1}`,
        punchType,
        day: dayIn(datetime),
        time: timeOfDay(datetime),
        note: '',
        aiTooltipText,
      };
    });

/** The employee's own suggestions take priority over those of the service. */
export function initialMissingPunchEntries({
  dayData,
  predictions = [],
  providerName,
  photoUrl,
}: MissingPunchDay): MissingPunchEntry[] {
  const { MissingPunches: suggestedPunches = [] } = dayData;
  if (suggestedPunches.length === 0) return predictionsToEntries(predictions);
  return suggestedPunches.map(
    ({ TransactionType, TransactionLocalDateTime: at, EmployeeNote }, index) => ({
      id: `emp-punch-${index + 1}`,
      punchType: Number(TransactionType) as PunchType,
      day: dayIn(at),
      time: timeOfDay(at),
      note: '',
      employeeNote: EmployeeNote || undefined,
      providerName,
      photoUrl,
    }),
  );
}

/**
 * Returns the last punch before the missing one. If no punch of this type is reported as missing,
 * returns the first punch of the day.
 */
export function previousPunchTime(
  { punchType }: MissingPunchEntry,
  { dayData }: MissingPunchDay,
): WallClock | undefined {
  const punches = (dayData.timeCard?.TimeCardShifts ?? []).flatMap((row) => [
    { at: row.RoundedDateTimeIn, missing: row.MissingPunchTypeIn },
    { at: row.RoundedDateTimeOut, missing: row.MissingPunchTypeOut },
  ]);
  const missingIndex = punches.findIndex(({ missing }) => missing === missingCodeOf(punchType));
  if (missingIndex === -1) return (punchType !== CLOCK_IN && punches[0]?.at) || undefined;
  return punches.slice(0, missingIndex).findLast(({ at }) => at)?.at || undefined;
}

export const withTime = (
  entry: MissingPunchEntry,
  time: EnteredTime,
  day: MissingPunchDay,
): MissingPunchEntry => ({
  ...entry,
  time,
  day: dayOfNext(time, previousPunchTime(entry, day), day.date),
});

const isNote = new RegExp(`^${notePattern}$`, 'u');
/** Each punch needs a note and a time. */
export const canSave = (entries: readonly MissingPunchEntry[]): boolean =>
  entries.length > 0 &&
  entries.every(({ note, time }) => note.trim() !== '' && isNote.test(note) && isTime(time));

// ---- recorded entries

export interface ShiftSummaryEntry {
  label: string;
  icon: 'start' | 'end' | 'meal' | 'break';
  times: readonly (WallClock | undefined)[];
  /** Which of the two punches is missing: the first or the second. */
  missing?: 'left' | 'right';
}

const undefinedIfEmpty = (at?: WallClock | '') => at || undefined;
const lacksOutPunch = ({ MissingPunchTypeOut, RoundedDateTimeOut }: RecordedShift) =>
  Boolean(MissingPunchTypeOut) || !RoundedDateTimeOut;

function toSegmentSummary(row: RecordedShift): ShiftSummaryEntry {
  const { PayTypeName: label = '', RoundedDateTimeIn, RoundedDateTimeOut } = row;
  const missingOut = lacksOutPunch(row) ? 'right' : undefined;
  return {
    label,
    icon: ['meal', 'lunch'].includes(label.toLowerCase()) ? 'meal' : 'break',
    times: [undefinedIfEmpty(RoundedDateTimeIn), undefinedIfEmpty(RoundedDateTimeOut)],
    missing: row.MissingPunchTypeIn ? 'left' : missingOut,
  };
}

/** Returns the entries of a day as a summary. `names` are the labels of its first and last line. */
export function buildShiftSummary(
  rows: readonly RecordedShift[],
  names: { start: string; end: string },
): ShiftSummaryEntry[] {
  const [firstShift] = rows;
  if (!firstShift) return [];
  const lastShift = rows.findLast(({ PayTypeID }) => PayTypeID === workPayType) ?? rows.at(-1)!;
  return [
    {
      label: names.start,
      icon: 'start',
      times: [undefinedIfEmpty(firstShift.RoundedDateTimeIn)],
      missing: firstShift.MissingPunchTypeIn ? 'left' : undefined,
    },
    ...rows.filter(({ PayTypeID }) => PayTypeID !== workPayType).map(toSegmentSummary),
    {
      label: names.end,
      icon: 'end',
      times: [undefinedIfEmpty(lastShift.RoundedDateTimeOut)],
      missing: lacksOutPunch(lastShift) ? 'right' : undefined,
    },
  ];
}

// ---- requests

const incompleteShiftOf = ({ dayData }: MissingPunchDay) =>
  dayData.timeCard?.TimeCardShifts.find(
    ({ MissingPunchTypeIn, MissingPunchTypeOut }) => MissingPunchTypeIn || MissingPunchTypeOut,
  );
export const timeOf = ({ day, time }: MissingPunchEntry): WallClock => `${day}T${time}:00`;

export function employeePunchesRequest(
  day: MissingPunchDay,
  entries: readonly MissingPunchEntry[],
  caid: string,
): EmployeeMissingPunches {
  const shift = incompleteShiftOf(day);
  return {
    caid,
    insightId: day.insightId,
    tellrunCaid: day.clientData.tellruntimecaid ?? '',
    timeSlicePreId:
      (shift?.MissingPunchTypeIn ? shift.TimeSlicePreIDIn : shift?.TimeSlicePreIDOut) ?? 0,
    punches: entries.map((entry) => ({
      TransactionLocalDateTime: timeOf(entry),
      TransactionType: `${entry.punchType}`,
      EmployeeNote: entry.note.trim(),
    })),
  };
}

export function managerPunchesRequest(
  day: MissingPunchDay,
  entries: readonly MissingPunchEntry[],
  { caid, guid }: { caid: string; guid: string },
): ManagerMissingPunches {
  const { dayData, clientData, insightId, date } = day;
  return {
    caid,
    insightId,
    qelssouserguid: guid,
    tellrunCaid: clientData.tellruntimecaid ?? '',
    userId: dayData.tellrunUserId ?? 0,
    applyToDate: dayData.timeCard?.ApplyToDate ?? `${date}T00:00:00Z`,
    punches: entries.map((entry) => ({
      PunchSource: 0,
      TransactionLocalDateTime: timeOf(entry),
      TransactionType: entry.punchType,
      MgrNote: entry.note.trim(),
      ...(entry.employeeNote && { EmployeeNote: entry.employeeNote }),
      IsSwipeAndGo: false,
      LaborLevelDetailID: unitIdOf(orgDetailsOf(incompleteShiftOf(day) ?? {})),
      JobCostingDetailID: 0,
      LaborDistributionDetailID: 0,
      LocationCoordinates: '',
    })),
  };
}

const lacksPunch = ({ dayData }: MissingPunchDay, { punchType }: MissingPunchEntry): boolean =>
  dayData.timeCard?.TimeCardShifts.some((one) =>
    [one.MissingPunchTypeIn, one.MissingPunchTypeOut].includes(missingCodeOf(punchType)),
  ) ?? false;

/** Returns the entries without those that a colleague has added since the user saw the day. */
export const stillMissing = (
  entries: readonly MissingPunchEntry[],
  { seenDay, currentDay }: { seenDay: MissingPunchDay; currentDay: MissingPunchDay },
): MissingPunchEntry[] =>
  entries.filter((entry) => lacksPunch(currentDay, entry) || !lacksPunch(seenDay, entry));

/** Returns true if the service reports no missing punch for any entry of the day. */
export const isComplete = ({ dayData: { timeCard } }: MissingPunchDay): boolean =>
  timeCard?.TimeCardShifts.every(
    (one) => one.MissingPunchTypeIn === 0 && one.MissingPunchTypeOut === 0,
  ) ?? false;

/**
 * Returns true if the day contains these suggestions of the employee. They don't complete the day
 * before a manager has approved them.
 */
export function hasSuggestions(
  day: MissingPunchDay,
  entries: readonly MissingPunchEntry[],
): boolean {
  const { MissingPunches: suggestedPunches = [] } = day.dayData;
  const times = suggestedPunches.map(({ TransactionLocalDateTime }) =>
    withoutZone(TransactionLocalDateTime),
  );
  return entries.every((entry) => times.includes(timeOf(entry)));
}
