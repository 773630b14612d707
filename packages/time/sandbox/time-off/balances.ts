import { addDays, addMonths, type Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { partition, sumBy } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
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
  type RequestContext,
  refuse,
  refuseBecause,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { canSeePay, visiblePerson } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { usualStartTimeOf } from '../schedules/usual';
import { payPeriodOn } from '../settings';
import { refuseAsDecided } from '../tasks/answers';
import { dayIn, midnightWallClock } from '../wall-clock';
import {
  type AccrualPause,
  accountOf,
  assignmentOn,
  type PolicyAssignment,
  type StoredAdjustment,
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
const daysAhead = 31;

const texts = {
  order: { en: 'A pause ends before it starts.', es: 'Una pausa termina antes de empezar.' },
  date: { en: 'Enter a day that has balances.', es: 'Ingrese un día en el que haya saldos.' },
  hours: { en: 'Enter the hours.', es: 'Ingrese las horas.' },
  months: { en: 'Enter a whole number of months.', es: 'Ingrese meses completos.' },
} as const;

function personWithRight(context: RequestContext, userId: number, right: 'view' | 'edit'): Person {
  mustHaveRight(context, 'TIMEOFF_TAB', right);
  return visiblePerson(context, userId);
}
const typeOf = (context: RequestContext, person: Person, id: number): TimeOffType =>
  context.book.timeOff.typesOf(person, context.book.today).find((type) => type.id === id) ??
  refuse(serviceStatusCodes.INVALID_REQUEST);
const accountFor = ({ book }: RequestContext, { weid }: Person) => accountOf(book, weid);
const accountWithRight = (context: RequestContext, userId: number, right: 'view' | 'edit') =>
  accountFor(context, personWithRight(context, userId, right));

// ---- the ledger

function ledgerFor(person: Person, type: TimeOffType, context: RequestContext): LedgerEntry[] {
  const { timeOff, today } = context.book;
  const { adjustments, pauses } = accountFor(context, person);
  const requests = timeOff.requestsOf(person).filter((request) => request.type === type);
  const days = [
    addDays(today, daysAhead),
    ...adjustments.filter((one) => one.type === type.id).map(({ day }) => day),
    ...pauses.filter((one) => one.type === type.id).map(({ from }) => from),
    ...requests.flatMap((request) => request.days.map(({ day }) => day)),
  ];
  const lastDay = days.sort().at(-1)!;
  return timeOff.ledger(person, type, lastDay);
}

const isChangeable = (action: AccrualType) => action === 'ADJUSTMENT' || action === 'ANCHORPOINT';

function lineOf(
  { day, action, seconds, balance, id = 0, note = '', until }: LedgerEntry,
  type: TimeOffType,
  anchorDays: readonly Day[],
) {
  const isPause = action === 'PAUSE';
  const manualType = anchorDays.includes(day) ? 'ADJUSTMENTWITHANCHORPOINT' : 'MANUALADJUSTMENT';
  return {
    ActionType: action,
    PayTypeID: type.id,
    ApplyToDateTime: midnightWallClock(day),
    DurationSecs: seconds,
    AvailableSecs: balance,
    Notes: note,
    TimeOffDataID: isChangeable(action) ? id : 0,
    TimeOffPausedUserID: isPause ? id : 0,
    // A payout can only be changed through its request.
    ...(action === 'ADJUSTMENT' && { AdjustmentType: id ? manualType : 'OVERRIDE' }),
    ...(until && { PausedUntil: midnightWallClock(until) }),
  } satisfies AdminTimeOffAccrual;
}

/** Returns the totals since the last anchor point. The anchor point's balance counts as granted. */
function totalsOf(ledger: readonly LedgerEntry[]) {
  const lastAnchor = ledger.findLastIndex(({ action }) => action === 'ANCHORPOINT');
  const lines = ledger.slice(Math.max(0, lastAnchor));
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
function nextTierOf(context: RequestContext, person: Person, type: TimeOffType): string {
  const { timeOff, today } = context.book;
  const accrual = timeOff.accrualOn(person, type, today);
  const months = typeof accrual === 'object' ? accrual.later?.months : undefined;
  const hired = timeOff.hiredOn(person);
  if (!months || !hired) return unsetDate;
  const day = addMonths(hired, months - accountFor(context, person).extraServiceMonths);
  return day > today ? midnightWallClock(day) : unsetDate;
}

// ---- changes

function changeAdjustments(
  context: RequestContext,
  person: Person,
  changes: readonly BalanceAdjustmentChange[],
): StoredAdjustment[] {
  const { book } = context;
  const [changeableAdjustments, otherAdjustments] = partition(
    accountFor(context, person).adjustments,
    ({ action }) => isChangeable(action),
  );
  const storedAdjustments = new Map(changeableAdjustments.map((one) => [one.id, one]));
  for (const {
    ActionType,
    TimeOffDataID,
    PayTypeID,
    ApplyToDate,
    DurationSecs,
    IsAnchorPoint,
    Notes,
  } of changes) {
    if (ActionType !== 'INSERT' && !storedAdjustments.has(TimeOffDataID)) refuseAsDecided();
    if (ActionType === 'DELETE') {
      storedAdjustments.delete(TimeOffDataID);
      continue;
    }
    const earliestDay = IsAnchorPoint ? addDays(book.timeOff.since, 1) : book.timeOff.since;
    if (!isDay(ApplyToDate) || ApplyToDate < earliestDay) refuseBecause(context, texts.date);
    if (!Number.isFinite(DurationSecs) || (DurationSecs === 0 && !IsAnchorPoint))
      refuseBecause(context, texts.hours);
    const id = ActionType === 'INSERT' ? book.newId() : TimeOffDataID;
    const action = IsAnchorPoint ? 'ANCHORPOINT' : 'ADJUSTMENT';
    storedAdjustments.set(id, {
      id,
      type: typeOf(context, person, PayTypeID).id,
      day: ApplyToDate,
      seconds: DurationSecs,
      note: Notes,
      action,
    });
  }
  return [...otherAdjustments, ...storedAdjustments.values()];
}

function changePauses(
  context: RequestContext,
  person: Person,
  changes: readonly PauseChange[],
): AccrualPause[] {
  const storedPauses = new Map(accountFor(context, person).pauses.map((one) => [one.id, one]));
  for (const { TimeOffPausedUserID, PayTypeID, FromDate: from, ToDate: to, IsRemoved } of changes) {
    if (TimeOffPausedUserID > 0 && !storedPauses.has(TimeOffPausedUserID)) refuseAsDecided();
    storedPauses.delete(TimeOffPausedUserID);
    if (IsRemoved) continue;
    if (!isDay(from) || !isDay(to) || from > to) refuseBecause(context, texts.order);
    const id = TimeOffPausedUserID || context.book.newId();
    storedPauses.set(id, { id, type: typeOf(context, person, PayTypeID).id, from, to });
  }
  return [...storedPauses.values()];
}

const policyRecord = ({ id, name }: TimeOffPolicy) => ({
  TimeOffPolicyID: id,
  TimeOffPolicyName: name,
});
const assignmentRecord = ({ policy, from }: PolicyAssignment): TimeOffPolicyAssignment => ({
  ...policyRecord(policy),
  EffectiveDate: midnightWallClock(from),
});
function requestedAssignment(
  context: RequestContext,
  { TimeOffPolicyID, EffectiveDate }: { TimeOffPolicyID: number; EffectiveDate: Day },
): PolicyAssignment {
  if (!isDay(EffectiveDate)) refuseBecause(context, texts.date);
  return {
    policy:
      policies.find(({ id }) => id === TimeOffPolicyID) ??
      refuse(serviceStatusCodes.INVALID_REQUEST),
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
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES': ({ TLRUserID }, context) => {
    const person = personWithRight(context, TLRUserID, 'view');
    const { timeOff, today, company } = context.book;
    return {
      ...successEnvelope,
      TimeOffBalances: timeOff.typesOf(person, today).map((type) => ({
        PayTypeID: type.id,
        PayTypeName: type.name[context.language],
        CurrentAvailableSecs: timeOff.balance(person, type, today),
      })),
      DefaultTimeOffStartTime: `${today}T${usualStartTimeOf(person, company)}:00`,
      ...sandboxOnly({ MinAnchorPointDate: midnightWallClock(timeOff.since) }),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCE_DETAILS': (
    { TLRUserID, PayTypeID },
    context,
  ) => {
    const person = personWithRight(context, TLRUserID, 'view');
    const type = typeOf(context, person, PayTypeID);
    const { timeOff, today } = context.book;
    const CurrentBalance = timeOff.balance(person, type, today);
    const isUnlimited = CurrentBalance === unlimitedBalance;
    const canBeOwed = type.mostNegative ?? 0;
    return {
      ...successEnvelope,
      ...totalsOf(timeOff.ledger(person, type, today)),
      CurrentBalance,
      DisplayUsableBalance: canBeOwed > 0 && !isUnlimited,
      UsableSecs: isUnlimited ? CurrentBalance : CurrentBalance + canBeOwed,
      NextTierChangeDate: nextTierOf(context, person, type),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIMEOFF_PAYTYPES_WITH_BUYOUT': (
    { TLRUserID },
    context,
  ) => {
    const person = personWithRight(context, TLRUserID, 'view');
    const { book, language } = context;
    const types = book.timeOff.typesOf(person, book.today).filter((type) => type.canBePaidOut);
    const payableTypes = types.filter(
      (type) => book.timeOff.accrualOn(person, type, book.today) !== 'unlimited',
    );
    const [firstType] = payableTypes;
    const percent = book.timeOff.policyOf(person, book.today)?.mostPaidOut?.percent ?? 0;
    return {
      ...successEnvelope,
      HourlyPayRate:
        firstType && canSeePay(context) ? buyoutOf(person, book, firstType).EmployeePayRate : 0,
      PayTypes: payableTypes.map((type) => ({
        PayTypeID: type.id,
        PayTypeName: type.name[language],
        CurrentAvailableSecs: book.timeOff.balance(person, type, book.today),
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
    context,
  ) => {
    typeOf(context, personWithRight(context, TLRUserID, 'edit'), PayTypeID);
    return isDay(RecalculateFrom) && RecalculateFrom <= context.book.today
      ? successEnvelope
      : refuseBecause(context, texts.date);
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA': (
    { TLRUserID, PayTypeID, TimeOffAccrualTypes },
    context,
  ) => {
    const person = personWithRight(context, TLRUserID, 'view');
    const type = typeOf(context, person, PayTypeID);
    const ledger = ledgerFor(person, type, context);
    const anchors = ledger.filter(({ action }) => action === 'ANCHORPOINT');
    const anchorDays = anchors.map(({ day }) => day);
    const isRequested = ({ action }: LedgerEntry) =>
      TimeOffAccrualTypes.length === 0 || TimeOffAccrualTypes.includes(action);
    const lines = ledger.filter(isRequested).map((entry) => lineOf(entry, type, anchorDays));
    return { ...successEnvelope, TimeOffAccruals: lines.reverse() };
  },
  'ADMIN.TIMEOFF.SAVE_ADJUSTMENTS': ({ TLRUserID, Adjustments }, context) => {
    const person = personWithRight(context, TLRUserID, 'edit');
    accountFor(context, person).adjustments = changeAdjustments(context, person, Adjustments);
    return successEnvelope;
  },
  'ADMIN.TIMEOFF.SAVE_PAUSES': ({ TLRUserID, Pauses }, context) => {
    const person = personWithRight(context, TLRUserID, 'edit');
    accountFor(context, person).pauses = changePauses(context, person, Pauses);
    return successEnvelope;
  },

  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_ACTIVE_TIME_OFF_POLICIES': (_, context) => {
    mustHaveRight(context, 'TIMEOFF_TAB', 'view');
    return { ...successEnvelope, TimeOffPolicyList: policies.map(policyRecord) };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.VALIDATE_TIME_OFF_POLICY_ASSIGN': (params, context) => {
    const account = accountWithRight(context, params.TLRUserID, 'edit');
    const newAssignment = requestedAssignment(context, params);
    const withLater = withAssignment(account, newAssignment, { keepsLater: true });
    const withoutLater = withAssignment(account, newAssignment, { keepsLater: false });
    return {
      ...successEnvelope,
      IsFuturePolicyAssignmentExist: account.assignments.some(
        ({ from }) => from > newAssignment.from,
      ),
      RetainAssignmentData: withLater.map(assignmentRecord),
      RemoveAssignmentData: withoutLater.map(assignmentRecord),
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.ASSIGN_TIME_OFF_POLICY': (
    { KeepFutureAssignFlag, ...params },
    context,
  ) => {
    const account = accountWithRight(context, params.TLRUserID, 'edit');
    const newAssignment = requestedAssignment(context, params);
    const hasLater = account.assignments.some(({ from }) => from > newAssignment.from);
    if (hasLater && KeepFutureAssignFlag === undefined)
      return { ...successEnvelope, assignStatus: 'TimeOffPolicyOverlapValidationFailure' };
    account.assignments = withAssignment(account, newAssignment, {
      keepsLater: KeepFutureAssignFlag ?? true,
    });
    return { ...successEnvelope, assignStatus: 'TimeOffPolicyAssignSuccess' };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY': ({ TLRUserID }, context) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'view');
    const { timeOff, today } = context.book;
    const policy = timeOff.policyOf(visiblePerson(context, TLRUserID), today);
    return { ...successEnvelope, TimeOffPolicyID: policy?.id ?? 0 };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_TIME_OFF_POLICY_DETAIL': (
    { TLRUserID },
    context,
  ) => {
    const person = personWithRight(context, TLRUserID, 'view');
    const account = accountFor(context, person);
    const assignment = assignmentOn(account, context.book.today);
    return {
      ...successEnvelope,
      ...(assignment
        ? assignmentRecord(assignment)
        : { TimeOffPolicyID: 0, TimeOffPolicyName: '', EffectiveDate: unsetDate }),
      AccrualStartDate: account.accrualStart ? midnightWallClock(account.accrualStart) : unsetDate,
      LengthOfService: context.book.timeOff.monthsOfServiceOn(person, context.book.today),
      AdditionalMonthsOfService: account.extraServiceMonths,
    };
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.UPDATE_EMPLOYEE_TIME_OFF_ACCRUALS_DATA': (params, context) => {
    const account = accountWithRight(context, params.TLRUserID, 'edit');
    const { AccrualsStartDate, AdditionalMonthsOfService } = params;
    if (AccrualsStartDate && !isDay(AccrualsStartDate)) refuseBecause(context, texts.date);
    if (!Number.isInteger(AdditionalMonthsOfService) || AdditionalMonthsOfService < 0)
      refuseBecause(context, texts.months);
    Object.assign(account, {
      accrualStart: AccrualsStartDate || undefined,
      extraServiceMonths: AdditionalMonthsOfService,
    });
    return successEnvelope;
  },
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_ACTIVE_TIMEOFFPOLICY_PAYTYPES': (
    { TLRUserID },
    context,
  ) => ({
    ...successEnvelope,
    PayTypes: context.book.timeOff
      .typesOf(personWithRight(context, TLRUserID, 'view'), context.book.today)
      .map(({ id, name }) => ({ PayTypeID: id, PayTypeName: name[context.language] })),
  }),
  'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_PAY_PERIOD_DATE_RANGE_FOR_BUYOUT': (
    { TLRUserID, ReferenceDate },
    context,
  ) => {
    personWithRight(context, TLRUserID, 'view');
    const { FromDate, ToDate } = payPeriodOn(dayIn(ReferenceDate), context.book);
    return { ...successEnvelope, FromDate, ToDate };
  },
  'ADMIN.TIMEOFF.GET_POLICY_HISTORY': ({ TLRUserID }, context) => ({
    ...successEnvelope,
    Assignments: accountWithRight(context, TLRUserID, 'view')
      .assignments.map(assignmentRecord)
      .reverse(),
  }),
  'ADMIN.TIMEOFF.UNASSIGN_POLICY': ({ TLRUserID, TimeOffPolicyID, EffectiveDate }, context) => {
    const account = accountWithRight(context, TLRUserID, 'edit');
    const others = account.assignments.filter(
      ({ policy, from }) => policy.id !== TimeOffPolicyID || from !== EffectiveDate,
    );
    if (others.length === account.assignments.length) refuseAsDecided();
    account.assignments = others;
    return successEnvelope;
  },
};
