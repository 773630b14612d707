import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, isEqual, sum, sumBy } from 'es-toolkit';
import type { TimeBook } from '../book';
import { adjustmentsOf } from '../pay-adjustments/own';
import { workDetailsOf } from '../people/labor-levels';
import { withoutCompTime } from '../time-off/comp-time';
import { dayIn } from '../wall-clock';
import { cardsOf, daysByApproval, figuresOf, openAdjustments, type PersonTimeCard } from './cards';
import { bookedPunchOf, type WorkedDay } from './worked-stretches';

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

const hoursIn = (seconds: number) => Math.round(seconds / 36) / 100;
/** Rounds several durations so that their sum stays right: three times 2:40 are 8 hours. */
function partsIn(all: readonly number[]): number[] {
  const upTo = all.map((_, index) => hoursIn(sum(all.slice(0, index + 1))));
  return upTo.map((hours, index) => Math.round((hours - (upTo[index - 1] ?? 0)) * 100) / 100);
}

function hoursElsewhere(
  person: Person,
  days: readonly WorkedDay[],
  { laborLevels }: TimeBook,
): HoursElsewhere[] {
  const worked = days.flatMap((day) => day.worked);
  const whereOf = ({ stretch }: (typeof worked)[number]) =>
    laborLevels.placeFor(person, workDetailsOf(bookedPunchOf(stretch)));
  const away = worked.filter((one) => !isEqual(whereOf(one), laborLevels.usualFor(person)));
  const byPlace = Object.values(groupBy(away, (one) => Object.values(whereOf(one)).join()));
  const overtime = partsIn(byPlace.map((some) => sumBy(some, (one) => one.overtime)));
  const regular = partsIn(byPlace.map((some) => sumBy(some, (one) => one.seconds - one.overtime)));
  return byPlace.map((some, index) => {
    const {
      LaborLevelDetailID,
      JobCostingDetailID: job,
      LaborDistributionDetailID: labor,
    } = whereOf(some[0]!);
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
  const { approved, open } = daysByApproval(card);
  if (open.length > 0) return undefined;
  const entered = adjustmentsOf(person, book).filter(
    ({ PayAdjustmentDate: at }) => dayIn(at) <= to,
  );
  const waiting = openAdjustments({ ...card, adjustments: entered });
  const adjustments = entered.filter((one) => !waiting.includes(one));
  if (approved.length === 0) return { adjustments };
  const days = withoutCompTime(person, approved, book);
  const { regular, overtime, away, unpaid, centsOfOtherRates } = figuresOf({ ...card, days });
  const hours = {
    regular: hoursIn(regular),
    overtime: hoursIn(overtime),
    timeOff: hoursIn(away - unpaid),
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
