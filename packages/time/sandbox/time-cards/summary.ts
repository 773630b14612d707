import { addDays } from '@vandrel/core/day';
import { ours } from '@vandrel/sandbox/area';
import type { World } from '@vandrel/sandbox/world';
import { pick, sumBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import type { GrandTotals, SummaryEmployee, TimeCardSummaryOperations } from '../../src/operations/time-card-summary';
import type { TimeHandlers, Who } from '../handlers';
import { bookFor, byName, seesPay } from '../people/administrators';
import { payPeriodOn } from '../settings';
import { timeOffTypes } from '../time-off/ledger';
import { cardApprovals } from './approving';
import { cardsAsked } from './asked';
import { type Card, exceptionsOf, figuresOf, judged, openAdjustments, ownApprovals, secondsOff, stampOf } from './cards';
import { hasForecastPolicy } from './forecasts';
import { summaryInsights } from './insights';
import { layoutOf } from './layouts';
import { missesPunch } from './worked-stretches';

function summaryOf(card: Card, who: Who): SummaryEmployee {
  const { book, language } = who;
  const { person, days, adjustments } = card;
  const { regular, overtime, unpaid, paid } = figuresOf(card, book);
  const own = ownApprovals(card, book);
  const managers = judged(card, book);
  const flag = (is: boolean) => (days.length > 0 ? is : null);
  const open = openAdjustments(card, book).length;
  const ofAdjustments = (is: boolean) => (adjustments.length > 0 ? is : null);
  const isApprovedByPerson = adjustments.some(({ EmpApproved }) => EmpApproved);
  return {
    ...book.nameOf(person),
    HashCode: stampOf(card, book),
    SumShiftRegSecs: regular,
    SumShiftUnpaidSecs: unpaid,
    SumShiftOTSecs: overtime,
    SumShiftTotalPaidSecs: paid,
    EmpApprovalIn: flag(own.some),
    EmpApprovalOut: flag(own.some),
    EmpUnapprovalIn: flag(own.missing),
    EmpUnapprovalOut: flag(own.missing),
    EmployeePayAdjustmentsApprovalStatus: ofAdjustments(isApprovedByPerson),
    EmployeePayAdjustmentsUnapprovalStatus: ofAdjustments(adjustments.some(({ EmpApproved }) => !EmpApproved)),
    ...ours({ MgrApprovalIn: flag(managers.approved.length > 0) }),
    MgrUnapprovalIn: flag(managers.open.length > 0),
    ManagerPayAdjustmentsApprovalStatus: ofAdjustments(open === 0),
    MissingPunchCount: days.filter(missesPunch).length,
    Exceptions: exceptionsOf(person, days, book, language),
    CustomLayoutWorkTypeColumn: [],
    CustomLayoutOvertimeTypeColumn: [],
    CustomLayoutShiftDiffTypeColumn: [],
    CustomLayoutPayAdjustmentTypeColumn: [],
    CustomLayoutMiscTypeColumn: [],
    CustomLayoutDefaultTypeColumn: [],
  };
}

const centsOf = (adjustments: Card['adjustments']) => sumBy(adjustments, ({ Amount }) => Math.round((Amount ?? 0) * 100));

/** What the columns of a custom layout are filled from. */
function cellsOf(card: Card, who: Who): Partial<SummaryEmployee> {
  const { days, adjustments } = card;
  if (days.length === 0 && adjustments.length === 0) return {};
  const { regular, overtime, unpaid, away, paid, cents } = figuresOf(card, who.book);
  const isMasked = !seesPay(who);
  const amount = (PayAdjustmentID: number, IsTotal: boolean) => {
    const some = adjustments.filter((one) => IsTotal || one.PayAdjustmentID === PayAdjustmentID);
    const Amount = isMasked ? null : centsOf(some) / 100;
    return { IsTotal, PayAdjustmentID, Amount, AmountWithMasking: null, PAAmountContainMasking: isMasked };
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
    CustomLayoutPayAdjustmentTypeColumn: adjustments.length > 0 ? [amount(0, true), ...kinds.map((kind) => amount(kind, false))] : [],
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

export const timeCardSummary = (world: World): TimeHandlers<TimeCardSummaryOperations> => {
  return {
    'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA': (asked, who) => {
      const { people, cards } = cardsAsked(asked, who, world);
      const { ItemsPerPage: size, PageNumber: page } = asked;
      const inOrder = byName(people, who.language);
      const part = (asked.SortAscending ? inOrder : inOrder.reverse()).slice((page - 1) * size, page * size);
      const layout = layoutOf(who, asked.CustomLayoutID);
      return {
        Employees: cards(part).map((card) => {
          const cells = cellsOf(card, who);
          // Pay adjustments stand in the older standard layout, too.
          return { ...summaryOf(card, who), ...(layout ? cells : pick(cells, ['CustomLayoutPayAdjustmentTypeColumn'])) };
        }),
        ...ours({ TotalEmployees: people.length }),
        CustomLayoutColumns: [...(layout ?? [])],
        HasPayAdjustmentTypes: true,
        HasForecastPolicies: who.book.people.some(hasForecastPolicy),
      };
    },
    'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': (asked, who): GrandTotals => {
      const { book, people, cards } = cardsAsked(asked, who, world);
      const all = cards(people);
      const figures = all.map((card) => figuresOf(card, book));
      const overtime = sumBy(figures, (one) => one.overtime);
      const away = timeOffTypes.map(({ id, name }) => ({
        NonWorkName: name[who.language],
        NonWorkSecs: sumBy(all, ({ days }) => sumBy(days, (day) => secondsOff(day, id))),
      }));
      return {
        ...ours({ WorkTotals: sumBy(figures, (one) => one.regular) }),
        TotalPaidHours: sumBy(figures, (one) => one.paid),
        ForecastedTotals: null,
        NonWorkTotals: sumBy(figures, (one) => one.away),
        OvertimeTotals: overtime,
        ShiftDifferentialTotals: null,
        ...ours({
          UnpaidTotals: sumBy(figures, (one) => one.unpaid),
          PayAdjustmentTotals: seesPay(who) ? centsOf(all.flatMap(({ adjustments }) => adjustments)) / 100 : null,
        }),
        NonWorkDetails: away.filter(({ NonWorkSecs }) => NonWorkSecs > 0),
        OverTimeDetails: overtime > 0 ? [{ OTName: { en: 'Overtime', es: 'Horas extra' }[who.language], OTSecs: overtime }] : null,
        ShiftDifferentialDetails: null,
      };
    },
    ...summaryInsights(world),
    ...cardApprovals(world),

    GET_TIME_CARD_PAY_PERIOD_DATE_RANGE: ({ referenceDate, dateNavigation }, who) => {
      const { company } = bookFor(who);
      const present = payPeriodOn(referenceDate.slice(0, 10), company, world);
      const day = { [-1]: addDays(present.FromDate!.slice(0, 10), -1), 1: addDays(present.ToDate!.slice(0, 10), 1) }[dateNavigation];
      return day ? payPeriodOn(day, company, world) : present;
    },
  };
};
