import { addDays } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import { pick, sumBy, uniq } from 'es-toolkit';
import { columnFigures, dateNavigation, payTypes } from '../../src/codes/codes';
import type {
  GrandTotals,
  SummaryEmployee,
  TimeCardSummaryOperations,
} from '../../src/operations/time-card-summary';
import type { RequestContext, TimeHandlers } from '../handlers';
import { bookForAdmin, byName, canSeePay } from '../people/administrators';
import { payPeriodOn } from '../settings';
import { timeOffTypes } from '../time-off/ledger';
import { dayIn } from '../wall-clock';
import { cardApprovalHandlers } from './approving';
import {
  adjustmentCentsOf,
  cardHashOf,
  daysByApproval,
  exceptionsOf,
  figuresOf,
  openAdjustments,
  ownApprovals,
  type PersonTimeCard,
  timeOffSecondsOf,
} from './cards';
import { filterTimeCards } from './filter-time-cards';
import { hasForecastPolicy } from './forecasts';
import { summaryInsightHandlers } from './insights';
import { layoutColumnsOf } from './layouts';
import { hasMissingPunch } from './worked-stretches';

function summaryOf(card: PersonTimeCard, language: RequestContext['language']): SummaryEmployee {
  const { book, person, days, adjustments } = card;
  const { regular, overtime, unpaid, paid } = figuresOf(card);
  const employeeApprovals = ownApprovals(card);
  const daysByManagerApproval = daysByApproval(card);
  // `null` if there is nothing to approve.
  const ofDays = (status: boolean) => (days.length > 0 ? status : null);
  const ofAdjustments = (status: boolean) => (adjustments.length > 0 ? status : null);
  return {
    ...book.nameOf(person),
    HashCode: cardHashOf(card),
    SumShiftRegSecs: regular,
    SumShiftUnpaidSecs: unpaid,
    SumShiftOTSecs: overtime,
    SumShiftTotalPaidSecs: paid,
    EmpApprovalIn: ofDays(employeeApprovals.hasApproved),
    EmpApprovalOut: ofDays(employeeApprovals.hasApproved),
    EmpUnapprovalIn: ofDays(employeeApprovals.hasUnapproved),
    EmpUnapprovalOut: ofDays(employeeApprovals.hasUnapproved),
    EmployeePayAdjustmentsApprovalStatus: ofAdjustments(
      adjustments.some(({ EmpApproved }) => EmpApproved),
    ),
    EmployeePayAdjustmentsUnapprovalStatus: ofAdjustments(
      adjustments.some(({ EmpApproved }) => !EmpApproved),
    ),
    ...sandboxOnly({ MgrApprovalIn: ofDays(daysByManagerApproval.approvedDays.length > 0) }),
    MgrUnapprovalIn: ofDays(daysByManagerApproval.openDays.length > 0),
    ManagerPayAdjustmentsApprovalStatus: ofAdjustments(openAdjustments(card).length === 0),
    MissingPunchCount: days.filter(hasMissingPunch).length,
    Exceptions: exceptionsOf(person, days, book, language),
    CustomLayoutWorkTypeColumn: [],
    CustomLayoutOvertimeTypeColumn: [],
    CustomLayoutShiftDiffTypeColumn: [],
    CustomLayoutPayAdjustmentTypeColumn: [],
    CustomLayoutMiscTypeColumn: [],
    CustomLayoutDefaultTypeColumn: [],
  };
}

/** Returns the values for the columns of a custom layout. */
function layoutCellsOf(card: PersonTimeCard, context: RequestContext): Partial<SummaryEmployee> {
  const { days, adjustments } = card;
  if (days.length === 0 && adjustments.length === 0) return {};
  const { regular, overtime, unpaid, away, paid, cents } = figuresOf(card);
  const isMasked = !canSeePay(context);
  const amountOf = (some: PersonTimeCard['adjustments']) => ({
    Amount: isMasked ? null : adjustmentCentsOf(some) / 100,
    AmountWithMasking: null,
    PAAmountContainMasking: isMasked,
  });
  const typeIds = uniq(adjustments.map((one) => one.PayAdjustmentID));
  const amountsByType = typeIds.map((PayAdjustmentID) => ({
    IsTotal: false,
    PayAdjustmentID,
    ...amountOf(adjustments.filter((one) => one.PayAdjustmentID === PayAdjustmentID)),
  }));
  return {
    CustomLayoutWorkTypeColumn: [
      { IsTotal: true, IsWorkType: true, PayTypeID: 0, RegDurationSecs: regular },
      { IsTotal: false, IsWorkType: true, PayTypeID: payTypes.WORK, RegDurationSecs: regular },
      { IsTotal: true, IsWorkType: false, PayTypeID: 0, TotalPaidDurationSecs: away - unpaid },
      ...timeOffTypes.map(({ id }) => {
        const seconds = sumBy(days, (day) => timeOffSecondsOf(day, id));
        const isPaid = id !== payTypes.UNPAID;
        return {
          IsTotal: false,
          IsWorkType: false,
          PayTypeID: id,
          RegDurationSecs: isPaid ? seconds : 0,
          UnpaidDurationSecs: isPaid ? 0 : seconds,
        };
      }),
    ],
    CustomLayoutOvertimeTypeColumn: [true, false].map((IsTotal) => ({
      IsTotal,
      PayTypeID: IsTotal ? 0 : payTypes.OVERTIME,
      OTDurationSecs: overtime,
    })),
    CustomLayoutPayAdjustmentTypeColumn:
      adjustments.length > 0
        ? [{ IsTotal: true, PayAdjustmentID: 0, ...amountOf(adjustments) }, ...amountsByType]
        : [],
    CustomLayoutMiscTypeColumn: Object.values(columnFigures).map((EntityID) => ({
      EntityID,
      RegularSecs: regular,
      TotalEarnings: isMasked ? null : cents / 100,
      TotalPaidSecs: paid,
      UnpaidSecs: unpaid,
    })),
  };
}

// ---- operations

export const timeCardSummaryHandlers: TimeHandlers<TimeCardSummaryOperations> = {
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA': (params, context) => {
    const { people, cardsFor } = filterTimeCards(params, context);
    const { ItemsPerPage: size, PageNumber: page } = params;
    const sortedPeople = byName(people, context.language);
    if (!params.SortAscending) sortedPeople.reverse();
    const peopleOnPage = sortedPeople.slice((page - 1) * size, page * size);
    const layout = layoutColumnsOf(context, params.CustomLayoutID);
    return {
      Employees: cardsFor(peopleOnPage).map((card) => {
        const cells = layoutCellsOf(card, context);
        // The older standard layout also shows pay adjustments.
        return {
          ...summaryOf(card, context.language),
          ...(layout ? cells : pick(cells, ['CustomLayoutPayAdjustmentTypeColumn'])),
        };
      }),
      ...sandboxOnly({ TotalEmployees: people.length }),
      CustomLayoutColumns: [...(layout ?? [])],
      HasPayAdjustmentTypes: true,
      HasForecastPolicies: context.book.people.some(hasForecastPolicy),
    };
  },
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': (params, context): GrandTotals => {
    const { people, cardsFor } = filterTimeCards(params, context);
    const cards = cardsFor(people);
    const figures = cards.map(figuresOf);
    const overtime = sumBy(figures, (one) => one.overtime);
    const timeOffTotals = timeOffTypes.map(({ id, name }) => ({
      NonWorkName: name[context.language],
      NonWorkSecs: sumBy(cards, ({ days }) => sumBy(days, (day) => timeOffSecondsOf(day, id))),
    }));
    return {
      TotalPaidHours: sumBy(figures, (one) => one.paid),
      ForecastedTotals: null,
      NonWorkTotals: sumBy(figures, (one) => one.away),
      OvertimeTotals: overtime,
      ShiftDifferentialTotals: null,
      ...sandboxOnly({
        WorkTotals: sumBy(figures, (one) => one.regular),
        UnpaidTotals: sumBy(figures, (one) => one.unpaid),
        PayAdjustmentTotals: canSeePay(context)
          ? adjustmentCentsOf(cards.flatMap(({ adjustments }) => adjustments)) / 100
          : null,
      }),
      NonWorkDetails: timeOffTotals.filter(({ NonWorkSecs }) => NonWorkSecs > 0),
      OverTimeDetails:
        overtime > 0
          ? [{ OTName: { en: 'Overtime', es: 'Horas extra' }[context.language], OTSecs: overtime }]
          : null,
      ShiftDifferentialDetails: null,
    };
  },
  ...summaryInsightHandlers,
  ...cardApprovalHandlers,

  GET_TIME_CARD_PAY_PERIOD_DATE_RANGE: ({ referenceDate, dateNavigation: navigation }, context) => {
    const book = bookForAdmin(context);
    const period = payPeriodOn(dayIn(referenceDate), book);
    if (navigation === dateNavigation.PREVIOUS)
      return payPeriodOn(addDays(dayIn(period.FromDate), -1), book);
    if (navigation === dateNavigation.NEXT)
      return payPeriodOn(addDays(dayIn(period.ToDate), 1), book);
    return period;
  },
};
