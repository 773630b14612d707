import { isPOBox, readAddress, stateCode } from '@vandrel/company/address';
import { packageTypes } from '@vandrel/company/codes';
import type {
  DeliveryAddressChoice,
  DeliveryPackageAddress,
  LegalAddress,
} from '@vandrel/company/profile';
import type { NewAddress } from '@vandrel/company/records';
import { isEqual } from 'es-toolkit';

export function toLegalAddress(entered: NewAddress): LegalAddress['clientPostalAddress'] {
  const address = readAddress(entered);
  const { address1, address2, poBoxNumber, city, postalCode, country } = address;
  const [zip = '', plus4] = postalCode.split('-');
  const poBoxIndicator = isPOBox(address);
  return {
    addressLine1: (poBoxIndicator ? `PO BOX ${poBoxNumber}` : address1) ?? '',
    ...(address2 && { addressLine2: address2 }),
    city,
    countrySubdivision: stateCode(address),
    usPostalCodeComponents: { zip, ...(plus4 && { plus4 }) },
    countryCodeISO: country,
    poBoxIndicator,
  };
}

export function toDeliveryAddress(
  entered: NewAddress,
): Extract<DeliveryAddressChoice, { postalAddress: object }>['postalAddress'] {
  const address = readAddress(entered);
  const { postalAddressType, poBoxNumber, address1, address2, city, postalCode, country } = address;
  return {
    postalAddressType,
    ...(isPOBox(address)
      ? { poBoxNumber: poBoxNumber ?? '', address1: null, address2: null }
      : { poBoxNumber: null, address1: address1 ?? '', address2: address2 ?? '' }),
    city,
    state: stateCode(address),
    country,
    postalCode,
  };
}

/**
 * Returns the address as it was entered, if the service has stored the same one. The service may
 * leave out some of its parts.
 */
export const asEntered = (
  storedAddress: NewAddress,
  sentAddress: NewAddress | undefined,
): NewAddress =>
  sentAddress && isEqual(readAddress(sentAddress), storedAddress) ? sentAddress : storedAddress;

const taxFormPackageTypes: readonly string[] = [packageTypes.quarter, packageTypes.year];
/**
 * Returns the packages with tax forms that every company gets: first the quarterly returns, then
 * the yearly forms.
 */
export const taxFormPackagesIn = (
  packages: readonly DeliveryPackageAddress[],
): DeliveryPackageAddress[] =>
  taxFormPackageTypes.flatMap(
    (type) => packages.find(({ deliveryPackageType }) => deliveryPackageType === type) ?? [],
  );
