import { postalAddressTypes } from '@vandrel/company/codes';
import { phoneDigits } from '@vandrel/company/contacts';
import { CanadianProvinceType, type GeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import type { Place, PlaceAddress, PlaceDraft, PlaceWorker } from '@vandrel/company/places';
import type { NewAddress } from '@vandrel/company/records';
import type { Day } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { lastDayOf } from '../charges/charge-form';

export interface PlaceForm extends NewAddress {
  locationName: string;
  phone: string;
  startDate: Day;
  endDate: Day;
  /** Those who are to work there from now on. */
  workers: readonly PlaceWorker[];
}

const regions: Readonly<Record<string, readonly GeoArea[]>> = { US: StateGeoAreaType, CA: CanadianProvinceType };

/** Places name a state with its country: "US-KY". */
const stateIn = ({ countrySubdivision, state }: PlaceAddress): string =>
  countrySubdivision?.replace(/^[A-Z]{2}-/, '') ?? (typeof state === 'object' ? state.reportingCode : state) ?? '';

export function addressFormOf(address: PlaceAddress = {}): NewAddress {
  const { addressLine1 = '', addressLine2 = '', city = '', postalCode = '', countryCodeISO: country = 'US' } = address;
  const region = stateIn(address);
  const state = regions[country]?.find(({ abbreviation }) => abbreviation === region)?.value ?? region;
  const postalAddressType = postalAddressTypes.street;
  return { postalAddressType, address1: addressLine1, address2: addressLine2, city, state, postalCode, country };
}

function addressIn({ address1, address2, city, state, postalCode, country }: NewAddress): PlaceAddress {
  const region = regions[country]?.find(({ value }) => value === state)?.abbreviation ?? state;
  return {
    addressLine1: address1?.trim() ?? '',
    ...(address2?.trim() && { addressLine2: address2.trim() }),
    city: city.trim(),
    ...(region && { countrySubdivision: `${country}-${region}` }),
    postalCode: postalCode.trim(),
    countryCodeISO: country,
  };
}

/** "8 Canal Street, Floor 2, Covington, KY 41011". */
export function addressText(address: PlaceAddress = {}): string {
  const { addressLine1, addressLine2, city, postalCode, countryCodeISO } = address;
  const region = [stateIn(address), postalCode].filter(Boolean).join(' ');
  const country = countryCodeISO === 'US' ? undefined : countryCodeISO;
  return [addressLine1, addressLine2, city, region, country].filter(Boolean).join(', ');
}

export const formOf = (place: Partial<Place>): PlaceForm => ({
  locationName: place.locationName ?? '',
  ...addressFormOf(place.address),
  phone: place.phone ?? '',
  startDate: place.startDate?.day ?? '',
  endDate: lastDayOf(place) ?? '',
  workers: [],
});

export const placeIn = (form: PlaceForm): PlaceDraft => ({
  locationName: form.locationName.trim(),
  address: addressIn(form),
  phone: phoneDigits(form.phone),
  startDate: form.startDate ? CalendarDate.of(form.startDate) : undefined,
  endDate: form.endDate ? CalendarDate.of(form.endDate) : undefined,
});
