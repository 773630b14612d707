import { stateCode } from '../../src/address/address';
import type { AddressCleanseInfo, PlaceAddress } from '../../src/places/places';
import type { NewAddress } from '../../src/records/records';
import { message, type Refusal } from '../messages';
import { isBox, isCompleteAddress } from './addresses';
import { asKeptAddress, faultsOfAddress } from './check';
import { isSameTown, townOf } from './towns';

export function placeAddressOf(address: NewAddress): PlaceAddress {
  const { address1, address2, city, country, postalCode, postalExtension } = address;
  return {
    addressLine1: address1 ?? '',
    ...(address2 && { addressLine2: address2 }),
    city,
    countrySubdivision: `${country}-${stateCode(address)}`,
    postalCode: [postalCode, postalExtension].filter(Boolean).join('-'),
    countryCodeISO: country,
  };
}

/** Returns why an address can't be a workplace, even if post arrives there. */
export function faultOfPlace(address: PlaceAddress): Refusal | undefined {
  const postal = asKeptAddress(address);
  if (isBox(postal)) return { id: 'PLACE231', field: 'address.addressLine1' };
  return isCompleteAddress(postal) ? undefined : { id: 'ADDRESS220', field: 'address' };
}

/**
 * Returns the correction of a complete address, or undefined if the address is correct. The town is
 * looked up by the postal code.
 */
export function cleanseInfoOf(
  address: PlaceAddress,
  language: 'en' | 'es',
): AddressCleanseInfo | undefined {
  const postal = asKeptAddress(address);
  const town = postal.country === 'CA' ? undefined : townOf(postal.postalCode);
  const isInTown = town?.state === stateCode(postal) && isSameTown(town.city, postal.city);
  if (town && !isInTown)
    return {
      invalidAddress: false,
      normalizedAddress: { ...address, city: town.city, countrySubdivision: `US-${town.state}` },
    };
  const faults = faultsOfAddress(postal);
  return faults.length > 0
    ? { invalidAddress: true, messages: faults.map((fault) => message(fault, language)) }
    : undefined;
}
