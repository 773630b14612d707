import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import { sumBy } from 'es-toolkit';
import type {
  PeriodFigures,
  TimeCardSummaryOperations,
} from '../../src/operations/time-card-summary';
import { type RequestContext, requestedRange, type TimeHandlers } from '../handlers';
import { bookForAdmin, canSeePay, roleOf, visiblePeople } from '../people/administrators';
import { adjustmentCentsOf, cardsOf, figuresOf, isUnapproved, ownApprovals } from './cards';

type Insights = {
  [Name in keyof TimeCardSummaryOperations as Name extends `${string}_INSIGHTS${string}`
    ? Name
    : never]: TimeCardSummaryOperations[Name];
};

/** Returns the change in percent, with one decimal. `null` if there is no previous value. */
const changeOf = (previousValue: number | undefined, currentValue: number): number | null =>
  previousValue ? Math.round(((currentValue - previousValue) / previousValue) * 1000) / 10 : null;

function figuresIn(from: Day, to: Day, context: RequestContext): PeriodFigures {
  const book = bookForAdmin(context);
  const cards = cardsOf(visiblePeople(context), from, to, book);
  const figures = cards.map(figuresOf);
  const cents = sumBy(cards, ({ adjustments }) => adjustmentCentsOf(adjustments));
  return {
    TotalPaidSeconds: sumBy(figures, ({ paid }) => paid),
    TotalPayAdjustments: canSeePay(context) ? cents / 100 : 0,
    ContainsMasking: !canSeePay(context),
    TotalOTSeconds: sumBy(figures, ({ overtime }) => overtime),
    TotalActiveTimecards: cards.filter(({ days }) => days.length > 0).length,
  };
}

/** Totals of the time cards of a period, compared with the period before. */
export const summaryInsightHandlers: TimeHandlers<Insights> = {
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA': (range, context) => {
    const book = bookForAdmin(context);
    const [from, to] = requestedRange(context, range.FromDate, range.ToDate);
    const role = roleOf(context);
    return {
      HasLaborLevelsDefined: book.laborLevels.units.length > 1,
      ManagerApprovalRole: role < 0 ? null : role,
      Users: cardsOf(visiblePeople(context), from, to, book).map((card) => {
        const managers = isUnapproved(card, context);
        const own = ownApprovals(card).hasUnapproved;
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
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA_HIGHLIGHTS': (range, context) => {
    const [from, to] = requestedRange(context, range.FromDate, range.ToDate);
    const CurrentPeriod = figuresIn(from, to, context);
    const PriorPeriod = figuresIn(
      addDays(from, -1 - daysBetween(from, to)),
      addDays(from, -1),
      context,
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
  'ADMIN.TIMEOFF.GET_PENDING_TIMEOFF_REQUESTS_INSIGHTS': (range, context) => {
    const book = bookForAdmin(context);
    const [from, to] = requestedRange(context, range.FromDate, range.ToDate);
    const pendingRequests = book.timeOff
      .pendingRequests()
      .filter(({ days }) => days.some(({ day }) => from <= day && day <= to));
    return {
      PendingRequests: pendingRequests.flatMap(({ id, weid }) => {
        const person = visiblePeople(context).find((one) => one.weid === weid);
        return person ? { ...book.nameOf(person), TimeOffRequestID: id } : [];
      }),
    };
  },
};
