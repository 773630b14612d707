import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, isEqual, sumBy } from 'es-toolkit';
import type { TimeBook } from '../book';
import { adjustmentsOf } from '../pay-adjustments/own';
import { workDetailsOf } from '../people/labor-levels';
import { withoutCompTime } from '../time-off/comp-time';
import { dayIn } from '../wall-clock';
import { cardsOf, daysByApproval, figuresOf, openAdjustments, type PersonTimeCard } from './cards';
import { bookedPunchOf, type WorkedDay, type WorkedEntry } from './worked-stretches';

/** In hours, rounded as on time cards. */
interface ApprovedHours {
  regular: number;
  overtime: number;
  timeOff: number;
  /** How much the pay changes because of other rates, in dollars. */
  ofOtherRates: number;
  /** The part of the hours that was worked in other units or on jobs. */
  elsewhere: readonly HoursElsewhere[];
}
/** Contains the payroll's ids of departments, jobs and labor assignments. */
interface HoursElsewhere {
  organization: string;
  job?: string;
  laborAssignment?: string;
  regular: number;
  overtime: number;
}

export interface ApprovedPay {
  /** Missing if the employee hasn't worked. */
  hours?: ApprovedHours;
  /** Includes earlier adjustments. The payroll knows which ones it has already paid. */
  adjustments: PersonTimeCard['adjustments'];
}

const toHours = (seconds: number) => Math.round(seconds / 36) / 100;
/** Rounds several durations so that their sum stays right: three times 2:40 are 8 hours. */
function toHoursWithSameSum(durations: readonly number[]): number[] {
  let seconds = 0;
  return durations.map((duration) => {
    const hoursBefore = toHours(seconds);
    seconds += duration;
    return Math.round((toHours(seconds) - hoursBefore) * 100) / 100;
  });
}

function hoursElsewhere(
  person: Person,
  days: readonly WorkedDay[],
  { laborLevels }: TimeBook,
): HoursElsewhere[] {
  const workEntries = days.flatMap((day) => day.worked);
  const placeOf = ({ stretch }: WorkedEntry) =>
    laborLevels.placeFor(person, workDetailsOf(bookedPunchOf(stretch)));
  const defaultPlace = laborLevels.defaultPlaceOf(person);
  const entriesElsewhere = workEntries.filter((entry) => !isEqual(placeOf(entry), defaultPlace));
  const byPlace = Object.values(
    groupBy(entriesElsewhere, (entry) => Object.values(placeOf(entry)).join()),
  );
  const overtime = toHoursWithSameSum(
    byPlace.map((entries) => sumBy(entries, (entry) => entry.overtime)),
  );
  const regular = toHoursWithSameSum(
    byPlace.map((entries) => sumBy(entries, (entry) => entry.seconds - entry.overtime)),
  );
  return byPlace.map((entries, index) => {
    const {
      LaborLevelDetailID,
      JobCostingDetailID: job,
      LaborDistributionDetailID: labor,
    } = placeOf(entries[0]!);
    return {
      organization: `${LaborLevelDetailID}`,
      // Converts the time service's ids to those of the payroll: 14000012 becomes "J12".
      ...(job > 0 && { job: `J${job % 1_000_000}` }),
      ...(labor > 0 && { laborAssignment: `L${labor % 1_000_000}` }),
      regular: regular[index]!,
      overtime: overtime[index]!,
    };
  });
}

/**
 * Returns what the payroll takes from a time card. Undefined until all its days are approved, as
 * otherwise only a part would be paid.
 */
export function approvedPayOf(
  person: Person,
  from: Day,
  to: Day,
  book: TimeBook,
): ApprovedPay | undefined {
  const card = cardsOf([person], from, to, book)[0]!;
  const { approvedDays, openDays } = daysByApproval(card);
  if (openDays.length > 0) return undefined;
  const adjustmentsSoFar = adjustmentsOf(person, book).filter(
    ({ PayAdjustmentDate: at }) => dayIn(at) <= to,
  );
  const unapprovedAdjustments = openAdjustments({ ...card, adjustments: adjustmentsSoFar });
  const adjustments = adjustmentsSoFar.filter((one) => !unapprovedAdjustments.includes(one));
  if (approvedDays.length === 0) return { adjustments };
  const days = withoutCompTime(person, approvedDays, book);
  const { regular, overtime, away, unpaid, centsOfOtherRates } = figuresOf({ ...card, days });
  const hours = {
    regular: toHours(regular),
    overtime: toHours(overtime),
    timeOff: toHours(away - unpaid),
  };
  return {
    adjustments,
    hours: {
      ...hours,
      ofOtherRates: centsOfOtherRates / 100,
      elsewhere: hoursElsewhere(person, days, book),
    },
  };
}
