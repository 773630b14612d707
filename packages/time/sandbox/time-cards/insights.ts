import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import { sumBy } from 'es-toolkit';
import type {
  PeriodFigures,
  TimeCardSummaryOperations,
} from '../../src/operations/time-card-summary';
import { type RequestContext, rangeAsked, type TimeHandlers } from '../handlers';
import { bookForAdmin, canSeePay, peopleFor, roleOf } from '../people/administrators';
import { cardsOf, centsOf, figuresOf, isUnapproved, ownApprovals } from './cards';

type Insights = {
  [Name in keyof TimeCardSummaryOperations as Name extends `${string}_INSIGHTS${string}`
    ? Name
    : never]: TimeCardSummaryOperations[Name];
};

/** Returns the change in percent, with one decimal. `null` if there is no previous value. */
const changeOf = (before: number | undefined, now: number): number | null =>
  before ? Math.round(((now - before) / before) * 1000) / 10 : null;

function figuresIn(from: Day, to: Day, who: RequestContext): PeriodFigures {
  const book = bookForAdmin(who);
  const cards = cardsOf(peopleFor(who), from, to, book);
  const figures = cards.map(figuresOf);
  const cents = sumBy(cards, ({ adjustments }) => centsOf(adjustments));
  return {
    TotalPaidSeconds: sumBy(figures, ({ paid }) => paid),
    TotalPayAdjustments: canSeePay(who) ? cents / 100 : 0,
    ContainsMasking: !canSeePay(who),
    TotalOTSeconds: sumBy(figures, ({ overtime }) => overtime),
    TotalActiveTimecards: cards.filter(({ days }) => days.length > 0).length,
  };
}

/** Totals of the time cards of a period, compared with the period before. */
export const summaryInsightHandlers: TimeHandlers<Insights> = {
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA': (range, who) => {
    const book = bookForAdmin(who);
    const [from, to] = rangeAsked(who, range.FromDate, range.ToDate);
    const role = roleOf(who);
    return {
      HasLaborLevelsDefined: book.laborLevels.units.length > 1,
      ManagerApprovalRole: role < 0 ? null : role,
      Users: cardsOf(peopleFor(who), from, to, book).map((card) => {
        const managers = isUnapproved(card, who);
        const own = ownApprovals(card).missing;
        return {
          ...book.nameOf(card.person),
          MissingLaborLevels: book.laborLevels.homeOf(card.person).level === 1,
          MgrUnapprovalIn: managers,
          MgrUnapprovalOut: managers,
          EmpUnapprovalIn: own,
          EmpUnapprovalOut: own,
        };
      }),
    };
  },
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA_HIGHLIGHTS': (range, who) => {
    const [from, to] = rangeAsked(who, range.FromDate, range.ToDate);
    const CurrentPeriod = figuresIn(from, to, who);
    const PriorPeriod = figuresIn(
      addDays(from, -1 - daysBetween(from, to)),
      addDays(from, -1),
      who,
    );
    return {
      CurrentPeriod,
      PriorPeriod,
      TotalPaidPercentChange: changeOf(
        PriorPeriod.TotalPaidSeconds,
        CurrentPeriod.TotalPaidSeconds!,
      ),
      TotalPayAdjustmentsPercentChange: changeOf(
        PriorPeriod.TotalPayAdjustments,
        CurrentPeriod.TotalPayAdjustments!,
      ),
      TotalOTPercentChange: changeOf(PriorPeriod.TotalOTSeconds, CurrentPeriod.TotalOTSeconds!),
      TotalActiveTimecardsPercentChange: changeOf(
        PriorPeriod.TotalActiveTimecards,
        CurrentPeriod.TotalActiveTimecards!,
      ),
    };
  },
  'ADMIN.TIMEOFF.GET_PENDING_TIMEOFF_REQUESTS_INSIGHTS': (range, who) => {
    const book = bookForAdmin(who);
    const [from, to] = rangeAsked(who, range.FromDate, range.ToDate);
    const waiting = book.timeOff
      .pendingRequests()
      .filter(({ days }) => days.some(({ day }) => from <= day && day <= to));
    return {
      PendingRequests: waiting.flatMap(({ id, weid }) => {
        const person = peopleFor(who).find((one) => one.weid === weid);
        return person ? { ...book.nameOf(person), TimeOffRequestID: id } : [];
      }),
    };
  },
};
