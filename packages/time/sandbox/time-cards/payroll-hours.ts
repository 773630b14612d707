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

/** In hours as time cards write them. */
interface ApprovedHours {
  regular: number;
  overtime: number;
  timeOff: number;
  /** In dollars: what other rates than the usual one bring, or take. */
  ofOtherRates: number;
  /** Those of the hours that were worked elsewhere than usual. */
  elsewhere: readonly HoursElsewhere[];
}
/** With the ids that payroll has for departments, jobs and labor assignments. */
interface HoursElsewhere {
  organization: string;
  job?: string;
  laborAssignment?: string;
  regular: number;
  overtime: number;
}

/** What somebody is paid for. */
export interface ApprovedPay {
  /** None for whoever did not work. */
  hours?: ApprovedHours;
  /** With earlier ones: which of them it has paid, payroll knows. */
  adjustments: PersonTimeCard['adjustments'];
}

const hoursIn = (seconds: number) => Math.round(seconds / 36) / 100;
/** The same of several parts, which add up to those of all together: three times 2:40 are 8 hours. */
function partsIn(all: readonly number[]): number[] {
  const upTo = all.map((_, at) => hoursIn(sum(all.slice(0, at + 1))));
  return upTo.map((hours, at) => Math.round((hours - (upTo[at - 1] ?? 0)) * 100) / 100);
}

function hoursElsewhere(person: Person, days: readonly WorkedDay[], { laborLevels }: TimeBook): HoursElsewhere[] {
  const worked = days.flatMap((day) => day.worked);
  const whereOf = ({ stretch }: (typeof worked)[number]) => laborLevels.placeFor(person, workDetailsOf(bookedPunchOf(stretch)));
  const away = worked.filter((one) => !isEqual(whereOf(one), laborLevels.usualFor(person)));
  const byPlace = Object.values(groupBy(away, (one) => Object.values(whereOf(one)).join()));
  const overtime = partsIn(byPlace.map((some) => sumBy(some, (one) => one.overtime)));
  const regular = partsIn(byPlace.map((some) => sumBy(some, (one) => one.seconds - one.overtime)));
  return byPlace.map((some, at) => {
    const { LaborLevelDetailID, JobCostingDetailID: job, LaborDistributionDetailID: labor } = whereOf(some[0]!);
    return {
      organization: `${LaborLevelDetailID}`,
      // "J12" is 14000012 here.
      ...(job > 0 && { job: `J${job % 1_000_000}` }),
      ...(labor > 0 && { laborAssignment: `L${labor % 1_000_000}` }),
      regular: regular[at]!,
      overtime: overtime[at]!,
    };
  });
}

/** What payroll takes over from a time card. None before all its days are approved: of half a card, half would be paid. */
export function approvedPayOf(person: Person, from: Day, to: Day, book: TimeBook): ApprovedPay | undefined {
  const card = cardsOf([person], from, to, book)[0]!;
  const { approved, open } = daysByApproval(card);
  if (open.length > 0) return undefined;
  const entered = adjustmentsOf(person, book).filter(({ PayAdjustmentDate: at }) => dayIn(at) <= to);
  const waiting = openAdjustments({ ...card, adjustments: entered });
  const adjustments = entered.filter((one) => !waiting.includes(one));
  if (approved.length === 0) return { adjustments };
  const days = withoutCompTime(person, approved, book);
  const { regular, overtime, away, unpaid, centsOfOtherRates } = figuresOf({ ...card, days });
  const hours = { regular: hoursIn(regular), overtime: hoursIn(overtime), timeOff: hoursIn(away - unpaid) };
  return { adjustments, hours: { ...hours, ofOtherRates: centsOfOtherRates / 100, elsewhere: hoursElsewhere(person, days, book) } };
}
