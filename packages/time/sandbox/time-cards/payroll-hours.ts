import type { Day } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import { groupBy, isEqual, sumBy } from 'es-toolkit';
import type { Seconds } from '../../src/records/records';
import type { TimeBook } from '../book';
import { workDetailsOf } from '../people/labor-levels';
import { takenAsTimeOff } from '../time-off/comp-time';
import { type Card, cardsOf, figuresOf, judged, openAdjustments } from './cards';
import { placeOf, type WorkedDay } from './worked-stretches';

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
  adjustments: Card['adjustments'];
}

const hoursIn = (seconds: number) => Math.round(seconds / 36) / 100;

const overtimeOf = (worked: readonly WorkedDay['worked'][number][]) => sumBy(worked, ({ overtime }) => overtime);

function hoursElsewhere(person: Person, days: readonly WorkedDay[], { laborLevels }: TimeBook, takenAsTimeOff: Seconds): HoursElsewhere[] {
  const worked = days.flatMap((day) => day.worked);
  const whereOf = ({ stretch }: (typeof worked)[number]) => laborLevels.placeFor(person, workDetailsOf(placeOf(stretch)));
  const away = worked.filter((one) => !isEqual(whereOf(one), laborLevels.usualFor(person)));
  // It goes off the usual place first.
  let unpaid = Math.max(0, takenAsTimeOff - overtimeOf(worked) + overtimeOf(away));
  return Object.values(groupBy(away, (one) => Object.values(whereOf(one)).join())).map((some) => {
    const { LaborLevelDetailID, JobCostingDetailID: job, LaborDistributionDetailID: labor } = whereOf(some[0]!);
    const overtime = overtimeOf(some);
    const paidOvertime = Math.max(0, overtime - unpaid);
    unpaid -= overtime - paidOvertime;
    return {
      organization: `${LaborLevelDetailID}`,
      // "J12" is 14000012 here.
      ...(job > 0 && { job: `J${job % 1_000_000}` }),
      ...(labor > 0 && { laborAssignment: `L${labor % 1_000_000}` }),
      regular: hoursIn(sumBy(some, ({ seconds }) => seconds) - overtime),
      overtime: hoursIn(paidOvertime),
    };
  });
}

/** What payroll takes over from a time card. None before all its days are approved: of half a card, half would be paid. */
export function approvedPayOf(person: Person, from: Day, to: Day, book: TimeBook, world: World): ApprovedPay | undefined {
  const card = cardsOf([person], from, to, book, world)[0]!;
  const { approved, open } = judged(card, book);
  if (open.length > 0) return undefined;
  const waiting = openAdjustments(card, book);
  const adjustments = card.adjustments.filter((one) => !waiting.includes(one));
  if (approved.length === 0) return adjustments.length > 0 ? { adjustments } : undefined;
  const { regular, overtime, away, unpaid, centsOfOtherRates } = figuresOf({ ...card, days: approved }, book);
  const taken = takenAsTimeOff(person, book, from, to);
  const paidOvertime = Math.max(0, overtime - taken);
  const hours = { regular: hoursIn(regular), overtime: hoursIn(paidOvertime), timeOff: hoursIn(away - unpaid) };
  const elsewhere = hoursElsewhere(person, approved, book, taken);
  return { adjustments, hours: { ...hours, ofOtherRates: centsOfOtherRates / 100, elsewhere } };
}
