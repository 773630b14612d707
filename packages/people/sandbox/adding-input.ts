import { isDay } from '@vandrel/core/day';
import type { ServerMessage } from '@vandrel/framework/messages';
import {
  createRefuseWith,
  type Refusal as RefusalOf,
  refusalTranslator,
} from '@vandrel/sandbox/refusals';
import type { Unit } from '@vandrel/sandbox/units';
import { isEmptyObject, pickBy } from 'es-toolkit';
import type { EnteredAddress, NewWorker } from '../src/adding/adding';
import type { PostalAddress } from '../src/records/records';
import type { PeopleBook } from './book';

const en = {
  PEOPLE201: 'Enter a first name.',
  PEOPLE202: 'Enter a last name.',
  PEOPLE203: 'Use up to 80 characters.',
  PEOPLE204: 'Check the email address.',
  PEOPLE205: 'Enter a phone number with ten digits.',
  PEOPLE206: 'Enter all nine digits of the tax ID.',
  PEOPLE207: 'Someone here already has this number.',
  PEOPLE208: 'Check the birth date.',
  PEOPLE209: 'Choose the first day at work.',
  PEOPLE210: 'Enter the job title.',
  PEOPLE211: 'This department no longer exists. Choose another one.',
  PEOPLE212: 'This location no longer exists. Choose another one.',
  PEOPLE213: 'This department belongs to another location.',
  PEOPLE214: 'Enter an amount above zero.',
  PEOPLE215: 'Check the ZIP code.',
  PEOPLE216: '“{0}” isn’t a worker type. Use Employee or Contractor.',
  PEOPLE217: 'Choose whether the pay is per hour or per year.',
  PEOPLE218: 'Someone above in this file has the same number.',
  PEOPLE219: '“{0}” isn’t a date. Enter it like 2026-03-31.',
  PEOPLE221:
    'We can’t read this file. Choose a spreadsheet (XLSX) without a password, or a CSV file.',
  PEOPLE222: 'This file has no people in it.',
  PEOPLE223: 'This file has more than {0} people in it. Split it into several files.',
  PEOPLE224: 'The first row has no column “{0}”. Use our template.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  PEOPLE201: 'Escriba el nombre.',
  PEOPLE202: 'Escriba el apellido.',
  PEOPLE203: 'Use 80 caracteres como máximo.',
  PEOPLE204: 'Revise el correo electrónico.',
  PEOPLE205: 'Escriba un número de teléfono de diez dígitos.',
  PEOPLE206: 'Escriba los nueve dígitos del número fiscal.',
  PEOPLE207: 'Alguien de la empresa ya tiene este número.',
  PEOPLE208: 'Revise la fecha de nacimiento.',
  PEOPLE209: 'Elija el primer día de trabajo.',
  PEOPLE210: 'Escriba el puesto.',
  PEOPLE211: 'Ese departamento ya no existe. Elija otro.',
  PEOPLE212: 'Esa ubicación ya no existe. Elija otra.',
  PEOPLE213: 'Este departamento pertenece a otra ubicación.',
  PEOPLE214: 'Escriba un importe mayor que cero.',
  PEOPLE215: 'Revise el código postal.',
  PEOPLE216: '“{0}” no es un tipo de trabajador. Use Employee o Contractor.',
  PEOPLE217: 'Elija si el pago es por hora o por año.',
  PEOPLE218: 'Alguien más arriba en este archivo tiene el mismo número.',
  PEOPLE219: '“{0}” no es una fecha. Escríbala como 2026-03-31.',
  PEOPLE221:
    'No podemos leer este archivo. Elija una hoja de cálculo (XLSX) sin contraseña o un archivo CSV.',
  PEOPLE222: 'En este archivo no hay personas.',
  PEOPLE223: 'Este archivo tiene más de {0} personas. Divídalo en varios archivos.',
  PEOPLE224: 'En la primera fila no hay ninguna columna “{0}”. Use nuestra plantilla.',
};
export type Refusal = RefusalOf<Id>;
export const message = refusalTranslator(en, es);
export const refuseWith = createRefuseWith(message);

/** Returns whether a date exists. February 30 doesn't. */
export const isRealDay = (text: string): boolean =>
  isDay(text) && new Date(`${text}T00:00Z`).toJSON()?.startsWith(text) === true;

export const digitsIn = (text = ''): string => text.replace(/\D/g, '');

/** Formats a tax id: "123-45-6789" for a person, or "12-3456789" for a company. */
export function taxIdIn(text: string | undefined, isCompany: boolean): string {
  const digits = digitsIn(text);
  const groups = isCompany
    ? [digits.slice(0, 2), digits.slice(2)]
    : [digits.slice(0, 3), digits.slice(3, 5), digits.slice(5)];
  return digits && groups.join('-');
}
/** Converts an entered address to the format of the records. Returns undefined if it is empty. */
export function postalAddressIn(address: EnteredAddress = {}): PostalAddress | undefined {
  const { line1, line2, city, state, postalCode, country = 'US' } = address;
  const fields = pickBy(
    {
      addressLine1: line1,
      addressLine2: line2,
      city,
      state,
      postalCode: country === 'US' ? digitsIn(postalCode) : postalCode,
    },
    Boolean,
  );
  if (isEmptyObject(fields)) return undefined;
  const isPoBox = /^PO Box /.test(line1 ?? '');
  return { ...fields, country, ...(isPoBox && { poBoxIndicator: true }) };
}

/**
 * Matches numbers such as 000-00-0000 and 111-11-1111, which users enter if they don't know the
 * real one.
 */
const isFiller = /^(000|(\d)\2{8}$)/;

/** Returns whether somebody at the company already has this tax id. */
const hasNumber = (book: PeopleBook, number: string): boolean =>
  book.everybody.some((person) => digitsIn(book.factsOf(person).taxId) === number);

/**
 * Returns the unit in which a new employee works. Without a chosen unit, this is the unit of their
 * place. If there is no place either, it is the only shop, or the whole company if it has several
 * shops.
 */
export function unitFor(
  { company, world }: PeopleBook,
  { organizationUnitId, locationId }: NewWorker,
): Unit | undefined {
  const { places, unitPeople } = world.book('company', company);
  if (organizationUnitId) return places.unitByKey(organizationUnitId);
  const unitOfPlace = locationId && unitPeople.unitAt(locationId);
  if (unitOfPlace) return unitOfPlace;
  const shops = company.units.filter(({ level, lastDay }) => level === 2 && !lastDay);
  return shops.length === 1 ? shops[0] : company.units[0];
}

/** Returns the errors in the data of a new person, with their fields. */
export function faultsIn(worker: NewWorker, book: PeopleBook, language: string): ServerMessage[] {
  const {
    firstName,
    lastName,
    companyName,
    email,
    phone,
    taxId,
    birthDate,
    hireDate,
    jobTitle,
    pay,
    address,
  } = worker;
  const { organizationUnitId, locationId } = worker;
  const { places, unitPeople } = book.world.book('company', book.company);
  const isPerson = worker.workerType === 'EMPLOYEE' || !companyName?.trim();
  const unit = unitFor(book, worker);
  const number = digitsIn(taxId);
  const hasLocation =
    !locationId || places.locations.some(({ primaryId }) => primaryId.entityKey === locationId);
  const isElsewhere = unit && locationId && !unitPeople.placesOf(unit).includes(locationId);
  const isUnknownDay = (day: string | undefined) => day && !isRealDay(day);
  const isAmerican = !address?.country || address.country === 'US';
  const checks: [
    isWrong: unknown,
    field: keyof NewWorker | 'address.postalCode',
    id: Id,
    arg?: string,
  ][] = [
    [isPerson && !firstName?.trim(), 'firstName', 'PEOPLE201'],
    [isPerson && !lastName?.trim(), 'lastName', 'PEOPLE202'],
    ...(['firstName', 'middleName', 'lastName', 'companyName', 'jobTitle'] as const).map(
      (name) =>
        [(worker[name]?.length ?? 0) > 80, name, 'PEOPLE203'] as [boolean, keyof NewWorker, Id],
    ),
    [email && !/^[^\s@]+@[^\s@]+$/.test(email), 'email', 'PEOPLE204'],
    [phone && digitsIn(phone).length !== 10, 'phone', 'PEOPLE205'],
    [taxId && (number.length !== 9 || isFiller.test(number)), 'taxId', 'PEOPLE206'],
    [number && hasNumber(book, number), 'taxId', 'PEOPLE207'],
    [isUnknownDay(birthDate), 'birthDate', 'PEOPLE219', birthDate],
    [birthDate && !isUnknownDay(birthDate) && birthDate >= book.today, 'birthDate', 'PEOPLE208'],
    [isUnknownDay(hireDate), 'hireDate', 'PEOPLE219', hireDate],
    [worker.workerType === 'EMPLOYEE' && !hireDate, 'hireDate', 'PEOPLE209'],
    [!jobTitle?.trim(), 'jobTitle', 'PEOPLE210'],
    [organizationUnitId && !unit, 'organizationUnitId', 'PEOPLE211'],
    [!hasLocation, 'locationId', 'PEOPLE212'],
    [hasLocation && organizationUnitId && isElsewhere, 'organizationUnitId', 'PEOPLE213'],
    [
      pay && !(/^\d{1,8}(\.\d{1,4})?$/.test(pay.amount) && Number(pay.amount) > 0),
      'pay',
      'PEOPLE214',
    ],
    [
      isAmerican && address?.postalCode && !/^\d{5}(-?\d{4})?$/.test(address.postalCode),
      'address.postalCode',
      'PEOPLE215',
    ],
  ];
  return checks.flatMap(([isWrong, field, id, arg]) =>
    isWrong ? [message({ id, ...(arg && { args: [arg] }), field }, language)] : [],
  );
}
