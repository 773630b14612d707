import { postalAddressTypes } from '@vandrel/company/codes';
import { CanadianProvinceType, StateGeoAreaType } from '@vandrel/company/geo-areas';
import type { NewAddress } from '@vandrel/company/records';
import type { NewWorker } from '@vandrel/people/adding';
import { pickBy } from 'es-toolkit';

/** People’s records have them by their abbreviations. */
const states = [...StateGeoAreaType, ...CanadianProvinceType];

/** What is typed of an address. */
export function addressIn({ line1, line2, city, state, postalCode, country }: NonNullable<NewWorker['address']> = {}): NewAddress {
  const [, poBoxNumber = ''] = /^PO Box (.*)$/.exec(line1 ?? '') ?? [];
  return {
    postalAddressType: poBoxNumber ? postalAddressTypes.box : postalAddressTypes.street,
    address1: poBoxNumber ? '' : (line1 ?? ''),
    address2: line2 ?? '',
    poBoxNumber,
    city: city ?? '',
    state: states.find(({ abbreviation, name }) => abbreviation === state || name === state)?.value ?? '',
    postalCode: postalCode ?? '',
    country: country || 'US',
  };
}

/** As the people service takes it. */
export function addressOf({ postalAddressType, address1, address2, poBoxNumber, city, state, postalCode, country }: NewAddress) {
  const isBox = postalAddressType === postalAddressTypes.box;
  const lines = isBox ? { line1: `PO Box ${poBoxNumber}` } : { line1: address1 ?? '', line2: address2 ?? '' };
  const code = states.find(({ value }) => value === state)?.abbreviation;
  return pickBy({ ...lines, city, state: code, postalCode, country }, Boolean) as NonNullable<NewWorker['address']>;
}
