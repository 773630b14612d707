import { addDays } from '@vandrel/core/day';
import { ours } from '@vandrel/sandbox/area';
import type { Person, World } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { type EmployeeFilterType, employeeFilterTypes, payTypes, statusCodes } from '../src/codes/codes';
import type {
  ApprovalRequest,
  ApprovalStatus,
  GrandTotals,
  SummaryEmployee,
  SummaryPeople,
  SummaryRange,
  TimeCardSummaryOperations,
} from '../src/operations/time-card-summary';
import { bookFor, byName, judgeOf, peopleFor, roleOf, seesPay } from './administrators';
import { approvedAdjustments, canBeApproved, judge } from './approvals';
import {
  type Card,
  cardsOf,
  exceptionsOf,
  figuresOf,
  hasException,
  isUnapproved,
  judged,
  openAdjustments,
  ownApprovals,
  secondsOff,
  stampOf,
  stampOfEntries,
} from './cards';
import { rangeAsked, refuse, type TimeHandlers, type Who } from './handlers';
import { userIdOf } from './schedule';
import { isShut, payPeriodOn } from './settings';
import { peopleAsked } from './status-board';
import { summaryInsights } from './summary-insights';
import { hasStatus, layoutOf } from './time-card-filters';
import { timeOffTypes } from './time-off-ledger';
import { entriesOf, missesPunch } from './worked-stretches';

const { WITHDATA, WITHOUTDATA, EMPLOYEESWITHMISSINGPUNCHES, EMPLOYEESWITHEXCEPTIONS, HOMEORG, CUSTOMFILTER, EMPLOYEESTATUS, UNAPPROVED } =
  employeeFilterTypes;

function summaryOf(card: Card, who: Who): SummaryEmployee {
  const { book, language } = who;
  const { person, days, adjustments } = card;
  const { regular, overtime, unpaid, paid } = figuresOf(card, book);
  const [own, managers] = [ownApprovals(card, book), judged(card, book)];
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

/** What the columns of a custom layout are filled from. */
function cellsOf(card: Card, who: Who): Partial<SummaryEmployee> {
  const { days, adjustments } = card;
  if (days.length === 0 && adjustments.length === 0) return {};
  const { regular, overtime, unpaid, away, paid, cents } = figuresOf(card, who.book);
  const isMasked = !seesPay(who);
  const amount = (PayAdjustmentID: number, IsTotal: boolean) => {
    const some = adjustments.filter((one) => IsTotal || one.PayAdjustmentID === PayAdjustmentID);
    const Amount = isMasked ? null : sumBy(some, (one) => Math.round((one.Amount ?? 0) * 100)) / 100;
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
  /** Whom somebody looks for, and of them those whose card is as they want it. */
  const narrowed = (asked: SummaryRange & SummaryPeople & { UserSearchString: string }, who: Who) => {
    const book = bookFor(who);
    const [from, to] = rangeAsked(who, asked.FromDate, asked.ToDate);
    const counts = (type: EmployeeFilterType) => asked.EmployeeFilterTypes.includes(type);
    const included = new Set(asked.IncludedEmployeesUserIds);
    const people = peopleAsked(who, {
      UserSearchString: asked.UserSearchString,
      LLDetailIDs: counts(HOMEORG) ? asked.SelectedOrgFilterIds : [],
      CustomFilterIDs: counts(CUSTOMFILTER) ? [asked.EmployeeCustomFilterId] : [],
    }).filter(
      (person) =>
        (included.size === 0 || included.has(userIdOf(person))) &&
        (!counts(EMPLOYEESTATUS) || hasStatus(person, asked.SelectedEmployeeStatusFilterIds)),
    );
    const cards = (of: readonly Person[]) => cardsOf(of, from, to, book, world);
    const tests: ((card: Card) => boolean)[] = [
      ...(counts(EMPLOYEESWITHMISSINGPUNCHES) ? [({ days }: Card) => days.some(missesPunch)] : []),
      ...(counts(EMPLOYEESWITHEXCEPTIONS) ? [({ days }: Card) => days.some(hasException)] : []),
      ...(counts(UNAPPROVED) ? [(card: Card) => isUnapproved(card, who)] : []),
      ...(counts(WITHDATA) === counts(WITHOUTDATA) ? [] : [({ days }: Card) => days.length > 0 === counts(WITHDATA)]),
    ];
    const found =
      tests.length === 0
        ? people
        : cards(people)
            .filter((card) => tests.every((test) => test(card)))
            .map(({ person }) => person);
    return { book, people: found, cards };
  };

  return {
    'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA': (asked, who) => {
      const { people, cards } = narrowed(asked, who);
      const { ItemsPerPage: size, PageNumber: page } = asked;
      const inOrder = byName(people, who.language);
      const part = (asked.SortAscending ? inOrder : inOrder.reverse()).slice((page - 1) * size, page * size);
      const layout = layoutOf(who, asked.CustomLayoutID);
      return {
        Employees: cards(part).map((card) => ({ ...summaryOf(card, who), ...(layout && cellsOf(card, who)) })),
        ...ours({ TotalEmployees: people.length }),
        CustomLayoutColumns: [...(layout ?? [])],
        HasPayAdjustmentTypes: true,
        HasForecastPolicies: false,
      };
    },
    'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': (asked, who): GrandTotals => {
      const { book, people, cards } = narrowed(asked, who);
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
        NonWorkDetails: away.filter(({ NonWorkSecs }) => NonWorkSecs > 0),
        OverTimeDetails: overtime > 0 ? [{ OTName: { en: 'Overtime', es: 'Horas extra' }[who.language], OTSecs: overtime }] : null,
        ShiftDifferentialDetails: null,
      };
    },
    ...summaryInsights(world),

    'ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE': (_, who) => ({
      ManagerApprovalRole: bookFor(who) && roleOf(who),
      GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted: 0,
    }),
    'ADMIN.TIMETRACK.TIMECARD.APPROVE': (request, who) => {
      const book = bookFor(who);
      const role = roleOf(who);
      if (role < 0 || request.managerApprovalRole !== role) refuse(statusCodes.ACCESS_DENIED);
      const from = request.fromDateNoTZ.slice(0, 10);
      const to = request.toDateNoTZ.slice(0, 10);
      const people = peopleFor(who).filter((person) => userIdOf(person) in request.empIdAndHashDict);
      const statuses = Object.keys(request.empIdAndHashDict).map((id) => [id, 'FAILED'] as [string, ApprovalStatus]);
      const done = cardsOf(people, from, to, book, world).map((card) => [`${userIdOf(card.person)}`, approve(card, request, who)] as const);
      return { UserStatuses: Object.fromEntries([...statuses, ...done]) };
    },
    GET_TIME_CARD_PAY_PERIOD_DATE_RANGE: ({ referenceDate, dateNavigation }, who) => {
      const { company } = bookFor(who);
      const present = payPeriodOn(referenceDate.slice(0, 10), company, world);
      const day = { [-1]: addDays(present.FromDate.slice(0, 10), -1), 1: addDays(present.ToDate.slice(0, 10), 1) }[dateNavigation];
      return day ? payPeriodOn(day, company, world) : present;
    },
  };
};

function approve(card: Card, request: ApprovalRequest, who: Who): ApprovalStatus {
  const { empIdAndHashDict, approveActions, timeSlicePostsToProcess: ids } = request;
  const { book } = who;
  const { person, adjustments, days, locks } = card;
  const isApproved = !approveActions.includes('UNAPPROVE_TIMECARD');
  const judgement = { ...judgeOf(who), isApproved };
  const stamp = empIdAndHashDict[userIdOf(person)];
  if (ids) {
    const [day] = days;
    const entries = day ? entriesOf(day, person, book).filter(({ id }) => ids.includes(id)) : [];
    if (!day || entries.length < ids.length || stamp !== stampOfEntries(entries, day, card, book)) return 'FAILED_HASH_CHECK';
    if (isShut(day.day, locks, true)) return 'FAILED';
    const able = entries.filter(canBeApproved);
    for (const entry of able) judge(person, book, entry, judgement);
    return able.length < entries.length ? 'MISSINGPUNCHES' : 'COMPLETE';
  }
  if (stamp !== stampOf(card, book)) return 'FAILED_HASH_CHECK';
  if (approveActions.includes('APPROVE_PAY_ADJUSTMENT'))
    for (const one of adjustments) approvedAdjustments(person, book).add(one.PayAdjustmentDataID);
  if (isApproved && !approveActions.includes('APPROVE_TIMECARD')) return 'COMPLETE';
  const { open, approved } = judged(card, book);
  const meant = isApproved ? open : approved.filter(({ day }) => !isShut(day, locks, true));
  for (const day of meant) if (!missesPunch(day)) for (const entry of entriesOf(day, person, book)) judge(person, book, entry, judgement);
  return isApproved && open.some(missesPunch) ? 'MISSINGPUNCHES' : 'COMPLETE';
}
