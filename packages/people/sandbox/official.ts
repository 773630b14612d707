import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { compact, isEmptyObject } from 'es-toolkit';
import { addressUses } from '../src/codes/codes';
import type { OfficialData, PostalAddress } from '../src/records/records';
import type { PeopleBook } from './book';
import { type AddressesByKey, usageTypesOf, zipText } from './facts';
import { readableText } from './rights';

/** Replaces all but the last four digits by asterisks. */
const masked = (taxId: string | undefined) =>
  readableText({ visible: true, partialMask: true }, taxId);

/**
 * Returns the keys of the home address and of the delivery address. The latter is only set if it is
 * a different one.
 */
function keysIn(addresses: AddressesByKey): { address: string; deliveryAddress?: string } {
  const keyFor = (use: string) =>
    Object.keys(addresses).find((key) => {
      const { usageTypes = usageTypesOf(addressUses.delivery) } = addresses[key]!;
      return usageTypes.some(({ name }) => name === use);
    });
  const home = keyFor(addressUses.residential);
  const delivery = keyFor(addressUses.delivery);
  return {
    address: home ?? delivery ?? 'home',
    deliveryAddress: home && delivery !== home ? delivery : undefined,
  };
}

export function officialDataOn(book: PeopleBook, person: Person, day: Day): OfficialData {
  const { taxId, birthDate } = book.factsOf(person);
  const { addresses } = book.historyOf(person).valuesOn(day);
  const keys = keysIn(addresses);
  const deliveryAddress = keys.deliveryAddress && addresses[keys.deliveryAddress];
  return {
    ...book.namesOn(person, day),
    taxId,
    birthDate,
    address: addresses[keys.address],
    ...(deliveryAddress && { deliveryAddress }),
  };
}

export function changeOfficialData(
  book: PeopleBook,
  person: Person,
  from: Day,
  change: OfficialData,
): void {
  const { taxId, birthDate, address, deliveryAddress, ...names } = change;
  if (!isEmptyObject(names)) book.rename(person, from, names);
  Object.assign(book.factsOf(person), taxId && { taxId }, birthDate && { birthDate });
  if (taxId) person.taxId = masked(taxId);
  if (!address && !deliveryAddress) return;
  const history = book.historyOf(person);
  const { addresses } = history.valuesOn(from);
  const keys = keysIn(addresses);
  const allUses = usageTypesOf(addressUses.delivery, addressUses.residential);
  /** An address keeps the uses of the one that it replaces. */
  const replacing = (key: string, newAddress: PostalAddress) => ({
    [key]: {
      ...newAddress,
      usageTypes: addresses[key] ? addresses[key].usageTypes : allUses,
    },
  });
  history.change(from, {
    addresses: {
      ...addresses,
      ...(address && replacing(keys.address, address)),
      ...(deliveryAddress && replacing(keys.deliveryAddress ?? 'post', deliveryAddress)),
    },
  });
}

/** Masks the tax id for the users who decide on a change. */
export const withMaskedTaxId = (data: OfficialData): OfficialData =>
  data.taxId ? { ...data, taxId: masked(data.taxId) } : data;
/** Returns the date in English and in Spanish. */
export function dayText(day: Day): readonly [string, string] {
  const written = (language: string) =>
    new Intl.DateTimeFormat(language, { dateStyle: 'long', timeZone: 'UTC' }).format(
      new Date(`${day}T00:00Z`),
    );
  return [written('en-US'), written('es-US')];
}
export function officialFieldText(
  data: OfficialData,
  name: keyof OfficialData,
): string | undefined {
  const value = withMaskedTaxId(data)[name];
  if (!value || typeof value !== 'object') return value ?? undefined;
  const region = compact([value.state, zipText(value.postalCode)]).join(' ');
  return compact([value.addressLine1, value.addressLine2, value.city, region]).join(', ');
}
