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
import type { Booking } from '../../src/records/records';
import type { TimeBook } from '../book';
import { ownPersonOf, type RequestContext, refuseBecause, type TimeHandlers } from '../handlers';
import { unitIdOf } from '../people/labor-levels';
import { bakery, userIdOf } from '../schedules/usual';
import { canChangeOwnDay } from '../settings';
import { storedPerBook } from '../stored-per-book';
import { approvedAdjustmentIds } from '../time-cards/approvals';
import type { StoredRequest } from '../time-off/book';
import { dayIn, midnightWallClock } from '../wall-clock';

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

const usualType = {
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

const mileageTypeId = 1;
const allowanceTypeId = 2;
const onCallTypeId = 3;
const uniformTypeId = 4;
const referralTypeId = 5;
export const buyoutTypeId = 6;
export const adjustmentTypesFor = ({
  person,
  language,
  book,
}: Pick<RequestContext, 'person' | 'language' | 'book'>): PayAdjustmentType[] => {
  const name = (en: string, es: string) => (language === 'es' ? es : en);
  const rate = person?.pay.type === 'hourly' ? Number(person.pay.rate) : 0;
  return [
    {
      ...usualType,
      PayAdjustmentID: mileageTypeId,
      PayAdjustmentName: name('Mileage', 'Millaje'),
      UnitLabel: name('miles', 'millas'),
      UseFormula: true,
      PayPerUnit: 0.725,
    },
    {
      ...usualType,
      PayAdjustmentID: allowanceTypeId,
      PayAdjustmentName: name('Tool allowance', 'Subsidio para herramientas'),
    },
    {
      ...usualType,
      PayAdjustmentID: onCallTypeId,
      PayAdjustmentName: name('On-call hours', 'Horas de guardia'),
      UnitLabel: name('hours', 'horas'),
      UseFormula: true,
      UseEmpPayRate: true,
      EmpPayRate: rate,
    },
    {
      ...usualType,
      PayAdjustmentID: uniformTypeId,
      PayAdjustmentName: name('Uniform', 'Uniforme'),
      IsDeduction: true,
    },
    {
      ...usualType,
      PayAdjustmentID: referralTypeId,
      PayAdjustmentName: name('Referral bonus', 'Bono por recomendación'),
      StartDateTime: '2026-03-01T00:00:00',
    },
    {
      ...usualType,
      PayAdjustmentID: buyoutTypeId,
      PayAdjustmentName: name('Time off paid out', 'Pago de tiempo libre'),
      UnitLabel: name('hours', 'horas'),
      UseFormula: true,
      UseEmpPayRate: true,
      EmpPayRate: person ? hourlyPayOf(person, book) : 0,
    },
  ];
};
/** Returns the pay for one hour. A salary is divided by the usual hours. */
function hourlyPayOf({ pay }: Person, { company }: TimeBook): number {
  if (pay.type === 'hourly') return Number(pay.rate);
  return Math.round((Number(pay.rate) / (company.pays === 'BI_WEEKLY' ? 80 : 40)) * 100) / 100;
}
/** The types that employees can enter. Managers enter the others. */
const typeIdsForEmployees: number[] = [mileageTypeId, allowanceTypeId, onCallTypeId, uniformTypeId];
/** Units with their own pay rate. 112 is that of the drivers. */
export const payRateByOrgUnit: Readonly<Record<number, number>> = { 112: 26.35 };
export const rateFor = (
  booking: Booking,
  type: Pick<PayAdjustmentType, 'UseEmpPayRate' | 'EmpPayRate' | 'PayPerUnit'>,
): number =>
  type.UseEmpPayRate ? (payRateByOrgUnit[unitIdOf(booking)] ?? type.EmpPayRate!) : type.PayPerUnit!;

/** Returns the hourly pay in the employee's usual unit, which may have its own rate. */
export const buyoutRateOf = (person: Person, book: TimeBook): number =>
  payRateByOrgUnit[unitIdOf(book.laborLevels.bookingOf(book.laborLevels.defaultPlaceOf(person)))] ??
  hourlyPayOf(person, book);

/** Calculates with whole numbers, to avoid rounding errors. */
export function dollarAmountOf(
  change: Booking & { Unit: unknown },
  type: PayAdjustmentType,
): number {
  const units = Number(change.Unit);
  const whole = (figure: number) => Math.round(figure * 10_000);
  const cents = type.UseFormula
    ? Math.round((whole(units) * whole(rateFor(change, type))) / 1_000_000)
    : Math.round(whole(units) / 100);
  return (type.IsDeduction ? -cents : cents) / 100;
}

export const routesByAdjustment = storedPerBook(() => new Map<number, readonly RouteStop[]>());

let lastId = 0;

/** Each driver of the bakery has a paid trip three days ago. */
function sampleTripOf(person: Person, book: TimeBook): EmployeePayAdjustment[] {
  if (book.company.caid !== bakery || !/driver/i.test(person.job)) return [];
  const day = addDays(book.today, -3);
  const PayAdjustmentDataID = ++lastId;
  routesByAdjustment(book).set(PayAdjustmentDataID, [
    {
      Address: '40 Main Street, Columbus, OH 43215',
      Location: { lat: 39.957, lng: -82.999 },
      Accuracy: 12,
      Distance: 0,
      Time: `${day}T06:10:00`,
    },
    {
      Address: '212 Finch Street, Columbus, OH 43206',
      Location: { lat: 39.944, lng: -82.972 },
      Accuracy: 12,
      Distance: 2.4,
      Time: `${day}T06:31:00`,
    },
    {
      Address: '17 Station Road, Delaware, OH 43015',
      Location: { lat: 40.299, lng: -83.068 },
      Accuracy: 12,
      Distance: 31.6,
      Time: `${day}T07:24:00`,
    },
  ]);
  approvedAdjustmentIds(person, book).add(PayAdjustmentDataID);
  const trip = {
    ...book.laborLevels.bookingOf(book.laborLevels.defaultPlaceOf(person)),
    PayAdjustmentDataID,
    PayAdjustmentID: mileageTypeId,
    PayAdjustmentDate: midnightWallClock(day),
    Notes: '',
    Unit: 34,
  };
  return [{ ...trip, Amount: 24.65, EmpApproved: false }];
}

/** The adjustments of an employee. Some employees get an allowance every other week. */
const storedAdjustmentsOf = storedPerBook((book, weid): EmployeePayAdjustment[] => {
  const person = book.company.everybody.find((one) => one.weid === weid);
  if (!person) return [];
  const userId = userIdOf(person);
  const trip = sampleTripOf(person, book);
  if (userId % 4 !== 1 || person.status !== 'active' || book.canSignIn(person)) return trip;
  const allowances = [8, 22, 36].map((ago) => {
    const Amount = 15 + (userId % 5) * 2.5;
    const PayAdjustmentDate = midnightWallClock(addDays(book.today, -ago));
    return {
      ...book.laborLevels.bookingOf(book.laborLevels.defaultPlaceOf(person)),
      PayAdjustmentDataID: ++lastId,
      PayAdjustmentID: allowanceTypeId,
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
  storedAdjustmentsOf(book, person.weid);

export const buyoutsByAdjustment = storedPerBook(() => new Map<number, StoredRequest>());
/** Pays out time off. The pay adjustment is already approved, because the request was. */
export function payOut(
  person: Person,
  request: StoredRequest,
  { book, language }: Pick<RequestContext, 'book' | 'language'>,
): void {
  const type = adjustmentTypesFor({ person, language, book }).find(
    ({ PayAdjustmentID }) => PayAdjustmentID === buyoutTypeId,
  )!;
  const place = book.laborLevels.bookingOf(book.laborLevels.defaultPlaceOf(person));
  for (const { day, seconds } of request.days) {
    const PayAdjustmentDataID = book.newId();
    const fields = {
      ...place,
      PayAdjustmentID: buyoutTypeId,
      PayAdjustmentDate: midnightWallClock(day),
      Notes: request.note,
      Unit: seconds / 3600,
    };
    adjustmentsOf(person, book).push({
      ...fields,
      PayAdjustmentDataID,
      Amount: dollarAmountOf(fields, type),
      EmpApproved: false,
    });
    approvedAdjustmentIds(person, book).add(PayAdjustmentDataID);
    buyoutsByAdjustment(book).set(PayAdjustmentDataID, request);
  }
}
const dayOf = ({ PayAdjustmentDate }: { PayAdjustmentDate?: string }) => dayIn(PayAdjustmentDate);

export const dailyUnitLimits: Readonly<Record<number, number>> = { [onCallTypeId]: 8 };
type Entered = Pick<EmployeePayAdjustment, 'PayAdjustmentID' | 'PayAdjustmentDate' | 'Unit'>;
/**
 * Refuses units above the daily limit. `replaced` is the previous version of the adjustment, which
 * doesn't count.
 */
export function mustBeWithinDailyLimit(
  context: RequestContext,
  person: Person,
  entered: Entered,
  replacedAdjustment?: EmployeePayAdjustment,
): void {
  const { PayAdjustmentID: type } = entered;
  const others = adjustmentsOf(person, context.book).filter(
    (one) =>
      one !== replacedAdjustment && one.PayAdjustmentID === type && dayOf(one) === dayOf(entered),
  );
  const units = sumBy([entered, ...others], ({ Unit }) => Number(Unit ?? 0));
  if (units > (dailyUnitLimits[type] ?? Number.POSITIVE_INFINITY))
    refuseBecause(context, texts.limit);
}

export const adjustmentsIn = (
  context: RequestContext,
  from: Day,
  to: Day,
): EmployeePayAdjustment[] =>
  adjustmentsOf(ownPersonOf(context), context.book).filter(
    (one) => from <= dayOf(one) && dayOf(one) <= to,
  );

function findEditable(id: number, context: RequestContext) {
  const adjustment =
    adjustmentsOf(ownPersonOf(context), context.book).find(
      (one) => one.PayAdjustmentDataID === id,
    ) ?? refuseBecause(context, texts.gone);
  if (!canChangeOwnDay(context, dayOf(adjustment))) refuseBecause(context, texts.locked);
  if (!typeIdsForEmployees.includes(adjustment.PayAdjustmentID))
    refuseBecause(context, texts.managers);
  return adjustment;
}

export const ownAdjustmentHandlers: Handlers = {
  'EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES': (_, context) => ({
    value: adjustmentTypesFor(context),
  }),
  'EMPLOYEE.PAYADJUSTMENT.GET_PREFERENCE_PAY_ADJUSTMENT_TYPE_IDS': () => ({
    value: typeIdsForEmployees,
  }),
  'EMPLOYEE.PAYADJUSTMENT.GET_LL_OVERRIDE_PAY_RATE': ({ LLDetailID }) => ({
    value: payRateByOrgUnit[LLDetailID] ?? 0,
  }),
  'EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA': ({ StartDate, EndDate }, context) => ({
    value: adjustmentsIn(context, dayIn(StartDate), dayIn(EndDate)),
  }),
  'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA': (change, context) => {
    const { book } = context;
    const type = adjustmentTypesFor(context).find(
      (one) => one.PayAdjustmentID === change.PayAdjustmentID,
    );
    if (!type || !typeIdsForEmployees.includes(type.PayAdjustmentID))
      return refuseBecause(context, texts.type);
    if (!canChangeOwnDay(context, dayOf(change))) refuseBecause(context, texts.locked);
    if (Number(change.Unit) <= 0) refuseBecause(context, texts.amount);
    const replacedAdjustment =
      change.PayAdjustmentDataID === undefined
        ? undefined
        : findEditable(change.PayAdjustmentDataID, context);
    mustBeWithinDailyLimit(
      context,
      ownPersonOf(context),
      { ...change, Unit: Number(change.Unit) },
      replacedAdjustment,
    );
    const { laborLevels } = book;
    const PayAdjustmentDataID = change.PayAdjustmentDataID ?? ++lastId;
    const savedAdjustment: EmployeePayAdjustment = {
      ...change,
      ...laborLevels.detailsOf(
        unitIdOf(change) || laborLevels.homeOf(ownPersonOf(context)).LLDetailID,
      ),
      JCDetailID: change.JCDetailID || unassigned,
      LDDetailID: change.LDDetailID || unassigned,
      PayAdjustmentDataID,
      Unit: Number(change.Unit),
      Amount: dollarAmountOf(change, type),
      EmpApproved: false,
    };
    if (!replacedAdjustment) adjustmentsOf(ownPersonOf(context), book).push(savedAdjustment);
    else {
      Object.assign(replacedAdjustment, savedAdjustment);
      // The amount has changed, so the old acknowledgement isn't valid any more.
      approvedAdjustmentIds(ownPersonOf(context), book).delete(PayAdjustmentDataID);
    }
    return { value: PayAdjustmentDataID };
  },
  'EMPLOYEE.PAYADJUSTMENTDATA.DELETE_PAY_ADJUSTMENT_DATA': ({ PayAdjustmentDataID }, context) => {
    const adjustments = adjustmentsOf(ownPersonOf(context), context.book);
    adjustments.splice(adjustments.indexOf(findEditable(PayAdjustmentDataID, context)), 1);
    return undefined;
  },
  'EMPLOYEE.PAYADJUSTMENTDATA.UPDATE_EMPLOYEE_APPROVAL': ({ PayAdjustmentDataIDs }, context) => {
    for (const one of adjustmentsOf(ownPersonOf(context), context.book))
      if (PayAdjustmentDataIDs.includes(one.PayAdjustmentDataID)) one.EmpApproved = true;
    return { value: true };
  },
};
