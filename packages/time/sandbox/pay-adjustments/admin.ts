import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import { statusCodes, unassigned } from '../../src/codes/codes';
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
  decline,
  Refusal,
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { bookForAdmin, canSeePay, personFor } from '../people/administrators';
import { unitOf } from '../people/labor-levels';
import { mustHave } from '../people/rights';
import { mustBeBookableOn, placeChosen } from '../punches/punching';
import { isShut, timeUserOf } from '../settings';
import { adjustmentHashOf } from '../tasks/adjustments';
import { approvedAdjustmentIds } from '../time-cards/approvals';
import { openAdjustments } from '../time-cards/cards';
import { mustBeOpen, whyShut } from '../time-cards/open-days';
import { timeOffTypes } from '../time-off/ledger';
import { buyoutOf } from '../time-off/own';
import { dayIn, midnight } from '../wall-clock';
import { historyOf, laborLevelsOf, noteChange } from './history';
import {
  adjustmentsOf,
  amountOf,
  buyoutsByAdjustment,
  buyoutTypeId,
  dailyUnitLimits,
  mustBeWithinDailyLimit,
  payRateByOrgUnit,
  rateFor,
  routesByAdjustment,
  typesFor,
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

interface Entry {
  typeId: number;
  day: Day;
  units: number;
  where: WorkDetails;
  note: string;
  /** Only for payouts: the kind of time off that is paid out. */
  payTypeId: number;
}
type Fields = Omit<EmployeePayAdjustment, 'PayAdjustmentDataID' | 'EmpApproved'>;
const areSame = (one: Fields, other: Fields) =>
  (['PayAdjustmentID', 'PayAdjustmentDate', 'Unit', 'JCDetailID', 'LDDetailID'] as const).every(
    (name) => one[name] === other[name],
  ) && unitOf(one) === unitOf(other);

/** Types that depend on the hourly rate are only for employees who have one. */
const typesOn = (person: Person, day: Day, who: RequestContext): PayAdjustmentType[] =>
  typesFor({ ...who, person }).filter(
    (type) =>
      dayIn(type.StartDateTime!) <= day &&
      day <= dayIn(type.EndDateTime!) &&
      !(type.UseEmpPayRate && !type.EmpPayRate),
  );

const paidOutOn = (person: Person, day: Day, { timeOff }: TimeBook) =>
  timeOff
    .typesOf(person, day)
    .filter(
      (type) => type.canBePaidOut && timeOff.balance(person, type, day, true) !== unlimitedBalance,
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
  locks: TimeUser,
  who: RequestContext,
): PersonAdjustment {
  const { book } = who;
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
  const type = typesFor({ ...who, person }).find((one) => one.PayAdjustmentID === PayAdjustmentID)!;
  const figure = (value: number | null) => (canSeePay(who) ? value : null);
  const day = dayIn(PayAdjustmentDate!);
  const isShutForSome = isShut(day, locks, false);
  const IsClosed = isShut(day, locks, true);
  const route = routesByAdjustment(book).get(PayAdjustmentDataID);
  return {
    PayAdjustmentDataID,
    PayAdjustmentID,
    PayAdjustmentDate,
    Notes,
    PayAdjustmentType: type.PayAdjustmentName,
    PayAdjustmentUnitLabel: type.UnitLabel,
    // Without a formula, the units are the amount, so they are hidden, too.
    Unit: type.UseFormula ? Unit : figure(Unit!),
    Rate: type.UseFormula ? figure(rateFor(adjustment, type)) : null,
    Total: figure(Amount!),
    UseFormula: type.UseFormula,
    HashCode: adjustmentHashOf(person, adjustment, book),
    IsAcknowledged:
      openAdjustments({ book, person, adjustments: [adjustment], locks }).length === 0,
    IsLockedOrClosed: isShutForSome,
    IsLocked: isShutForSome && !IsClosed,
    IsClosed,
    IsBuyout: type.PayAdjustmentID === buyoutTypeId,
    LaborLevels: laborLevelsOf(adjustment, book),
    LocationDetail: route ? sandboxOnly({ Route: route }) : null,
    SelectedOrgID: unitOf(adjustment) || unassigned,
    SelectedJCID: JCDetailID,
    SelectedLDID: LDDetailID,
  };
}

function acknowledge(
  who: RequestContext,
  userId: number,
  keys: readonly AdjustmentKey[],
  isSeen: boolean,
): AcknowledgeAnswer {
  mustHave(who, section, 'edit');
  const { book } = who;
  const person = personFor(who, userId);
  const seen = approvedAdjustmentIds(person, book);
  const statusOf = ({ PayAdjustmentDataID: id, HashCode }: AdjustmentKey) => {
    const found = adjustmentsOf(person, book).find((one) => one.PayAdjustmentDataID === id);
    if (!found || adjustmentHashOf(person, found, book) !== HashCode)
      return statusCodes.FAILED_HASH_CHECK;
    const day = dayIn(found.PayAdjustmentDate!);
    const locks = timeUserOf(person, book);
    if (isShut(day, locks, true)) return statusCodes.CANNOT_EDIT_CLOSED_TIMECARD;
    if (whyShut(who, day, locks)) return statusCodes.CANNOT_EDIT_LOCKED_TIMECARD;
    if (isSeen) seen.add(id);
    else seen.delete(id);
    return statusCodes.SUCCESS;
  };
  return {
    StatusCode: statusCodes.SUCCESS,
    PayAdjustments: keys.map((key) => {
      const StatusCode = statusOf(key);
      const { PayAdjustmentDataID } = key;
      return {
        ...sandboxOnly({ PayAdjustmentDataID }),
        Success: StatusCode === statusCodes.SUCCESS,
        StatusCode,
      };
    }),
  };
}

const whereOf = (
  person: Person,
  unit: number,
  job: number,
  labor: number,
  who: RequestContext,
): WorkDetails =>
  placeChosen(
    { LaborLevelDetailID: unit, JobCostingDetailID: job, LaborDistributionDetailID: labor },
    who.book.laborLevels.usualFor(person),
    who,
  );

function fieldsOf(
  person: Person,
  entry: Entry,
  who: RequestContext,
  replaced?: EmployeePayAdjustment,
): Fields {
  const { book } = who;
  const { typeId, day, units, where, payTypeId } = entry;
  mustBeOpen(who, person, [day]);
  const type =
    typesOn(person, day, who).find((one) => one.PayAdjustmentID === typeId) ??
    decline(who, texts.type);
  if (!(units > 0 && units <= mostUnits)) decline(who, texts.amount);
  mustBeBookableOn(where, day, who);
  mustBeWithinDailyLimit(
    who,
    person,
    { PayAdjustmentID: typeId, PayAdjustmentDate: midnight(day), Unit: units },
    replaced,
  );
  if (typeId === buyoutTypeId) {
    const paid =
      paidOutOn(person, day, book).find(({ id }) => id === payTypeId) ?? decline(who, texts.type);
    const before = replaced ? (replaced.Unit ?? 0) * hour : 0;
    if (units * hour - before > buyoutOf(person, book, paid).AvailableBuyoutBalance!)
      decline(who, texts.balance);
  }
  const fields = {
    ...book.laborLevels.bookingOf(where),
    PayAdjustmentID: typeId,
    PayAdjustmentDate: midnight(day),
    Notes: entry.note,
    Unit: units,
  };
  return { ...fields, Amount: amountOf(fields, type) };
}

function add(person: Person, fields: Fields, payTypeId: number, who: RequestContext): number {
  const { book } = who;
  const PayAdjustmentDataID = book.newId();
  const added = { ...fields, PayAdjustmentDataID, EmpApproved: false };
  adjustmentsOf(person, book).push(added);
  if (fields.PayAdjustmentID === buyoutTypeId) {
    const type = timeOffTypes.find(({ id }) => id === payTypeId)!;
    const day = {
      day: dayIn(fields.PayAdjustmentDate!),
      start: '00:00',
      seconds: fields.Unit! * hour,
    };
    const request = book.timeOff.ask(
      person,
      { type, isBuyout: true, note: fields.Notes!, days: [day] },
      'Approved',
    );
    buyoutsByAdjustment(book).set(PayAdjustmentDataID, request);
  }
  noteChange(who, person, null, added);
  return PayAdjustmentDataID;
}

function mustBeNew(
  person: Person,
  fields: Fields,
  days: readonly Day[],
  who: RequestContext,
  replaced?: EmployeePayAdjustment,
) {
  const wanted = days.map((day) => ({ ...fields, PayAdjustmentDate: midnight(day) }));
  const isThere = adjustmentsOf(person, who.book).some(
    (one) => one !== replaced && wanted.some((other) => areSame(one, other)),
  );
  if (isThere) refuse(statusCodes.PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND, texts.copy[who.language]);
}
const furtherDays = (copies: readonly string[] = [], day: Day): Day[] =>
  [...new Set(copies.map(dayIn))].filter((one) => one !== day).sort();
/** Copies an adjustment to several days. If one day is locked, the others are still copied. */
const copy = (
  person: Person,
  entry: Entry,
  days: readonly Day[],
  who: RequestContext,
): AdjustmentCopyResult[] =>
  days.map((day) => {
    const copied = { Date: midnight(day) };
    try {
      add(person, fieldsOf(person, { ...entry, day }, who), entry.payTypeId, who);
      return { ...copied, Success: true };
    } catch (refusal) {
      if (!(refusal instanceof Refusal)) throw refusal;
      return { ...copied, Success: false, Value: refusal.Value };
    }
  });

const find = (person: Person, id: number, who: RequestContext): EmployeePayAdjustment =>
  adjustmentsOf(person, who.book).find((one) => one.PayAdjustmentDataID === id) ??
  decline(who, texts.gone);

function update(
  asked: PersonAdjustmentOperations['UPDATEPAYADJUSTMENTDATAV2']['params'],
  who: RequestContext,
): SaveAdjustmentAnswer {
  mustHave(who, section, 'edit');
  const { book } = who;
  const { PayAdjustmentDataID, PayAdjustmentDataModel: model } = asked;
  const person = personFor(who, asked.UserId);
  const adjustment = find(person, PayAdjustmentDataID, who);
  const before = { ...adjustment };
  mustBeOpen(who, person, [dayIn(adjustment.PayAdjustmentDate!)]);
  const request = buyoutsByAdjustment(book).get(PayAdjustmentDataID);
  // A payout can't become another type, and another type can't become a payout.
  if ((model.PayAdjustmentID === buyoutTypeId) !== (request !== undefined))
    decline(who, texts.type);
  const type = typesFor({ ...who, person }).find(
    (one) => one.PayAdjustmentID === model.PayAdjustmentID,
  );
  // These users can't see the amount, so they must not overwrite it.
  if (!type?.UseFormula && !canSeePay(who)) refuse(statusCodes.ACCESS_DENIED);
  const entry: Entry = {
    typeId: model.PayAdjustmentID,
    day: dayIn(model.PayAdjustmentDate),
    units: Number(model.Unit),
    where: whereOf(person, unitOf(model), model.JCDetailID, model.LDDetailID, who),
    note: asked.Note,
    payTypeId: request?.type.id ?? 0,
  };
  const fields = fieldsOf(person, entry, who, adjustment);
  const copies = furtherDays(asked.CopyDates, entry.day);
  if (asked.CheckExactCopy) mustBeNew(person, fields, [entry.day, ...copies], who, adjustment);

  Object.assign(adjustment, fields);
  if (request) Object.assign(request.days[0]!, { day: entry.day, seconds: entry.units * hour });
  if (asked.MgrApproved) approvedAdjustmentIds(person, book).add(PayAdjustmentDataID);
  else approvedAdjustmentIds(person, book).delete(PayAdjustmentDataID);
  noteChange(who, person, before, adjustment);
  return { ...successEnvelope, PayAdjustmentDataID, CopyResult: copy(person, entry, copies, who) };
}

export const personAdjustmentHandlers: TimeHandlers<PersonAdjustmentOperations> = {
  GETPAYADJUSTMENTSBYUSER: ({ EmployeeID, FromDate, ToDate, SortAscending, SortedColumn }, who) => {
    const { book } = who;
    const person = personFor(who, EmployeeID);
    const [from, to] = rangeAsked(who, FromDate, ToDate);
    const locks = timeUserOf(person, book);
    const isAsked = ({ PayAdjustmentDate: at }: EmployeePayAdjustment) =>
      from <= dayIn(at!) && dayIn(at!) <= to;
    const rows = adjustmentsOf(person, book)
      .filter(isAsked)
      .map((one) => recordOf(person, one, locks, who));
    const inOrder = sortBy(rows, [
      columns[SortedColumn] ?? columns.date,
      'PayAdjustmentDate',
      'PayAdjustmentDataID',
    ]);
    const totals = Object.values(groupBy(rows, (row) => row.PayAdjustmentID)).map((some) => ({
      PayAdjustmentID: some[0]!.PayAdjustmentID,
      PayAdjustmentType: some[0]!.PayAdjustmentType,
      Total: canSeePay(who) ? sumBy(some, ({ Total }) => Math.round(Total! * 100)) / 100 : null,
    }));
    return {
      StatusCode: statusCodes.SUCCESS,
      IsFullyLockedOrClosedDateRange: isShut(to, locks, false),
      ClosedThruDate: locks.TimeCardClosedThru!,
      HighestOrdinalPosition: Math.max(...book.laborLevels.units.map(({ level }) => level)),
      OverviewTotals: totals,
      PayAdjustments: SortAscending ? inOrder : inOrder.reverse(),
    };
  },
  ACKNOWLEDGEPAYADJUSTMENTS: ({ EmployeeID, PayAdjustments }, who) =>
    acknowledge(who, EmployeeID, PayAdjustments, true),
  UNDOACKNOWLEDGEPAYADJUSTMENTS: ({ EmployeeID, PayAdjustments }, who) =>
    acknowledge(who, EmployeeID, PayAdjustments, false),
  'ADMIN.TIMETRACK.PAYADJUSTMENT.ACKNOWLEDGE_PAY_ADJUSTMENTS': (
    { EmployeeID, PayAdjustments },
    who,
  ) => acknowledge(who, EmployeeID, PayAdjustments, true),
  'ADMIN.TIMETRACK.PAYADJUSTMENT.UNDO_ACKNOWLEDGE_PAY_ADJUSTMENTS': (
    { EmployeeID, PayAdjustments },
    who,
  ) => acknowledge(who, EmployeeID, PayAdjustments, false),

  ADDPAYADJUSTMENTDATA: (asked, who) => {
    mustHave(who, section, 'add');
    const person = personFor(who, asked.EmployeeID);
    const entry: Entry = {
      typeId: asked.PayAdjustmentID,
      day: dayIn(asked.PayAdjustmentDate),
      units: Number(asked.Unit),
      where: whereOf(
        person,
        asked.LLDetailIDs.findLast((id) => id > 0) ?? 0,
        asked.LLDetailIDJC,
        asked.LLDetailIDLD,
        who,
      ),
      note: asked.Note,
      payTypeId: asked.PayTypeId ?? 0,
    };
    const fields = fieldsOf(person, entry, who);
    const copies = furtherDays(asked.CopyDates, entry.day);
    if (asked.CheckExactCopy) mustBeNew(person, fields, [entry.day, ...copies], who);
    const PayAdjustmentDataID = add(person, fields, entry.payTypeId, who);
    return {
      ...successEnvelope,
      PayAdjustmentDataID,
      CopyResult: copy(person, entry, copies, who),
    };
  },
  UPDATEPAYADJUSTMENTDATA: update,
  UPDATEPAYADJUSTMENTDATAV2: update,
  DELETEPAYADJUSTMENTDATA: ({ EmployeeID, PayAdjustmentDataID }, who) => {
    mustHave(who, section, 'delete');
    const { book } = who;
    const person = personFor(who, EmployeeID);
    const adjustment = find(person, PayAdjustmentDataID, who);
    mustBeOpen(who, person, [dayIn(adjustment.PayAdjustmentDate!)]);
    const all = adjustmentsOf(person, book);
    all.splice(all.indexOf(adjustment), 1);
    for (const day of buyoutsByAdjustment(book).get(PayAdjustmentDataID)?.days ?? [])
      day.status = 'CancellationApproved';
    return successEnvelope;
  },

  GETUSERPAYADJUSTMENTTYPESBYDATE: ({ EmployeeID, Date: at }, who) => {
    const { book } = who;
    const person = personFor(who, EmployeeID);
    const day = dayIn(at);
    return {
      PayAdjustments: typesOn(person, day, who).map((type) => {
        const { PayAdjustmentID, PayAdjustmentName, UseFormula, UnitLabel, IsDeduction } = type;
        const IsBuyout = PayAdjustmentID === buyoutTypeId;
        return {
          PayAdjustmentID,
          PayAdjustmentName,
          UseFormula,
          IsBuyout,
          PayPerUnit: canSeePay(who)
            ? type.UseEmpPayRate
              ? type.EmpPayRate
              : type.PayPerUnit
            : null,
          ...(dailyUnitLimits[PayAdjustmentID] && { UnitsLimit: dailyUnitLimits[PayAdjustmentID] }),
          ...(IsBuyout && {
            BuyOutTypes: paidOutOn(person, day, book).map((one) => ({
              PayTypeID: one.id,
              PayTypeName: one.name[who.language],
              ProjectedBalance: book.timeOff.balance(person, one, day, true),
            })),
          }),
          ...sandboxOnly({ UnitLabel, IsDeduction, UseEmpPayRate: type.UseEmpPayRate }),
        };
      }),
    };
  },
  GETPAYADJUSTMENTLABORLEVELHIERARCHYFORUSERWITHRATE: ({ UserID, EffectiveDate }, who) => ({
    StatusCode: statusCodes.SUCCESS,
    LaborLevelAssignments: who.book.laborLevels
      .assignmentsOf(personFor(who, UserID), dayIn(EffectiveDate))
      .map((one) => ({
        ...one,
        LLDetailID: one.DetailID,
        ...sandboxOnly({ PayRate: canSeePay(who) ? (payRateByOrgUnit[one.DetailID] ?? 0) : null }),
      })),
  }),
  GET_LABOR_LEVEL_ASSIGNMENTS_FOR_DATE: ({ EffectiveDate }, who) => ({
    value: bookForAdmin(who)
      .laborLevels.all(new Set(), dayIn(EffectiveDate))
      .map(({ DetailID, DetailEndDate = '' }) => ({
        DetailID,
        DetailAssignEndDate: '',
        PayrollMappingEndDate: '',
        DetailEndDate,
      })),
  }),
  'ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY': ({ UserID, PayAdjustmentDataID }, who) => {
    const person = personFor(who, UserID);
    const adjustment = find(person, PayAdjustmentDataID, who);
    return { PayAdjustmentHistory: historyOf(person, adjustment, who) };
  },
};
