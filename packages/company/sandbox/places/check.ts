import { type AnyAddress, readAddress } from '../../src/address/address';
import { postalAddressTypes } from '../../src/codes/codes';
import { regionsOf } from '../../src/geo-areas/geo-areas';
import type { NewAddress } from '../../src/records/records';
import type { Refusal } from '../messages';

/** Converts an address from any format to the one that the company stores. */
export function asKeptAddress(sent: AnyAddress): NewAddress {
  const address = readAddress(sent);
  const [postalCode = '', postalExtension] =
    address.country === 'US' ? address.postalCode.split('-') : [address.postalCode];
  return { ...address, postalCode, ...(postalExtension && { postalExtension }) };
}

/** The states by the first digit of their postal codes. */
const statesByCode: Readonly<Record<string, string>> = {
  0: 'CT MA ME NH NJ RI VT',
  1: 'DE NY PA',
  2: 'DC MD NC SC VA WV',
  3: 'AL FL GA MS TN',
  4: 'IN KY MI OH',
  5: 'IA MN MT ND SD WI',
  6: 'IL KS MO NE',
  7: 'AR LA OK TX',
  8: 'AZ CO ID NM NV UT WY',
  9: 'AK CA HI OR WA',
};
/** The provinces by the first letter of their postal codes. */
const provincesByCode: Readonly<Record<string, string>> = {
  A: 'NL',
  B: 'NS',
  C: 'PE',
  E: 'NB',
  G: 'QC',
  H: 'QC',
  J: 'QC',
  K: 'ON',
  L: 'ON',
  M: 'ON',
  N: 'ON',
  P: 'ON',
  R: 'MB',
  S: 'SK',
  T: 'AB',
  V: 'BC',
  X: 'NT NU',
  Y: 'YT',
};

/**
 * Returns why post can't be delivered to an address. Only addresses in the United States and Canada
 * are checked.
 */
export function faultsOfAddress(sent: AnyAddress): Refusal[] {
  const {
    country,
    state,
    postalCode,
    postalAddressType,
    address1 = '',
    city,
  } = asKeptAddress(sent);
  const regions = regionsOf(country);
  const region = regions.find(({ value }) => value === state);
  if (!city || (regions.length > 0 && !region)) return [{ id: 'ADDRESS220' }];
  if (!region) return [];
  const firstCharacter = postalCode.charAt(0).toUpperCase();
  const regionsByCode = country === 'US' ? statesByCode : provincesByCode;
  const possibleRegions = (regionsByCode[firstCharacter] ?? '').split(' ');
  const faults: Refusal[] = [];
  if (!possibleRegions.includes(region.abbreviation))
    faults.push({ id: 'ADDRESS221', args: [postalCode, region.name] });
  if (postalAddressType === postalAddressTypes.street && !/\d/.test(address1 ?? ''))
    faults.push({ id: 'ADDRESS222' });
  return faults;
}
