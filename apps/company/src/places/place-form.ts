import { readAddress, stateCode } from '@vandrel/company/address';
import { postalAddressTypes } from '@vandrel/company/codes';
import type { Place, PlaceAddress, PlaceDraft, PlaceWorker } from '@vandrel/company/places';
import type { NewAddress } from '@vandrel/company/records';
import type { Day } from '@vandrel/core/day';
import { phoneDigits } from '@vandrel/core/phone';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { lastDayOf } from '../charges/job-or-assignment-form';

export interface PlaceForm extends NewAddress {
  locationName: string;
  phone: string;
  startDate: Day;
  endDate: Day;
  /** The people who will work at the location from now on. */
  workers: readonly PlaceWorker[];
}

/** A work location always has a street address, even if its lines look like a PO box. */
export const addressFormOf = (address?: PlaceAddress): NewAddress =>
  readAddress({ ...address, postalAddressType: postalAddressTypes.street });

function addressIn({
  address1,
  address2,
  city,
  state,
  postalCode,
  country,
}: NewAddress): PlaceAddress {
  const region = stateCode({ country, state });
  return {
    addressLine1: address1?.trim() ?? '',
    ...(address2?.trim() && { addressLine2: address2.trim() }),
    city: city.trim(),
    ...(region && { countrySubdivision: `${country}-${region}` }),
    postalCode: postalCode.trim(),
    countryCodeISO: country,
  };
}

export const formOf = (place: Partial<Place>): PlaceForm => ({
  locationName: place.locationName ?? '',
  ...addressFormOf(place.address),
  phone: place.phone ?? '',
  startDate: place.startDate?.day ?? '',
  endDate: lastDayOf(place) ?? '',
  workers: [],
});

/** An older phone number may have an extension. It is kept. */
function phoneIn({ phone }: PlaceForm): string {
  const digits = phoneDigits(phone);
  return digits.length === 10 ? digits : phone;
}

export const placeIn = (form: PlaceForm): PlaceDraft => ({
  locationName: form.locationName.trim(),
  address: addressIn(form),
  phone: phoneIn(form),
  startDate: form.startDate ? CalendarDate.of(form.startDate) : undefined,
  endDate: form.endDate ? CalendarDate.of(form.endDate) : undefined,
});
