import { addDays, type Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { unassigned } from '../../src/codes/codes';
import type { RouteStop } from '../../src/mileage/mileage';
import type { TimeCardOperations } from '../../src/operations/time-card';
import type {
  EmployeePayAdjustment,
  PayAdjustmentType,
} from '../../src/pay-adjustments/pay-adjustments';
import type { Booking, WallClock } from '../../src/records/records';
import type { TimeBook } from '../book';
import { decline, ownPersonOf, type RequestContext, type TimeHandlers } from '../handlers';
import { oncePerBook } from '../once-per-book';
import { unitOf } from '../people/labor-levels';
import { bakery, userIdOf } from '../schedules/usual';
import { isOpenFor } from '../settings';
import { approvedAdjustmentIds } from '../time-cards/approvals';
import type { KeptRequest } from '../time-off/book';
import { dayIn, midnight } from '../wall-clock';

type Handlers = TimeHandlers<{
  [Name in keyof TimeCardOperations as Name extends `EMPLOYEE.PAYADJUSTMENT${string}`
    ? Name
    : never]: TimeCardOperations[Name];
}>;

const texts = {
  locked: {
    en: 'This day is locked. Choose a later one.',
    es: 'Este día está bloqueado. Elija uno posterior.',
  },
  gone: { en: 'This adjustment no longer exists.', es: 'Este ajuste ya no existe.' },
  amount: { en: 'Enter an amount above 0.', es: 'Ingrese más de 0.' },
  managers: { en: 'Ask your manager to change this.', es: 'Pida a su gerente que lo cambie.' },
  limit: { en: 'That’s over the limit for one day.', es: 'Eso es más de lo permitido por día.' },
  type: {
    en: 'This type of adjustment can’t be entered.',
    es: 'No se puede registrar este tipo de ajuste.',
  },
} as const;

const usual = {
  UnitLabel: '',
  StartDateTime: '2020-01-01T00:00:00',
  EndDateTime: '2099-12-31T23:59:59',
  UseFormula: false,
  UseEmpPayRate: false,
  EmpPayRate: 0,
  PayPerUnit: 0,
  OperatorType: 0,
  IsDeduction: false,
  IsDeleted: false,
} as const;

export const buyoutTypeId = 6;
export const typesFor = ({
  person,
  language,
  book,
}: Pick<RequestContext, 'person' | 'language' | 'book'>): PayAdjustmentType[] => {
  const name = (en: string, es: string) => (language === 'es' ? es : en);
  const rate = person?.pay.type === 'hourly' ? Number(person.pay.rate) : 0;
  return [
    {
      ...usual,
      PayAdjustmentID: 1,
      PayAdjustmentName: name('Mileage', 'Millaje'),
      UnitLabel: name('miles', 'millas'),
      UseFormula: true,
      PayPerUnit: 0.725,
    },
    {
      ...usual,
      PayAdjustmentID: 2,
      PayAdjustmentName: name('Tool allowance', 'Subsidio para herramientas'),
    },
    {
      ...usual,
      PayAdjustmentID: 3,
      PayAdjustmentName: name('On-call hours', 'Horas de guardia'),
      UnitLabel: name('hours', 'horas'),
      UseFormula: true,
      UseEmpPayRate: true,
      EmpPayRate: rate,
    },
    {
      ...usual,
      PayAdjustmentID: 4,
      PayAdjustmentName: name('Uniform', 'Uniforme'),
      IsDeduction: true,
    },
    {
      ...usual,
      PayAdjustmentID: 5,
      PayAdjustmentName: name('Referral bonus', 'Bono por recomendación'),
      StartDateTime: '2026-03-01T00:00:00',
    },
    {
      ...usual,
      PayAdjustmentID: buyoutTypeId,
      PayAdjustmentName: name('Time off paid out', 'Pago de tiempo libre'),
      UnitLabel: name('hours', 'horas'),
      UseFormula: true,
      UseEmpPayRate: true,
      EmpPayRate: person ? hourOf(person, book) : 0,
    },
  ];
};
/** Returns the pay for one hour. A salary is divided by the usual hours. */
function hourOf({ pay }: Person, { company }: TimeBook): number {
  if (pay.type === 'hourly') return Number(pay.rate);
  return Math.round((Number(pay.rate) / (company.pays === 'BI_WEEKLY' ? 80 : 40)) * 100) / 100;
}
/** The types that employees can enter. Managers enter the others. */
const allowed = [1, 2, 3, 4];
/** Units with their own pay rate. 112 is that of the drivers. */
export const payRateByOrgUnit: Readonly<Record<number, number>> = { 112: 26.35 };
export const rateFor = (
  where: Booking,
  type: Pick<PayAdjustmentType, 'UseEmpPayRate' | 'EmpPayRate' | 'PayPerUnit'>,
): number =>
  type.UseEmpPayRate ? (payRateByOrgUnit[unitOf(where)] ?? type.EmpPayRate!) : type.PayPerUnit!;

/** Returns the hourly pay in the employee's usual unit, which may have its own rate. */
export const buyoutRateOf = (person: Person, book: TimeBook): number =>
  payRateByOrgUnit[unitOf(book.laborLevels.bookingOf(book.laborLevels.usualFor(person)))] ??
  hourOf(person, book);

/** Calculates with whole numbers, to avoid rounding errors. */
export function amountOf(change: Booking & { Unit: unknown }, type: PayAdjustmentType): number {
  const units = Number(change.Unit);
  const whole = (figure: number) => Math.round(figure * 10_000);
  const cents = type.UseFormula
    ? Math.round((whole(units) * whole(rateFor(change, type))) / 1_000_000)
    : Math.round(whole(units) / 100);
  return (type.IsDeduction ? -cents : cents) / 100;
}

export const routesByAdjustment = oncePerBook(() => new Map<number, readonly RouteStop[]>());

let lastId = 0;

const stop = (
  Address: string,
  lat: number,
  lng: number,
  Distance: number,
  Time: WallClock,
): RouteStop => ({
  Address,
  Location: { lat, lng },
  Accuracy: 12,
  Distance,
  Time,
});
/** Each driver of the bakery has a paid trip three days ago. */
function firstTrip(person: Person, book: TimeBook): EmployeePayAdjustment[] {
  if (book.company.caid !== bakery || !/driver/i.test(person.job)) return [];
  const day = addDays(book.today, -3);
  const PayAdjustmentDataID = ++lastId;
  routesByAdjustment(book).set(PayAdjustmentDataID, [
    stop('40 Main Street, Columbus, OH 43215', 39.957, -82.999, 0, `${day}T06:10:00`),
    stop('212 Finch Street, Columbus, OH 43206', 39.944, -82.972, 2.4, `${day}T06:31:00`),
    stop('17 Station Road, Delaware, OH 43015', 40.299, -83.068, 31.6, `${day}T07:24:00`),
  ]);
  approvedAdjustmentIds(person, book).add(PayAdjustmentDataID);
  const where = book.laborLevels.bookingOf(book.laborLevels.usualFor(person));
  const made = {
    ...where,
    PayAdjustmentDataID,
    PayAdjustmentID: 1,
    PayAdjustmentDate: midnight(day),
    Notes: '',
    Unit: 34,
  };
  return [{ ...made, Amount: 24.65, EmpApproved: false }];
}

/** The adjustments of an employee. Some employees get an allowance every other week. */
const keptFor = oncePerBook((book, weid): EmployeePayAdjustment[] => {
  const person = book.company.everybody.find((one) => one.weid === weid);
  if (!person) return [];
  const seed = userIdOf(person);
  const trip = firstTrip(person, book);
  if (seed % 4 !== 1 || person.status !== 'active' || book.punchesHere(person)) return trip;
  const allowances = [8, 22, 36].map((ago) => {
    const Amount = 15 + (seed % 5) * 2.5;
    const PayAdjustmentDate = midnight(addDays(book.today, -ago));
    return {
      ...book.laborLevels.bookingOf(book.laborLevels.usualFor(person)),
      PayAdjustmentDataID: ++lastId,
      PayAdjustmentID: 2,
      PayAdjustmentDate,
      Notes: '',
      Unit: Amount,
      Amount,
      // Approved together with the hours of their pay period.
      EmpApproved: ago > 14,
    };
  });
  return [...allowances, ...trip];
});
export const adjustmentsOf = (person: Person, book: TimeBook): EmployeePayAdjustment[] =>
  keptFor(book, person.weid);

export const buyoutsByAdjustment = oncePerBook(() => new Map<number, KeptRequest>());
/** Pays out time off. The pay adjustment is already approved, because the request was. */
export function payOut(
  person: Person,
  request: KeptRequest,
  { book, language }: Pick<RequestContext, 'book' | 'language'>,
): void {
  const type = typesFor({ person, language, book }).find(
    ({ PayAdjustmentID }) => PayAdjustmentID === buyoutTypeId,
  )!;
  for (const { day, seconds } of request.days) {
    const PayAdjustmentDataID = book.newId();
    const where = book.laborLevels.bookingOf(book.laborLevels.usualFor(person));
    const made = {
      ...where,
      PayAdjustmentID: buyoutTypeId,
      PayAdjustmentDate: midnight(day),
      Notes: request.note,
      Unit: seconds / 3600,
    };
    adjustmentsOf(person, book).push({
      ...made,
      PayAdjustmentDataID,
      Amount: amountOf(made, type),
      EmpApproved: false,
    });
    approvedAdjustmentIds(person, book).add(PayAdjustmentDataID);
    buyoutsByAdjustment(book).set(PayAdjustmentDataID, request);
  }
}
const dayOf = ({ PayAdjustmentDate }: { PayAdjustmentDate?: string }) => dayIn(PayAdjustmentDate);

export const dailyUnitLimits: Readonly<Record<number, number>> = { 3: 8 };
type Entered = Pick<EmployeePayAdjustment, 'PayAdjustmentID' | 'PayAdjustmentDate' | 'Unit'>;
/**
 * Refuses units above the daily limit. `replaced` is the previous version of the adjustment, which
 * doesn't count.
 */
export function mustBeWithinDailyLimit(
  who: RequestContext,
  person: Person,
  entered: Entered,
  replaced?: EmployeePayAdjustment,
): void {
  const { PayAdjustmentID: type } = entered;
  const isBeside = (one: EmployeePayAdjustment) =>
    one !== replaced && one.PayAdjustmentID === type && dayOf(one) === dayOf(entered);
  const units = sumBy([entered, ...adjustmentsOf(person, who.book).filter(isBeside)], ({ Unit }) =>
    Number(Unit ?? 0),
  );
  if (units > (dailyUnitLimits[type] ?? Number.POSITIVE_INFINITY)) decline(who, texts.limit);
}

export const adjustmentsIn = (who: RequestContext, from: Day, to: Day): EmployeePayAdjustment[] =>
  adjustmentsOf(ownPersonOf(who), who.book).filter((one) => from <= dayOf(one) && dayOf(one) <= to);

function find(id: number, who: RequestContext) {
  const found =
    adjustmentsOf(ownPersonOf(who), who.book).find((one) => one.PayAdjustmentDataID === id) ??
    decline(who, texts.gone);
  if (!isOpenFor(who, dayOf(found))) decline(who, texts.locked);
  if (!allowed.includes(found.PayAdjustmentID)) decline(who, texts.managers);
  return found;
}

export const payAdjustments: Handlers = {
  'EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES': (_, who) => ({ value: typesFor(who) }),
  'EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS': () => ({ value: allowed }),
  'EMPLOYEE.PAYADJUSTMENT.GET_LL_OVERRIDE_PAY_RATE': ({ LLDetailID }) => ({
    value: payRateByOrgUnit[LLDetailID] ?? 0,
  }),
  'EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA': ({ StartDate, EndDate }, who) => ({
    value: adjustmentsIn(who, dayIn(StartDate), dayIn(EndDate)),
  }),
  'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA': (change, who) => {
    const { book } = who;
    const type = typesFor(who).find((one) => one.PayAdjustmentID === change.PayAdjustmentID);
    if (!type || !allowed.includes(type.PayAdjustmentID)) return decline(who, texts.type);
    if (!isOpenFor(who, dayOf(change))) decline(who, texts.locked);
    if (Number(change.Unit) <= 0) decline(who, texts.amount);
    const replaced =
      change.PayAdjustmentDataID === undefined ? undefined : find(change.PayAdjustmentDataID, who);
    mustBeWithinDailyLimit(
      who,
      ownPersonOf(who),
      { ...change, Unit: Number(change.Unit) },
      replaced,
    );
    const { laborLevels } = book;
    const PayAdjustmentDataID = change.PayAdjustmentDataID ?? ++lastId;
    const saved: EmployeePayAdjustment = {
      ...change,
      ...laborLevels.detailsOf(unitOf(change) || laborLevels.homeOf(ownPersonOf(who)).LLDetailID),
      JCDetailID: change.JCDetailID || unassigned,
      LDDetailID: change.LDDetailID || unassigned,
      PayAdjustmentDataID,
      Unit: Number(change.Unit),
      Amount: amountOf(change, type),
      EmpApproved: false,
    };
    if (!replaced) adjustmentsOf(ownPersonOf(who), book).push(saved);
    else {
      Object.assign(replaced, saved);
      // The amount has changed, so the old acknowledgement isn't valid any more.
      approvedAdjustmentIds(ownPersonOf(who), book).delete(PayAdjustmentDataID);
    }
    return { value: PayAdjustmentDataID };
  },
  'EMPLOYEE.PAYADJUSTMENTDATA.DELETE_PAY_ADJUSTMENT_DATA': ({ PayAdjustmentDataID }, who) => {
    const all = adjustmentsOf(ownPersonOf(who), who.book);
    all.splice(all.indexOf(find(PayAdjustmentDataID, who)), 1);
    return undefined;
  },
  'EMPLOYEE.PAYADJUSTMENTDATA.UPDATE_EMPLOYEE_APPROVAL': ({ PayAdjustmentDataIDs }, who) => {
    for (const one of adjustmentsOf(ownPersonOf(who), who.book))
      if (PayAdjustmentDataIDs.includes(one.PayAdjustmentDataID)) one.EmpApproved = true;
    return { value: true };
  },
};
