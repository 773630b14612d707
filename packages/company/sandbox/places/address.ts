import { StateGeoAreaType } from '../../src/geo-areas/geo-areas';
import type { AddressCleanseInfo, PlaceAddress } from '../../src/places/places';
import type { NewAddress } from '../../src/records/records';
import { message, type Refusal } from '../messages';
import { isBox, isWhole } from './addresses';
import { faultsOfAddress, typedAddress } from './check';
import { isSameTown, townOf } from './towns';

/** Places name a state with its country: "US-KY". */
const stateIn = (countrySubdivision = '') => countrySubdivision.replace(/^[A-Z]{2}-/, '');

export const postalOf = ({ countrySubdivision, countryCodeISO = 'US', ...address }: PlaceAddress): NewAddress =>
  typedAddress({ ...address, countryCodeISO, countrySubdivision: stateIn(countrySubdivision) } as never);

export function placeAddressOf({ address1, address2, city, state, country, postalCode, postalExtension }: NewAddress): PlaceAddress {
  const region = StateGeoAreaType.find(({ value }) => value === state)?.abbreviation ?? state;
  return {
    addressLine1: address1 ?? '',
    ...(address2 && { addressLine2: address2 }),
    city,
    countrySubdivision: `${country}-${region}`,
    postalCode: [postalCode, postalExtension].filter(Boolean).join('-'),
    countryCodeISO: country,
  };
}

/** Why nobody can work there, whatever the post says of it. */
export function faultOfPlace(address: PlaceAddress): Refusal | undefined {
  const postal = postalOf(address);
  if (isBox(postal) || /^\s*(p\.?\s*o\.?\s*)?box\b/i.test(address.addressLine1 ?? ''))
    return { id: 'PLACE231', field: 'address.addressLine1' };
  return isWhole(postal) ? undefined : { id: 'ADDRESS220', field: 'address' };
}

/** What the post has against a whole address, if anything. A postal code that it knows tells the town. */
export function cleansed(address: PlaceAddress, language: 'en' | 'es'): AddressCleanseInfo | undefined {
  const town = address.countryCodeISO === 'CA' ? undefined : townOf(address.postalCode);
  const isRight = !town || (isSameTown(town.city, address.city ?? '') && town.state === stateIn(address.countrySubdivision));
  if (town && !isRight)
    return { invalidAddress: false, normalizedAddress: { ...address, city: town.city, countrySubdivision: `US-${town.state}` } };
  const faults = faultsOfAddress(postalOf(address));
  return faults.length > 0 ? { invalidAddress: true, messages: faults.map((fault) => message(fault, language)) } : undefined;
}
