import { postalAddressTypes } from '../../src/codes/codes';
import { type AnyAddress, boxNumberIn, getCountryCode, getPostalCode, isPOBox } from '../../src/delivery/delivery';
import { CanadianProvinceType, StateGeoAreaType } from '../../src/geo-areas/geo-areas';
import type { AccountAddress, NewAddress, PackageAddress } from '../../src/records/records';
import type { Refusal } from '../messages';

const regions = { US: StateGeoAreaType, CA: CanadianProvinceType };

/** As the company keeps it, however it is written: a state may come as "OH" or "OHIO". */
export function typedAddress(sent: AnyAddress): NewAddress {
  const written: Partial<PackageAddress & AccountAddress['clientPostalAddress'] & NewAddress> = sent;
  const country = getCountryCode(sent) as keyof typeof regions;
  const state = written.countrySubdivision ?? written.stateGaId ?? written.state ?? '';
  const [, postalCode, postalExtension] = /^(\d{5})-?(\d{4})$/.exec(getPostalCode(sent)) ?? [undefined, getPostalCode(sent), undefined];
  const first = written.addressLine1 ?? written.address1 ?? '';
  const second = written.addressLine2 ?? written.address2;
  return {
    ...(isPOBox(sent)
      ? { postalAddressType: postalAddressTypes.box, poBoxNumber: boxNumberIn(written.poBoxNumber ?? first) }
      : { postalAddressType: postalAddressTypes.street, address1: first, ...(second && { address2: second }) }),
    city: written.city ?? '',
    state: regions[country]?.find(({ abbreviation, value }) => [abbreviation, value].includes(state))?.value ?? state,
    country,
    postalCode: postalCode ?? '',
    ...(postalExtension && { postalExtension }),
  };
}

/** By the first digit of their postal codes. */
const statesByCode = [
  'CT MA ME NH NJ RI VT',
  'DE NY PA',
  'DC MD NC SC VA WV',
  'AL FL GA MS TN',
  'IN KY MI OH',
  'IA MN MT ND SD WI',
  'IL KS MO NE',
  'AR LA OK TX',
  'AZ CO ID NM NV UT WY',
  'AK CA HI OR WA',
];
/** By the first letter. */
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

/** Why nothing sent there would arrive. Of other countries than these two nobody knows. */
export function faultsOfAddress(sent: AnyAddress): Refusal[] {
  const { country, state, postalCode, postalAddressType, address1 = '', city } = typedAddress(sent);
  const region = regions[country as keyof typeof regions]?.find(({ value }) => value === state);
  if (!city || (country in regions && !region)) return [{ id: 'ADDRESS220' }];
  if (!region) return [];
  const first = postalCode.charAt(0).toUpperCase();
  const meant = (country === 'US' ? statesByCode[Number(first || Number.NaN)] : provincesByCode[first]) ?? '';
  const faults: Refusal[] = [];
  if (!meant.split(' ').includes(region.abbreviation)) faults.push({ id: 'ADDRESS221', args: [postalCode, region.name] });
  if (postalAddressType === postalAddressTypes.street && !/\d/.test(address1 ?? '')) faults.push({ id: 'ADDRESS222' });
  return faults;
}
