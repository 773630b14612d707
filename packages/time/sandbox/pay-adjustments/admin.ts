import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import { serviceStatusCodes, unassigned } from '../../src/codes/codes';
import type {
  EmployeePayAdjustment,
  PayAdjustmentType,
} from '../../src/pay-adjustments/pay-adjustments';
import type {
  AcknowledgeAnswer,
  AdjustmentColumn,
  AdjustmentCopyResult,
  AdjustmentKey,
  PersonAdjustment,
  PersonAdjustmentOperations,
  SaveAdjustmentAnswer,
} from '../../src/pay-adjustments/person-adjustments';
import type { TimeUser, WorkDetails } from '../../src/records/records';
import { unlimitedBalance } from '../../src/time-off/time-off';
import type { TimeBook } from '../book';
import {
  Refusal,
  type RequestContext,
  refuse,
  refuseBecause,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { bookForAdmin, canSeePay, visiblePerson } from '../people/administrators';
import { unitIdOf } from '../people/labor-levels';
import { mustHaveRight } from '../people/rights';
import { mustBeBookableOn, placeChosen } from '../punches/punching';
import { isClosed, isLocked, timeUserOf } from '../settings';
import { adjustmentHashOf } from '../tasks/adjustments';
import { approvedAdjustmentIds } from '../time-cards/approvals';
import { openAdjustments } from '../time-cards/cards';
import { mustBeEditable, whyNotEditable } from '../time-cards/open-days';
import { timeOffTypes } from '../time-off/ledger';
import { buyoutOf } from '../time-off/own';
import { dayIn, midnightWallClock } from '../wall-clock';
import { historyOf, laborLevelsOf, recordAdjustmentChange } from './history';
import {
  adjustmentsOf,
  adjustmentTypesFor,
  buyoutsByAdjustment,
  buyoutTypeId,
  dailyUnitLimits,
  dollarAmountOf,
  mustBeWithinDailyLimit,
  payRateByOrgUnit,
  rateFor,
  routesByAdjustment,
} from './own';

const section = 'PAY_ADJUSTMENTS';
const hour = 3600;
const texts = {
  type: { en: 'This type can’t be used on that day.', es: 'Este tipo no se puede usar ese día.' },
  amount: { en: 'Enter an amount above 0.', es: 'Ingrese más de 0.' },
  balance: { en: 'That many hours can’t be paid out.', es: 'No se pueden pagar tantas horas.' },
  copy: {
    en: 'They already have the same pay adjustment that day.',
    es: 'Ya tiene el mismo ajuste de pago ese día.',
  },
  gone: { en: 'This adjustment no longer exists.', es: 'Este ajuste ya no existe.' },
} as const;

const mostUnits = 999_999_999.9999;

interface NewAdjustment {
  typeId: number;
  day: Day;
  units: number;
  workDetails: WorkDetails;
  note: string;
  /** Only for payouts: the kind of time off that is paid out. */
  payTypeId: number;
}
type Fields = Omit<EmployeePayAdjustment, 'PayAdjustmentDataID' | 'EmpApproved'>;
const areSame = (one: Fields, other: Fields) =>
  (['PayAdjustmentID', 'PayAdjustmentDate', 'Unit', 'JCDetailID', 'LDDetailID'] as const).every(
    (name) => one[name] === other[name],
  ) && unitIdOf(one) === unitIdOf(other);

/** Types that depend on the hourly rate are only for employees who have one. */
const typesOn = (person: Person, day: Day, context: RequestContext): PayAdjustmentType[] =>
  adjustmentTypesFor({ ...context, person }).filter(
    (type) =>
      dayIn(type.StartDateTime!) <= day &&
      day <= dayIn(type.EndDateTime!) &&
      (!type.UseEmpPayRate || type.EmpPayRate),
  );

const payableTypesOn = (person: Person, day: Day, { timeOff }: TimeBook) =>
  timeOff
    .typesOf(person, day)
    .filter(
      (type) =>
        type.canBePaidOut &&
        timeOff.balance(person, type, day, { withRequested: true }) !== unlimitedBalance,
    );

const columns: Record<AdjustmentColumn, (row: PersonAdjustment) => number | string> = {
  date: (row) => row.PayAdjustmentDate!,
  type: (row) => row.PayAdjustmentType!,
  unit: (row) => row.Unit ?? 0,
  rate: (row) => row.Rate ?? 0,
  total: (row) => row.Total ?? 0,
  org: (row) => row.LaborLevels?.findLast(({ DetailName }) => DetailName)?.DetailName ?? '',
  status: (row) => Number(row.IsAcknowledged),
};

function recordOf(
  person: Person,
  adjustment: EmployeePayAdjustment,
  timeUser: TimeUser,
  context: RequestContext,
): PersonAdjustment {
  const { book } = context;
  const {
    PayAdjustmentDataID,
    PayAdjustmentID,
    PayAdjustmentDate,
    Notes,
    Unit,
    Amount,
    JCDetailID,
    LDDetailID,
  } = adjustment;
  const type = adjustmentTypesFor({ ...context, person }).find(
    (one) => one.PayAdjustmentID === PayAdjustmentID,
  )!;
  const payOrNull = (value: number | null) => (canSeePay(context) ? value : null);
  const day = dayIn(PayAdjustmentDate!);
  const IsClosed = isClosed(day, timeUser);
  const route = routesByAdjustment(book).get(PayAdjustmentDataID);
  return {
    PayAdjustmentDataID,
    PayAdjustmentID,
    PayAdjustmentDate,
    Notes,
    PayAdjustmentType: type.PayAdjustmentName,
    PayAdjustmentUnitLabel: type.UnitLabel,
    // Without a formula, the units are the amount, so they are hidden, too.
    Unit: type.UseFormula ? Unit : payOrNull(Unit!),
    Rate: type.UseFormula ? payOrNull(rateFor(adjustment, type)) : null,
    Total: payOrNull(Amount!),
    UseFormula: type.UseFormula,
    HashCode: adjustmentHashOf(person, adjustment, book),
    IsAcknowledged:
      openAdjustments({ book, person, adjustments: [adjustment], timeUser }).length === 0,
    IsLockedOrClosed: isLocked(day, timeUser),
    IsLocked: isLocked(day, timeUser) && !IsClosed,
    IsClosed,
    IsBuyout: type.PayAdjustmentID === buyoutTypeId,
    LaborLevels: laborLevelsOf(adjustment, book),
    LocationDetail: route ? sandboxOnly({ Route: route }) : null,
    SelectedOrgID: unitIdOf(adjustment) || unassigned,
    SelectedJCID: JCDetailID,
    SelectedLDID: LDDetailID,
  };
}

function acknowledge(
  context: RequestContext,
  userId: number,
  keys: readonly AdjustmentKey[],
  { isUndone = false } = {},
): AcknowledgeAnswer {
  mustHaveRight(context, section, 'edit');
  const { book } = context;
  const person = visiblePerson(context, userId);
  const acknowledgedIds = approvedAdjustmentIds(person, book);
  /** Changes one adjustment, or returns why it can't be changed. */
  const acknowledgeOne = ({ PayAdjustmentDataID: id, HashCode }: AdjustmentKey) => {
    const adjustment = adjustmentsOf(person, book).find((one) => one.PayAdjustmentDataID === id);
    if (!adjustment || adjustmentHashOf(person, adjustment, book) !== HashCode)
      return serviceStatusCodes.FAILED_HASH_CHECK;
    const day = dayIn(adjustment.PayAdjustmentDate!);
    const timeUser = timeUserOf(person, book);
    if (isClosed(day, timeUser)) return serviceStatusCodes.CANNOT_EDIT_CLOSED_TIMECARD;
    if (whyNotEditable(context, day, timeUser))
      return serviceStatusCodes.CANNOT_EDIT_LOCKED_TIMECARD;
    if (isUndone) acknowledgedIds.delete(id);
    else acknowledgedIds.add(id);
    return serviceStatusCodes.SUCCESS;
  };
  return {
    StatusCode: serviceStatusCodes.SUCCESS,
    PayAdjustments: keys.map((key) => {
      const StatusCode = acknowledgeOne(key);
      const { PayAdjustmentDataID } = key;
      return {
        ...sandboxOnly({ PayAdjustmentDataID }),
        Success: StatusCode === serviceStatusCodes.SUCCESS,
        StatusCode,
      };
    }),
  };
}

const placeOf = (person: Person, chosen: WorkDetails, context: RequestContext): WorkDetails =>
  placeChosen(chosen, context.book.laborLevels.defaultPlaceOf(person), context);

function fieldsOf(
  person: Person,
  entry: NewAdjustment,
  context: RequestContext,
  replacedAdjustment?: EmployeePayAdjustment,
): Fields {
  const { book } = context;
  const { typeId, day, units, workDetails, payTypeId } = entry;
  mustBeEditable(context, person, [day]);
  const type =
    typesOn(person, day, context).find((one) => one.PayAdjustmentID === typeId) ??
    refuseBecause(context, texts.type);
  if (!(units > 0 && units <= mostUnits)) refuseBecause(context, texts.amount);
  mustBeBookableOn(workDetails, day, context);
  mustBeWithinDailyLimit(
    context,
    person,
    { PayAdjustmentID: typeId, PayAdjustmentDate: midnightWallClock(day), Unit: units },
    replacedAdjustment,
  );
  if (typeId === buyoutTypeId) {
    const timeOffType =
      payableTypesOn(person, day, book).find(({ id }) => id === payTypeId) ??
      refuseBecause(context, texts.type);
    const { AvailableBuyoutBalance } = buyoutOf(person, book, timeOffType);
    const formerSeconds = (replacedAdjustment?.Unit ?? 0) * hour;
    const additionalSeconds = units * hour - formerSeconds;
    if (additionalSeconds > AvailableBuyoutBalance!) refuseBecause(context, texts.balance);
  }
  const fields = {
    ...book.laborLevels.bookingOf(workDetails),
    PayAdjustmentID: typeId,
    PayAdjustmentDate: midnightWallClock(day),
    Notes: entry.note,
    Unit: units,
  };
  return { ...fields, Amount: dollarAmountOf(fields, type) };
}

function addAdjustment(
  person: Person,
  fields: Fields,
  payTypeId: number,
  context: RequestContext,
): number {
  const { book } = context;
  const PayAdjustmentDataID = book.newId();
  const newAdjustment = { ...fields, PayAdjustmentDataID, EmpApproved: false };
  adjustmentsOf(person, book).push(newAdjustment);
  if (fields.PayAdjustmentID === buyoutTypeId) {
    const type = timeOffTypes.find(({ id }) => id === payTypeId)!;
    const day = {
      day: dayIn(fields.PayAdjustmentDate!),
      start: '00:00',
      seconds: fields.Unit! * hour,
    };
    const request = book.timeOff.addRequest(
      person,
      { type, isBuyout: true, note: fields.Notes!, days: [day] },
      'Approved',
    );
    buyoutsByAdjustment(book).set(PayAdjustmentDataID, request);
  }
  recordAdjustmentChange(context, person, null, newAdjustment);
  return PayAdjustmentDataID;
}

function mustBeNew(
  person: Person,
  fields: Fields,
  days: readonly Day[],
  context: RequestContext,
  replacedAdjustment?: EmployeePayAdjustment,
) {
  const newAdjustments = days.map((day) => ({
    ...fields,
    PayAdjustmentDate: midnightWallClock(day),
  }));
  const otherAdjustments = adjustmentsOf(person, context.book).filter(
    (one) => one !== replacedAdjustment,
  );
  const hasDuplicate = otherAdjustments.some((one) =>
    newAdjustments.some((other) => areSame(one, other)),
  );
  if (hasDuplicate)
    refuse(serviceStatusCodes.PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND, texts.copy[context.language]);
}
const furtherDays = (copies: readonly string[] = [], day: Day): Day[] =>
  [...new Set(copies.map(dayIn))].filter((one) => one !== day).sort();
/** Copies an adjustment to several days. If one day is locked, the others are still copied. */
const copyToDays = (
  person: Person,
  entry: NewAdjustment,
  days: readonly Day[],
  context: RequestContext,
): AdjustmentCopyResult[] =>
  days.map((day) => {
    const copied = { Date: midnightWallClock(day) };
    try {
      addAdjustment(person, fieldsOf(person, { ...entry, day }, context), entry.payTypeId, context);
      return { ...copied, Success: true };
    } catch (refusal) {
      if (!(refusal instanceof Refusal)) throw refusal;
      return { ...copied, Success: false, Value: refusal.Value };
    }
  });

const findAdjustment = (
  person: Person,
  id: number,
  context: RequestContext,
): EmployeePayAdjustment =>
  adjustmentsOf(person, context.book).find((one) => one.PayAdjustmentDataID === id) ??
  refuseBecause(context, texts.gone);

function updateAdjustment(
  params: PersonAdjustmentOperations['UPDATEPAYADJUSTMENTDATAV2']['params'],
  context: RequestContext,
): SaveAdjustmentAnswer {
  mustHaveRight(context, section, 'edit');
  const { book } = context;
  const { PayAdjustmentDataID, PayAdjustmentDataModel: model } = params;
  const person = visiblePerson(context, params.UserId);
  const adjustment = findAdjustment(person, PayAdjustmentDataID, context);
  const adjustmentBefore = { ...adjustment };
  mustBeEditable(context, person, [dayIn(adjustment.PayAdjustmentDate!)]);
  const request = buyoutsByAdjustment(book).get(PayAdjustmentDataID);
  // A payout can't become another type, and another type can't become a payout.
  if ((model.PayAdjustmentID === buyoutTypeId) !== (request !== undefined))
    refuseBecause(context, texts.type);
  const type = adjustmentTypesFor({ ...context, person }).find(
    (one) => one.PayAdjustmentID === model.PayAdjustmentID,
  );
  // These users can't see the amount, so they must not overwrite it.
  if (!type?.UseFormula && !canSeePay(context)) refuse(serviceStatusCodes.ACCESS_DENIED);
  const chosenPlace = {
    LaborLevelDetailID: unitIdOf(model),
    JobCostingDetailID: model.JCDetailID,
    LaborDistributionDetailID: model.LDDetailID,
  };
  const entry: NewAdjustment = {
    typeId: model.PayAdjustmentID,
    day: dayIn(model.PayAdjustmentDate),
    units: Number(model.Unit),
    workDetails: placeOf(person, chosenPlace, context),
    note: params.Note,
    payTypeId: request?.type.id ?? 0,
  };
  const fields = fieldsOf(person, entry, context, adjustment);
  const copies = furtherDays(params.CopyDates, entry.day);
  if (params.CheckExactCopy) mustBeNew(person, fields, [entry.day, ...copies], context, adjustment);

  Object.assign(adjustment, fields);
  if (request) Object.assign(request.days[0]!, { day: entry.day, seconds: entry.units * hour });
  if (params.MgrApproved) approvedAdjustmentIds(person, book).add(PayAdjustmentDataID);
  else approvedAdjustmentIds(person, book).delete(PayAdjustmentDataID);
  recordAdjustmentChange(context, person, adjustmentBefore, adjustment);
  return {
    ...successEnvelope,
    PayAdjustmentDataID,
    CopyResult: copyToDays(person, entry, copies, context),
  };
}

export const personAdjustmentHandlers: TimeHandlers<PersonAdjustmentOperations> = {
  GETPAYADJUSTMENTSBYUSER: (
    { EmployeeID, FromDate, ToDate, SortAscending, SortedColumn },
    context,
  ) => {
    const { book } = context;
    const person = visiblePerson(context, EmployeeID);
    const [from, to] = requestedRange(context, FromDate, ToDate);
    const timeUser = timeUserOf(person, book);
    const isInRange = ({ PayAdjustmentDate: at }: EmployeePayAdjustment) =>
      from <= dayIn(at!) && dayIn(at!) <= to;
    const rows = adjustmentsOf(person, book)
      .filter(isInRange)
      .map((one) => recordOf(person, one, timeUser, context));
    const sortedRows = sortBy(rows, [
      columns[SortedColumn] ?? columns.date,
      'PayAdjustmentDate',
      'PayAdjustmentDataID',
    ]);
    const rowsByType = Object.values(groupBy(rows, (row) => row.PayAdjustmentID));
    const totals = rowsByType.map((rowsOfType) => {
      const { PayAdjustmentID, PayAdjustmentType } = rowsOfType[0]!;
      const cents = sumBy(rowsOfType, ({ Total }) => Math.round(Total! * 100));
      const Total = canSeePay(context) ? cents / 100 : null;
      return { PayAdjustmentID, PayAdjustmentType, Total };
    });
    return {
      StatusCode: serviceStatusCodes.SUCCESS,
      IsFullyLockedOrClosedDateRange: isLocked(to, timeUser),
      ClosedThruDate: timeUser.TimeCardClosedThru!,
      HighestOrdinalPosition: Math.max(...book.laborLevels.units.map(({ level }) => level)),
      OverviewTotals: totals,
      PayAdjustments: SortAscending ? sortedRows : sortedRows.reverse(),
    };
  },
  ACKNOWLEDGEPAYADJUSTMENTS: ({ EmployeeID, PayAdjustments }, context) =>
    acknowledge(context, EmployeeID, PayAdjustments),
  UNDOACKNOWLEDGEPAYADJUSTMENTS: ({ EmployeeID, PayAdjustments }, context) =>
    acknowledge(context, EmployeeID, PayAdjustments, { isUndone: true }),
  'ADMIN.TIMETRACK.PAYADJUSTMENT.ACKNOWLEDGE_PAY_ADJUSTMENTS': (
    { EmployeeID, PayAdjustments },
    context,
  ) => acknowledge(context, EmployeeID, PayAdjustments),
  'ADMIN.TIMETRACK.PAYADJUSTMENT.UNDO_ACKNOWLEDGE_PAY_ADJUSTMENTS': (
    { EmployeeID, PayAdjustments },
    context,
  ) => acknowledge(context, EmployeeID, PayAdjustments, { isUndone: true }),

  ADDPAYADJUSTMENTDATA: (params, context) => {
    mustHaveRight(context, section, 'add');
    const person = visiblePerson(context, params.EmployeeID);
    const chosenPlace = {
      LaborLevelDetailID: params.LLDetailIDs.findLast((id) => id > 0) ?? 0,
      JobCostingDetailID: params.LLDetailIDJC,
      LaborDistributionDetailID: params.LLDetailIDLD,
    };
    const entry: NewAdjustment = {
      typeId: params.PayAdjustmentID,
      day: dayIn(params.PayAdjustmentDate),
      units: Number(params.Unit),
      workDetails: placeOf(person, chosenPlace, context),
      note: params.Note,
      payTypeId: params.PayTypeId ?? 0,
    };
    const fields = fieldsOf(person, entry, context);
    const copies = furtherDays(params.CopyDates, entry.day);
    if (params.CheckExactCopy) mustBeNew(person, fields, [entry.day, ...copies], context);
    const PayAdjustmentDataID = addAdjustment(person, fields, entry.payTypeId, context);
    return {
      ...successEnvelope,
      PayAdjustmentDataID,
      CopyResult: copyToDays(person, entry, copies, context),
    };
  },
  UPDATEPAYADJUSTMENTDATA: updateAdjustment,
  UPDATEPAYADJUSTMENTDATAV2: updateAdjustment,
  DELETEPAYADJUSTMENTDATA: ({ EmployeeID, PayAdjustmentDataID }, context) => {
    mustHaveRight(context, section, 'delete');
    const { book } = context;
    const person = visiblePerson(context, EmployeeID);
    const adjustment = findAdjustment(person, PayAdjustmentDataID, context);
    mustBeEditable(context, person, [dayIn(adjustment.PayAdjustmentDate!)]);
    const adjustments = adjustmentsOf(person, book);
    adjustments.splice(adjustments.indexOf(adjustment), 1);
    for (const day of buyoutsByAdjustment(book).get(PayAdjustmentDataID)?.days ?? [])
      day.status = 'CancellationApproved';
    return successEnvelope;
  },

  GETUSERPAYADJUSTMENTTYPESBYDATE: ({ EmployeeID, Date: at }, context) => {
    const { book } = context;
    const person = visiblePerson(context, EmployeeID);
    const day = dayIn(at);
    return {
      PayAdjustments: typesOn(person, day, context).map((type) => {
        const { PayAdjustmentID, PayAdjustmentName, UseFormula, UnitLabel, IsDeduction } = type;
        const IsBuyout = PayAdjustmentID === buyoutTypeId;
        const rate = type.UseEmpPayRate ? type.EmpPayRate : type.PayPerUnit;
        return {
          PayAdjustmentID,
          PayAdjustmentName,
          UseFormula,
          IsBuyout,
          PayPerUnit: canSeePay(context) ? rate : null,
          ...(dailyUnitLimits[PayAdjustmentID] && { UnitsLimit: dailyUnitLimits[PayAdjustmentID] }),
          ...(IsBuyout && {
            BuyOutTypes: payableTypesOn(person, day, book).map((one) => ({
              PayTypeID: one.id,
              PayTypeName: one.name[context.language],
              ProjectedBalance: book.timeOff.balance(person, one, day, { withRequested: true }),
            })),
          }),
          ...sandboxOnly({ UnitLabel, IsDeduction, UseEmpPayRate: type.UseEmpPayRate }),
        };
      }),
    };
  },
  GETPAYADJUSTMENTLABORLEVELHIERARCHYFORUSERWITHRATE: ({ UserID, EffectiveDate }, context) => ({
    StatusCode: serviceStatusCodes.SUCCESS,
    LaborLevelAssignments: context.book.laborLevels
      .assignmentsOf(visiblePerson(context, UserID), dayIn(EffectiveDate))
      .map((one) => ({
        ...one,
        LLDetailID: one.DetailID,
        ...sandboxOnly({
          PayRate: canSeePay(context) ? (payRateByOrgUnit[one.DetailID] ?? 0) : null,
        }),
      })),
  }),
  GET_LABOR_LEVEL_ASSIGNMENTS_FOR_DATE: ({ EffectiveDate }, context) => ({
    value: bookForAdmin(context)
      .laborLevels.allDetails(new Set(), dayIn(EffectiveDate))
      .map(({ DetailID, DetailEndDate = '' }) => ({
        DetailID,
        DetailAssignEndDate: '',
        PayrollMappingEndDate: '',
        DetailEndDate,
      })),
  }),
  'ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY': ({ UserID, PayAdjustmentDataID }, context) => {
    const person = visiblePerson(context, UserID);
    const adjustment = findAdjustment(person, PayAdjustmentDataID, context);
    return { PayAdjustmentHistory: historyOf(person, adjustment, context) };
  },
};
