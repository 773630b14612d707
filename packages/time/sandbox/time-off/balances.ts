import { addDays, addMonths, type Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { partition, sumBy } from 'es-toolkit';
import { statusCodes } from '../../src/codes/codes';
import type { Seconds } from '../../src/records/records';
import { unsetDate } from '../../src/schedule/schedule';
import {
  type AccrualType,
  type AdminTimeOffAccrual,
  type AdminTimeOffOperations,
  type BalanceAdjustmentChange,
  type PauseChange,
  type TimeOffPolicyAssignment,
  unlimitedBalance,
} from '../../src/time-off/time-off';
import {
  decline,
  type RequestContext,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { canSeePay, personFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { scheduleOf } from '../schedules/usual';
import { payPeriodOn } from '../settings';
import { refuseAsDecided } from '../tasks/answers';
import { dayIn, midnight } from '../wall-clock';
import {
  type AccrualPause,
  accountOf,
  assignmentOn,
  type KeptAdjustment,
  type PolicyAssignment,
  withAssignment,
} from './accounts';
import { isDay } from './admin';
import { type LedgerEntry, policies, type TimeOffPolicy, type TimeOffType } from './ledger';
import { buyoutOf, policyIdsOf } from './own';

const hour = 3600;
/**
 * The history of a balance includes the next 31 days. Days off that are planned later are included
 * as well.
 */
const ahead = 31;

const texts = {
  order: { en: 'A pause ends before it starts.', es: 'Una pausa termina antes de empezar.' },
  date: { en: 'Enter a day that has balances.', es: 'Ingrese un día en el que haya saldos.' },
  hours: { en: 'Enter the hours.', es: 'Ingrese las horas.' },
  months: { en: 'Enter a whole number of months.', es: 'Ingrese meses completos.' },
} as const;

function personOf(who: RequestContext, userId: number, right: 'view' | 'edit'): Person {
  mustHave(who, 'TIMEOFF_TAB', right);
  return personFor(who, userId);
}
const typeOf = (who: RequestContext, person: Person, id: number): TimeOffType =>
  who.book.timeOff.typesOf(person, who.book.today).find((type) => type.id === id) ??
  refuse(statusCodes.INVALID_REQUEST);
const accountFor = ({ book }: RequestContext, { weid }: Person) => accountOf(book, weid);

// ---- the ledger

function ledgerFor(person: Person, type: TimeOffType, who: RequestContext): LedgerEntry[] {
  const { timeOff, today } = who.book;
  const { adjustments, pauses } = accountFor(who, person);
  const planned = [
    ...adjustments.filter((one) => one.type === type.id).map(({ day }) => day),
    ...pauses.filter((one) => one.type === type.id).map(({ from }) => from),
    ...timeOff
      .requestsOf(person)
      .flatMap((request) => (request.type === type ? request.days.map(({ day }) => day) : [])),
  ];
  return timeOff.ledger(person, type, [addDays(today, ahead), ...planned].sort().at(-1)!, false);
}

const isChangeable = (action: AccrualType) => action === 'ADJUSTMENT' || action === 'ANCHORPOINT';

function lineOf(
  { day, action, seconds, balance, id = 0, note = '', until }: LedgerEntry,
  type: TimeOffType,
  anchors: readonly Day[],
) {
  const isPause = action === 'PAUSE';
  const own = anchors.includes(day) ? 'ADJUSTMENTWITHANCHORPOINT' : 'MANUALADJUSTMENT';
  return {
    ActionType: action,
    PayTypeID: type.id,
    ApplyToDateTime: midnight(day),
    DurationSecs: seconds,
    AvailableSecs: balance,
    Notes: note,
    TimeOffDataID: isChangeable(action) ? id : 0,
    TimeOffPausedUserID: isPause ? id : 0,
    // A payout can only be changed through its request.
    ...(action === 'ADJUSTMENT' && { AdjustmentType: id ? own : 'OVERRIDE' }),
    ...(until && { PausedUntil: midnight(until) }),
  } satisfies AdminTimeOffAccrual;
}

/** Returns the totals since the last anchor point. The anchor point's balance counts as granted. */
function totalsOf(ledger: readonly LedgerEntry[]) {
  const lines = ledger.slice(
    Math.max(
      0,
      ledger.findLastIndex(({ action }) => action === 'ANCHORPOINT'),
    ),
  );
  const sum = (...actions: AccrualType[]): Seconds =>
    sumBy(lines, ({ action, seconds }) => (actions.includes(action) ? seconds : 0));
  return {
    TotalAccrued: sum('ACCRUAL', 'ADDEDACCRUALS'),
    TotalGranted: sum('GRANTED', 'ANCHORPOINT'),
    TotalAdjusted: sum('ADJUSTMENT', 'ROLLOVER', 'ROLLOVERTRANSFERIN', 'ROLLOVERTRANSFEROUT'),
    TotalUsed: Math.abs(sum('USED')),
  };
}

/** Returns the day from which the employee earns more, because of their length of service. */
function nextTierOf(who: RequestContext, person: Person, type: TimeOffType): string {
  const { timeOff, today } = who.book;
  const earned = timeOff.earnedOn(person, type, today);
  const months = typeof earned === 'object' ? earned.later?.months : undefined;
  const hired = timeOff.hiredOn(person);
  const day = months && hired ? addMonths(hired, months - accountFor(who, person).moreService) : '';
  return day > today ? midnight(day) : unsetDate;
}

// ---- changes

function changeAdjustments(
  who: RequestContext,
  person: Person,
  changes: readonly BalanceAdjustmentChange[],
): KeptAdjustment[] {
  const { book } = who;
  const [changeable, others] = partition(accountFor(who, person).adjustments, ({ action }) =>
    isChangeable(action),
  );
  const stored = new Map(changeable.map((one) => [one.id, one]));
  for (const {
    ActionType,
    TimeOffDataID,
    PayTypeID,
    ApplyToDate,
    DurationSecs,
    IsAnchorPoint,
    Notes,
  } of changes) {
    if (ActionType !== 'INSERT' && !stored.has(TimeOffDataID)) refuseAsDecided();
    if (ActionType === 'DELETE') {
      stored.delete(TimeOffDataID);
      continue;
    }
    const earliest = IsAnchorPoint ? addDays(book.timeOff.since, 1) : book.timeOff.since;
    if (!isDay(ApplyToDate) || ApplyToDate < earliest) decline(who, texts.date);
    if (!Number.isFinite(DurationSecs) || (DurationSecs === 0 && !IsAnchorPoint))
      decline(who, texts.hours);
    const id = ActionType === 'INSERT' ? book.newId() : TimeOffDataID;
    const action = IsAnchorPoint ? 'ANCHORPOINT' : 'ADJUSTMENT';
    stored.set(id, {
      id,
      type: typeOf(who, person, PayTypeID).id,
      day: ApplyToDate,
      seconds: DurationSecs,
      note: Notes,
      action,
    });
  }
  return [...others, ...stored.values()];
}

function changePauses(
  who: RequestContext,
  person: Person,
  changes: readonly PauseChange[],
): AccrualPause[] {
  const stored = new Map(accountFor(who, person).pauses.map((one) => [one.id, one]));
  for (const { TimeOffPausedUserID, PayTypeID, FromDate: from, ToDate: to, IsRemoved } of changes) {
    if (TimeOffPausedUserID > 0 && !stored.has(TimeOffPausedUserID)) refuseAsDecided();
    stored.delete(TimeOffPausedUserID);
    if (IsRemoved) continue;
    if (!isDay(from) || !isDay(to) || from > to) decline(who, texts.order);
    const id = TimeOffPausedUserID || who.book.newId();
    stored.set(id, { id, type: typeOf(who, person, PayTypeID).id, from, to });
  }
  return [...stored.values()];
}

const policyRecord = ({ id, name }: TimeOffPolicy) => ({
  TimeOffPolicyID: id,
  TimeOffPolicyName: name,
});
const assignmentRecord = ({ policy, from }: PolicyAssignment): TimeOffPolicyAssignment => ({
  ...policyRecord(policy),
  EffectiveDate: midnight(from),
});
function assignmentAsked(
  who: RequestContext,
  { TimeOffPolicyID, EffectiveDate }: { TimeOffPolicyID: number; EffectiveDate: Day },
): PolicyAssignment {
  if (!isDay(EffectiveDate)) decline(who, texts.date);
  return {
    policy:
      policies.find(({ id }) => id === TimeOffPolicyID) ?? refuse(statusCodes.INVALID_REQUEST),
    from: EffectiveDate,
  };
}

type Mine = {
  [Name in keyof AdminTimeOffOperations as Name extends
    | `ADMIN.TIMEOFFADMIN.TIMEOFF${'BALANCE' | 'ACCRUAL' | 'POLICY'}.${string}`
    | `ADMIN.TIMEOFF.${'SAVE_ADJUSTMENTS' | 'SAVE_PAUSES' | 'GET_POLICY_HISTORY' | 'UNASSIGN_POLICY'}`
    ? Name
    : never]: AdminTimeOffOperations[Name];
};

export const timeOffBalanceHandlers: TimeHandlers<Mine> = {
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES': ({ TLRUserID }, who) => {
    const person = personOf(who, TLRUserID, 'view');
    const { timeOff, today, company } = who.book;
    return {
      ...successEnvelope,
      TimeOffBalances: timeOff.typesOf(person, today).map((type) => ({
        PayTypeID: type.id,
        PayTypeName: type.name[who.language],
        CurrentAvailableSecs: timeOff.balance(person, type, today, false),
      })),
      DefaultTimeOffStartTime: `${today}T${scheduleOf(person, company)?.start ?? '09:00'}:00`,
      ...sandboxOnly({ MinAnchorPointDate: midnight(timeOff.since) }),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCE_DETAILS': (
    { TLRUserID, PayTypeID },
    who,
  ) => {
    const person = personOf(who, TLRUserID, 'view');
    const type = typeOf(who, person, PayTypeID);
    const { timeOff, today } = who.book;
    const CurrentBalance = timeOff.balance(person, type, today, false);
    const owed = type.mostNegative ?? 0;
    return {
      ...successEnvelope,
      ...totalsOf(timeOff.ledger(person, type, today, false)),
      CurrentBalance,
      DisplayUsableBalance: owed > 0 && CurrentBalance !== unlimitedBalance,
      UsableSecs: CurrentBalance === unlimitedBalance ? CurrentBalance : CurrentBalance + owed,
      NextTierChangeDate: nextTierOf(who, person, type),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT': ({ TLRUserID }, who) => {
    const person = personOf(who, TLRUserID, 'view');
    const { book, language } = who;
    const types = book.timeOff.typesOf(person, book.today).filter((type) => type.canBePaidOut);
    const counted = types.filter(
      (type) => book.timeOff.earnedOn(person, type, book.today) !== 'unlimited',
    );
    const percent = book.timeOff.policyOf(person, book.today)?.mostPaidOut?.percent ?? 0;
    return {
      ...successEnvelope,
      HourlyPayRate:
        counted[0] && canSeePay(who) ? buyoutOf(person, book, counted[0]).EmployeePayRate : 0,
      PayTypes: counted.map((type) => ({
        PayTypeID: type.id,
        PayTypeName: type.name[language],
        CurrentAvailableSecs: book.timeOff.balance(person, type, book.today, false),
        TimeOffPolicyDetailID: policyIdsOf(type, person, book).TimeOffPolicyDetailID,
        PayAdjustmentID: 0,
        BuyOutApplyToDateType: 'End',
        BuyOutType: percent ? 'Percentage' : 'Hours',
        MaxPercentageBuyout: percent,
        MaxHoursBuyout: percent ? 0 : buyoutOf(person, book, type).AvailableBuyoutBalance! / hour,
      })),
    };
  },
  // Nothing to do here, as balances are always calculated from their history.
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.RECALCULATE_TIME_OFF_BALANCE': (
    { TLRUserID, PayTypeID, RecalculateFrom },
    who,
  ) => {
    typeOf(who, personOf(who, TLRUserID, 'edit'), PayTypeID);
    return isDay(RecalculateFrom) && RecalculateFrom <= who.book.today
      ? successEnvelope
      : decline(who, texts.date);
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA': (
    { TLRUserID, PayTypeID, TimeOffAccrualTypes },
    who,
  ) => {
    const person = personOf(who, TLRUserID, 'view');
    const type = typeOf(who, person, PayTypeID);
    const ledger = ledgerFor(person, type, who);
    const anchors = ledger.flatMap(({ action, day }) => (action === 'ANCHORPOINT' ? day : []));
    return {
      ...successEnvelope,
      TimeOffAccruals: ledger
        .filter(
          ({ action }) => TimeOffAccrualTypes.length === 0 || TimeOffAccrualTypes.includes(action),
        )
        .map((entry) => lineOf(entry, type, anchors))
        .reverse(),
    };
  },
  'ADMIN.TIMEOFF.SAVE_ADJUSTMENTS': ({ TLRUserID, Adjustments }, who) => {
    const person = personOf(who, TLRUserID, 'edit');
    accountFor(who, person).adjustments = changeAdjustments(who, person, Adjustments);
    return successEnvelope;
  },
  'ADMIN.TIMEOFF.SAVE_PAUSES': ({ TLRUserID, Pauses }, who) => {
    const person = personOf(who, TLRUserID, 'edit');
    accountFor(who, person).pauses = changePauses(who, person, Pauses);
    return successEnvelope;
  },

  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_ACTIVE_TIME_OFF_POLICIES': (_, who) => {
    mustHave(who, 'TIMEOFF_TAB', 'view');
    return { ...successEnvelope, TimeOffPolicyList: policies.map(policyRecord) };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN': (asked, who) => {
    const account = accountFor(who, personOf(who, asked.TLRUserID, 'edit'));
    const added = assignmentAsked(who, asked);
    return {
      ...successEnvelope,
      IsFuturePolicyAssignmentExist: account.assignments.some(({ from }) => from > added.from),
      RetainAssignmentData: withAssignment(account, added, true).map(assignmentRecord),
      RemoveAssignmentData: withAssignment(account, added, false).map(assignmentRecord),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY': (
    { KeepFutureAssignFlag, ...asked },
    who,
  ) => {
    const account = accountFor(who, personOf(who, asked.TLRUserID, 'edit'));
    const added = assignmentAsked(who, asked);
    if (
      KeepFutureAssignFlag === undefined &&
      account.assignments.some(({ from }) => from > added.from)
    )
      return { ...successEnvelope, assignStatus: 'TimeOffPolicyOverlapValidationFailure' };
    account.assignments = withAssignment(account, added, KeepFutureAssignFlag ?? true);
    return { ...successEnvelope, assignStatus: 'TimeOffPolicyAssignSuccess' };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY': ({ TLRUserID }, who) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'view');
    return {
      ...successEnvelope,
      TimeOffPolicyID:
        who.book.timeOff.policyOf(personFor(who, TLRUserID), who.book.today)?.id ?? 0,
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL': ({ TLRUserID }, who) => {
    const person = personOf(who, TLRUserID, 'view');
    const account = accountFor(who, person);
    const assignment = assignmentOn(account, who.book.today);
    return {
      ...successEnvelope,
      ...(assignment
        ? assignmentRecord(assignment)
        : { TimeOffPolicyID: 0, TimeOffPolicyName: '', EffectiveDate: unsetDate }),
      AccrualStartDate: account.accrualStart ? midnight(account.accrualStart) : unsetDate,
      LengthOfService: who.book.timeOff.serviceOf(person, who.book.today),
      AdditionalMonthsOfService: account.moreService,
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.UPDATE_EMPLOYEE_TIME_OFF_ACCRUALS_DATA': (asked, who) => {
    const account = accountFor(who, personOf(who, asked.TLRUserID, 'edit'));
    const { AccrualsStartDate, AdditionalMonthsOfService } = asked;
    if (AccrualsStartDate && !isDay(AccrualsStartDate)) decline(who, texts.date);
    if (!Number.isInteger(AdditionalMonthsOfService) || AdditionalMonthsOfService < 0)
      decline(who, texts.months);
    Object.assign(account, {
      accrualStart: AccrualsStartDate || undefined,
      moreService: AdditionalMonthsOfService,
    });
    return successEnvelope;
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_ACTIVE_TIMEOFFPOLICY_PAYTYPES': (
    { TLRUserID },
    who,
  ) => ({
    ...successEnvelope,
    PayTypes: who.book.timeOff
      .typesOf(personOf(who, TLRUserID, 'view'), who.book.today)
      .map(({ id, name }) => ({ PayTypeID: id, PayTypeName: name[who.language] })),
  }),
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_PAY_PERIOD_DATE_RANGE_FOR_BUYOUT': (
    { TLRUserID, ReferenceDate },
    who,
  ) => {
    personOf(who, TLRUserID, 'view');
    const { FromDate, ToDate } = payPeriodOn(dayIn(ReferenceDate), who.book);
    return { ...successEnvelope, FromDate, ToDate };
  },
  'ADMIN.TIMEOFF.GET_POLICY_HISTORY': ({ TLRUserID }, who) => ({
    ...successEnvelope,
    Assignments: accountFor(who, personOf(who, TLRUserID, 'view'))
      .assignments.map(assignmentRecord)
      .reverse(),
  }),
  'ADMIN.TIMEOFF.UNASSIGN_POLICY': ({ TLRUserID, TimeOffPolicyID, EffectiveDate }, who) => {
    const account = accountFor(who, personOf(who, TLRUserID, 'edit'));
    const others = account.assignments.filter(
      ({ policy, from }) => policy.id !== TimeOffPolicyID || from !== EffectiveDate,
    );
    if (others.length === account.assignments.length) refuseAsDecided();
    account.assignments = others;
    return successEnvelope;
  },
};
