import { readAddress } from '@vandrel/company/address';
import type { NewAddress } from '@vandrel/company/records';
import { type Day, isDay, today } from '@vandrel/core/day';
import { phoneDigits } from '@vandrel/core/phone';
import { emailsIn } from '@vandrel/people/person';
import type { PersonalChange } from '@vandrel/people/records';
import { compact, isEqual, mapValues, pick, pickBy } from 'es-toolkit';
import { enteredAddressOf } from '../person/address-form';
import { phoneText } from '../person/contacts';
import { oneLine } from '../person/one-line';
import { addressFor } from './addresses';
import { demographicOf, personAddressTexts } from './changes';
import { type PersonalRecord, recordOnDate } from './personal-record';

type Text = Exclude<keyof PersonalChange, 'effectiveDate' | 'address' | 'deliveryAddress'>;
export interface PersonalForm extends Record<Text, string> {
  effectiveDate: Day;
  /** The home address, or the only one. */
  address: NewAddress;
  deliveryAddress: NewAddress;
}

/**
 * Returns the form with the values of the selected date. The tax number is always empty, because it
 * can only be replaced.
 */
export function formOf({ selectedPersonal }: PersonalRecord): PersonalForm {
  const { worker } = selectedPersonal;
  const { dateOfBirth, ...names } = demographicOf(selectedPersonal) ?? {};
  const { communication } = worker ?? {};
  const emails = emailsIn(communication);
  const personalEmail = emails.find(({ usageType }) => usageType !== 'WORK');
  const workEmail = emails.find(({ usageType }) => usageType === 'WORK');
  const mobile = compact(communication?.telecom ?? []).find(({ type }) => type === 'MOBILE');
  const delivery = addressFor('delivery', communication?.postal);
  const home = addressFor('residential', communication?.postal);
  return {
    firstName: names.firstName ?? '',
    lastName: names.lastName ?? '',
    companyName: worker?.companyName ?? '',
    preferredFirstName: names.preferredFirstName ?? '',
    preferredLastName: names.preferredLastName ?? '',
    pronoun: names.pronoun ?? '',
    taxId: '',
    birthDate: dateOfBirth ?? '',
    personalEmail: personalEmail?.emailAddress ?? '',
    workEmail: workEmail?.emailAddress ?? '',
    mobilePhone: phoneText(mobile && { ...mobile, subscriberExtension: undefined }) ?? '',
    effectiveDate: today(),
    address: readAddress(home ?? delivery),
    deliveryAddress: readAddress(delivery),
  };
}

/**
 * Returns the record on the entered day. While the day is incomplete, the record stays as it is.
 */
export const recordOnEnteredDay = (record: PersonalRecord, day: Day): PersonalRecord =>
  isDay(day) ? recordOnDate(record, day) : record;
const datedFields = ['firstName', 'lastName', 'companyName', 'address', 'deliveryAddress'] as const;
const datedValuesOn = (
  record: PersonalRecord,
  day: Day,
): Pick<PersonalForm, (typeof datedFields)[number]> =>
  pick(formOf(recordOnEnteredDay(record, day)), datedFields);

/**
 * Returns the values of a pending change. The tax number is left out, because it can only be
 * replaced.
 */
function requestedValuesIn({ changeRequest }: PersonalRecord): Partial<PersonalForm> {
  const { effectiveDate, wished = {} } = changeRequest ?? {};
  const { taxId: _, address, deliveryAddress, ...texts } = wished;
  const addresses = mapValues(pickBy({ address, deliveryAddress }, Boolean), (one) =>
    readAddress(one),
  );
  return { ...pickBy({ ...texts, effectiveDate }, Boolean), ...addresses } as Partial<PersonalForm>;
}
/** Returns the form for a day, with the values of that day and of a pending change. */
export const formOn = (
  record: PersonalRecord,
  day = record.changeRequest?.effectiveDate ?? today(),
): PersonalForm => ({
  ...formOf(record),
  ...datedValuesOn(record, day),
  ...requestedValuesIn(record),
});

const taxIdOf = ({ selectedPersonal: { worker, user } }: PersonalRecord) =>
  (worker?.taxIdentification ?? user?.taxIdentification)?.id ?? '';
const digitsOf = (text: string) => text.replace(/\D/g, '');
/**
 * Returns the tax number that a colleague has entered since `recordBefore` was loaded, if it
 * differs from the one that the user enters.
 */
export function otherTaxId(
  enteredTaxId: string,
  recordBefore: PersonalRecord,
  currentRecord: PersonalRecord,
): string {
  const currentTaxId = taxIdOf(currentRecord);
  const wasChanged = currentTaxId !== taxIdOf(recordBefore);
  const isOther = digitsOf(currentTaxId) !== digitsOf(enteredTaxId);
  return enteredTaxId && wasChanged && isOther ? currentTaxId : '';
}

/**
 * Changes the day on which the change takes effect. Fields that the user hasn't edited get the
 * values of the new day.
 */
export function withEffectiveDate(
  effectiveDate: Day,
  form: PersonalForm,
  record: PersonalRecord,
): PersonalForm {
  const formerValues = datedValuesOn(record, form.effectiveDate);
  const isUnedited = (_: unknown, name: (typeof datedFields)[number]) =>
    isEqual(form[name], formerValues[name]);
  return { ...form, effectiveDate, ...pickBy(datedValuesOn(record, effectiveDate), isUnedited) };
}

/**
 * True if home and delivery address are separate, but have the same text. The form then shows only
 * one address and changes both.
 */
function isForBoth({ selectedPersonal }: PersonalRecord): boolean {
  const { delivery, residential } = personAddressTexts(selectedPersonal);
  const { postal } = selectedPersonal.worker?.communication ?? {};
  return (
    delivery !== '' &&
    delivery === residential &&
    addressFor('delivery', postal) !== addressFor('residential', postal)
  );
}
export const hasTwoAddresses = ({ selectedPersonal }: PersonalRecord): boolean =>
  !personAddressTexts(selectedPersonal).isOnlyOne;

/**
 * True if the change should take effect now. In the morning, the company's time zone may still have
 * the previous day, so the day isn't sent and the service chooses it.
 */
const isFromNowOn = (day: Day) => day === today() && new Date().getHours() < 12;

const textsIn = ({
  effectiveDate,
  address,
  deliveryAddress,
  mobilePhone,
  ...texts
}: PersonalForm): Record<Text, string> => ({
  ...mapValues(texts, oneLine),
  mobilePhone: phoneDigits(mobilePhone),
});

/**
 * Returns the changed fields, and all fields of a pending change, because this request replaces it.
 * Names and addresses are stored by date, so they are compared with those on the chosen day.
 */
export function changeIn(form: PersonalForm, record: PersonalRecord): PersonalChange {
  const { effectiveDate, address, deliveryAddress } = form;
  const requested = requestedValuesIn(record);
  const storedForm = { ...formOf(record), ...datedValuesOn(record, effectiveDate) };
  const textsBefore = textsIn(storedForm);
  const change: PersonalChange = pickBy(
    textsIn(form),
    (text, name) => name in requested || text !== textsBefore[name],
  );
  if (requested.address || !isEqual(address, storedForm.address))
    change.address = enteredAddressOf(address);
  if (change.address && isForBoth(recordOnEnteredDay(record, effectiveDate)))
    change.deliveryAddress = change.address;
  else if (requested.deliveryAddress || !isEqual(deliveryAddress, storedForm.deliveryAddress))
    change.deliveryAddress = enteredAddressOf(deliveryAddress);
  const isDated = datedFields.some((name) => change[name] !== undefined);
  return { ...change, ...(isDated && !isFromNowOn(effectiveDate) && { effectiveDate }) };
}
