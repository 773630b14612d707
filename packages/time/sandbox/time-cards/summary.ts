import { addDays } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import { pick, sumBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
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
  cardHashOf,
  centsOf,
  daysByApproval,
  exceptionsOf,
  figuresOf,
  openAdjustments,
  ownApprovals,
  type PersonTimeCard,
  secondsOff,
} from './cards';
import { filterTimeCards } from './filter-time-cards';
import { hasForecastPolicy } from './forecasts';
import { summaryInsightHandlers } from './insights';
import { layoutColumnsOf } from './layouts';
import { hasMissingPunch } from './worked-stretches';

function summaryOf(card: PersonTimeCard, language: RequestContext['language']): SummaryEmployee {
  const { book, person, days, adjustments } = card;
  const { regular, overtime, unpaid, paid } = figuresOf(card);
  const own = ownApprovals(card);
  const managers = daysByApproval(card);
  // `null` if there is nothing to approve.
  const ofDays = (is: boolean) => (days.length > 0 ? is : null);
  const ofAdjustments = (is: boolean) => (adjustments.length > 0 ? is : null);
  return {
    ...book.nameOf(person),
    HashCode: cardHashOf(card),
    SumShiftRegSecs: regular,
    SumShiftUnpaidSecs: unpaid,
    SumShiftOTSecs: overtime,
    SumShiftTotalPaidSecs: paid,
    EmpApprovalIn: ofDays(own.some),
    EmpApprovalOut: ofDays(own.some),
    EmpUnapprovalIn: ofDays(own.missing),
    EmpUnapprovalOut: ofDays(own.missing),
    EmployeePayAdjustmentsApprovalStatus: ofAdjustments(
      adjustments.some(({ EmpApproved }) => EmpApproved),
    ),
    EmployeePayAdjustmentsUnapprovalStatus: ofAdjustments(
      adjustments.some(({ EmpApproved }) => !EmpApproved),
    ),
    ...sandboxOnly({ MgrApprovalIn: ofDays(managers.approved.length > 0) }),
    MgrUnapprovalIn: ofDays(managers.open.length > 0),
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
function cellsOf(card: PersonTimeCard, who: RequestContext): Partial<SummaryEmployee> {
  const { days, adjustments } = card;
  if (days.length === 0 && adjustments.length === 0) return {};
  const { regular, overtime, unpaid, away, paid, cents } = figuresOf(card);
  const isMasked = !canSeePay(who);
  const amount = (PayAdjustmentID: number, IsTotal: boolean) => {
    const some = adjustments.filter((one) => IsTotal || one.PayAdjustmentID === PayAdjustmentID);
    const Amount = isMasked ? null : centsOf(some) / 100;
    return {
      IsTotal,
      PayAdjustmentID,
      Amount,
      AmountWithMasking: null,
      PAAmountContainMasking: isMasked,
    };
  };
  const kinds = [...new Set(adjustments.map((one) => one.PayAdjustmentID))];
  return {
    CustomLayoutWorkTypeColumn: [
      { IsTotal: true, IsWorkType: true, PayTypeID: 0, RegDurationSecs: regular },
      { IsTotal: false, IsWorkType: true, PayTypeID: payTypes.WORK, RegDurationSecs: regular },
      { IsTotal: true, IsWorkType: false, PayTypeID: 0, TotalPaidDurationSecs: away - unpaid },
      ...timeOffTypes.map(({ id }) => {
        const seconds = sumBy(days, (day) => secondsOff(day, id));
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
      adjustments.length > 0 ? [amount(0, true), ...kinds.map((kind) => amount(kind, false))] : [],
    CustomLayoutMiscTypeColumn: ['1', '2', '3', '4'].map((EntityID) => ({
      EntityID,
      RegularSecs: regular,
      TotalEarnings: isMasked ? null : cents / 100,
      TotalPaidSecs: paid,
      UnpaidSecs: unpaid,
    })),
  };
}

// ---- operations

export const timeCardSummary: TimeHandlers<TimeCardSummaryOperations> = {
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA': (asked, who) => {
    const { people, cards } = filterTimeCards(asked, who);
    const { ItemsPerPage: size, PageNumber: page } = asked;
    const inOrder = byName(people, who.language);
    const part = (asked.SortAscending ? inOrder : inOrder.reverse()).slice(
      (page - 1) * size,
      page * size,
    );
    const layout = layoutColumnsOf(who, asked.CustomLayoutID);
    return {
      Employees: cards(part).map((card) => {
        const cells = cellsOf(card, who);
        // The older standard layout also shows pay adjustments.
        return {
          ...summaryOf(card, who.language),
          ...(layout ? cells : pick(cells, ['CustomLayoutPayAdjustmentTypeColumn'])),
        };
      }),
      ...sandboxOnly({ TotalEmployees: people.length }),
      CustomLayoutColumns: [...(layout ?? [])],
      HasPayAdjustmentTypes: true,
      HasForecastPolicies: who.book.people.some(hasForecastPolicy),
    };
  },
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': (asked, who): GrandTotals => {
    const { people, cards } = filterTimeCards(asked, who);
    const all = cards(people);
    const figures = all.map(figuresOf);
    const overtime = sumBy(figures, (one) => one.overtime);
    const away = timeOffTypes.map(({ id, name }) => ({
      NonWorkName: name[who.language],
      NonWorkSecs: sumBy(all, ({ days }) => sumBy(days, (day) => secondsOff(day, id))),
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
        PayAdjustmentTotals: canSeePay(who)
          ? centsOf(all.flatMap(({ adjustments }) => adjustments)) / 100
          : null,
      }),
      NonWorkDetails: away.filter(({ NonWorkSecs }) => NonWorkSecs > 0),
      OverTimeDetails:
        overtime > 0
          ? [{ OTName: { en: 'Overtime', es: 'Horas extra' }[who.language], OTSecs: overtime }]
          : null,
      ShiftDifferentialDetails: null,
    };
  },
  ...summaryInsightHandlers,
  ...cardApprovalHandlers,

  GET_TIME_CARD_PAY_PERIOD_DATE_RANGE: ({ referenceDate, dateNavigation }, who) => {
    const book = bookForAdmin(who);
    const present = payPeriodOn(dayIn(referenceDate), book);
    const day = {
      [-1]: addDays(dayIn(present.FromDate), -1),
      1: addDays(dayIn(present.ToDate), 1),
    }[dateNavigation];
    return day ? payPeriodOn(day, book) : present;
  },
};
