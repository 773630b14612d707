import type { Day } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import type { Demographic } from '@vandrel/people/records';
import type { Key } from '../texts/en';
import { type AddressTexts, addressTextsOf } from './addresses';
import type { Personal, PersonalRecord } from './personal-record';

export interface Change {
  id: string;
  label: Key;
  current: string;
  previous: string;
}

export const demographicOf = ({ worker, user }: Personal = {}): Demographic | undefined =>
  worker?.demographic ?? user?.demographic;
export const personAddressTexts = ({ worker, user }: Personal = {}): AddressTexts =>
  addressTextsOf((worker?.communication ?? user?.communication)?.postal);

const anyAddressText = ({ delivery, residential }: AddressTexts) => delivery || residential;

interface ComingChange {
  day: Day;
  text: string;
}
/**
 * Returns the next planned change after the selected date, and the day on which it takes effect.
 */
function nextChange(
  { workerEffectivity = {}, selectedDate, selectedPersonal }: PersonalRecord,
  read: (personal: Personal) => string,
): ComingChange | undefined {
  const currentText = read(selectedPersonal);
  const days = Object.keys(workerEffectivity).sort();
  const day = days.find(
    (one) => one > selectedDate && read({ worker: workerEffectivity[one] }) !== currentText,
  );
  return day === undefined ? undefined : { day, text: read({ worker: workerEffectivity[day] }) };
}
export const comingAddress = (record: PersonalRecord) =>
  nextChange(record, (personal) =>
    anyAddressText(personAddressTexts(personal)).replaceAll('\n', ', '),
  );
export const comingName = (record: PersonalRecord) =>
  nextChange(
    record,
    (personal) =>
      (personal.worker?.isCompanyContractor && personal.worker.companyName) ||
      formatLegalName(demographicOf(personal)),
  );

export function formatLegalName({
  firstName,
  middleName,
  lastName,
  suffix,
}: Demographic = {}): string {
  return standardFormatName(firstName, middleName, lastName, suffix);
}

/** Returns what changed on the selected date. Only names and addresses are stored by date. */
export function changesIn({
  selectedPersonal: now,
  previousPersonal: before,
}: PersonalRecord): Change[] {
  const change = (
    id: string,
    label: Key,
    read: (personal?: Personal) => string | undefined,
  ): Change => ({
    id,
    label,
    current: read(now) ?? '',
    previous: read(before) ?? '',
  });
  const name = now.worker?.isCompanyContractor
    ? change(
        'personalSection.name.effectivity',
        'people.personal.companyName',
        (personal) => personal?.worker?.companyName,
      )
    : change('personalSection.legalName', 'people.personal.legalName', (personal) =>
        formatLegalName(demographicOf(personal)),
      );
  const address = change('addressSection.Address', 'people.personal.address', (personal) =>
    anyAddressText(personAddressTexts(personal)),
  );
  const deliveryAddress = change(
    'addressSection.deliveryAddress',
    'people.personal.deliveryAddress',
    (personal) => personAddressTexts(personal).delivery,
  );
  const residentialAddress = change(
    'addressSection.residentialAddress',
    'people.personal.residentialAddress',
    (personal) => personAddressTexts(personal).residential,
  );
  const hasOneAddress = personAddressTexts(now).isOnlyOne && personAddressTexts(before).isOnlyOne;
  const addresses = hasOneAddress ? [address] : [deliveryAddress, residentialAddress];
  return [name, ...addresses].filter(({ current, previous }) => current !== previous);
}
