import { postalAddressTypes } from '@vandrel/company/codes';
import { boxNumberIn } from '@vandrel/company/delivery';
import { CanadianProvinceType, countryOf, StateGeoAreaType } from '@vandrel/company/geo-areas';
import type { NewAddress } from '@vandrel/company/records';
import type { NewWorker } from '@vandrel/people/adding';
import { pickBy } from 'es-toolkit';

/** People’s records have them by their abbreviations. */
const states = [...StateGeoAreaType, ...CanadianProvinceType];

/** What is typed of an address. */
export function addressIn({ line1, line2, city, state, postalCode, country }: NonNullable<NewWorker['address']> = {}): NewAddress {
  const number = boxNumberIn(line1);
  const isBox = number !== (line1 ?? '').trim();
  // Applicants write it as they like.
  const region = state?.trim().toUpperCase();
  return {
    postalAddressType: isBox ? postalAddressTypes.box : postalAddressTypes.street,
    address1: isBox ? '' : (line1 ?? ''),
    address2: line2 ?? '',
    poBoxNumber: isBox ? number : '',
    city: city ?? '',
    state: states.find(({ abbreviation, name }) => abbreviation === region || name.toUpperCase() === region)?.value ?? '',
    postalCode: postalCode ?? '',
    country: countryOf(country)?.value ?? (country || 'US'),
  };
}

/** As the people service takes it. */
export function addressOf({ postalAddressType, address1, address2, poBoxNumber, city, state, postalCode, country }: NewAddress) {
  const isBox = postalAddressType === postalAddressTypes.box;
  const lines = isBox
    ? // The second line of a street that was typed before is no part of it.
      { line1: `PO Box ${boxNumberIn(poBoxNumber)}`, line2: address1 ? '' : (address2 ?? '') }
    : { line1: address1 ?? '', line2: address2 ?? '' };
  const code = states.find(({ value }) => value === state)?.abbreviation;
  return pickBy({ ...lines, city, state: code, postalCode, country }, Boolean) as NonNullable<NewWorker['address']>;
}
