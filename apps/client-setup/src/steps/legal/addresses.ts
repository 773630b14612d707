import { packageTypes, postalAddressTypes } from '@vandrel/company/codes';
import { boxNumberIn } from '@vandrel/company/delivery';
import { CanadianProvinceType, CountryGeoAreaType, countryOf, type GeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import type { DeliveryPackageAddress, LegalAddress, NewDeliveryAddress } from '@vandrel/company/profile';
import type { NewAddress } from '@vandrel/company/records';
import { isEqual } from 'es-toolkit';

type PostalAddress = NonNullable<NonNullable<DeliveryPackageAddress['deliveryAddress']>['postalAddress']>;
type Sent = Extract<NewDeliveryAddress, { postalAddress: object }>['postalAddress'];

const { box, street } = postalAddressTypes;
export const isBox = ({ postalAddressType }: Pick<NewAddress, 'postalAddressType'>): boolean => postalAddressType === box;
const regionsOf = (country: string): readonly GeoArea[] => (country === 'CA' ? CanadianProvinceType : StateGeoAreaType);
const found = (areas: readonly GeoArea[], isIt: (area: GeoArea) => boolean) => areas.find(isIt)?.value ?? '';

export const noAddress: NewAddress = {
  postalAddressType: street,
  address1: '',
  address2: '',
  poBoxNumber: '',
  city: '',
  state: '',
  postalCode: '',
  country: 'US',
};

/** As somebody edits it. */
export function fromLegal({ clientPostalAddress: address }: LegalAddress): NewAddress {
  const { addressLine1 = '', addressLine2 = '', city, countrySubdivision, countryCodeISO = 'US', poBoxIndicator } = address;
  const country = countryOf(countryCodeISO)?.value ?? '';
  const { zip = '', plus4 } = address.usPostalCodeComponents ?? {};
  return plain({
    postalAddressType: poBoxIndicator ? box : street,
    address1: addressLine1,
    address2: addressLine2,
    poBoxNumber: addressLine1,
    city,
    state: found(regionsOf(country), ({ abbreviation }) => abbreviation === countrySubdivision),
    postalCode: plus4 ? `${zip}-${plus4}` : zip,
    country,
  });
}

const codeOf = ({ country, state }: NewAddress) => regionsOf(country).find(({ value }) => value === state)?.abbreviation ?? '';

export function toLegal(address: NewAddress): LegalAddress['clientPostalAddress'] {
  const { address1, address2, poBoxNumber, city, postalCode, country } = plain(address);
  const [zip = '', plus4] = postalCode.split('-');
  return {
    addressLine1: (isBox(address) ? `PO BOX ${poBoxNumber}` : address1) ?? '',
    ...(address2 && { addressLine2: address2 }),
    city,
    countrySubdivision: codeOf(address),
    usPostalCodeComponents: { zip, ...(plus4 && { plus4 }) },
    countryCodeISO: CountryGeoAreaType.find(({ value }) => value === country)?.isoCode ?? '',
    poBoxIndicator: isBox(address),
  };
}

export function fromDelivery(address: PostalAddress): NewAddress {
  const { postalAddressType, poBoxNumber, address1, address2, city, stateName, countryName, postalCode } = address;
  const country = found(CountryGeoAreaType, ({ name }) => name === countryName) || 'US';
  return plain({
    postalAddressType,
    address1: address1 ?? '',
    address2: address2 ?? '',
    poBoxNumber: poBoxNumber ?? '',
    city,
    postalCode,
    country,
    state: found(regionsOf(country), ({ name }) => name === stateName),
  });
}

export function toDelivery(address: NewAddress): Sent {
  const { postalAddressType, poBoxNumber, address1, address2, city, postalCode, country } = plain(address);
  return {
    postalAddressType,
    ...(isBox(address)
      ? { poBoxNumber: poBoxNumber ?? '', address1: null, address2: null }
      : { poBoxNumber: null, address1: address1 ?? '', address2: address2 ?? '' }),
    city,
    state: codeOf(address),
    country,
    postalCode,
  };
}

/** Of a box only what tells it from others, and nothing of the other kind of address: somebody may have entered both. */
export const plain = (address: NewAddress): NewAddress => ({
  ...address,
  ...(isBox(address) ? { address1: '', address2: '', poBoxNumber: boxNumberIn(address.poBoxNumber) } : { poBoxNumber: '' }),
});

/** What came back is what was sent, also where that had more: nobody else has changed it. */
export const asEntered = (found: NewAddress, sent: NewAddress | undefined): NewAddress =>
  sent && isEqual(plain(sent), found) ? sent : found;

const types: readonly string[] = [packageTypes.quarter, packageTypes.year];
/** What the firm mails to every company: first the returns of a quarter, then the forms of a year. */
export const mailOf = (packages: readonly DeliveryPackageAddress[]): DeliveryPackageAddress[] =>
  types.flatMap((type) => packages.find(({ deliveryPackageType }) => deliveryPackageType === type) ?? []);
