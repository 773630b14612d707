import { addressRoles, addressTypes, deliveryMethods, packageTypes, postalAddressTypes } from '../codes/codes';
import { areaIn, CanadianProvinceType, CountryGeoAreaType, countryOf, StateGeoAreaType } from '../geo-areas/geo-areas';
import type { LegalAddress } from '../profile/records';
import type { AccountAddress, DeliveryAddress, DeliveryMethod, NewAddress, PackageAddress } from '../records/records';

/** An address as a package, a company or a form has it: each names its parts in its own way. */
export type AnyAddress = PackageAddress | AccountAddress['clientPostalAddress'] | LegalAddress['clientPostalAddress'] | NewAddress;
type Parts = Partial<PackageAddress & AccountAddress['clientPostalAddress'] & NewAddress>;

const CANADA = 'CA';
const US = 'US';
const words = (...parts: (string | null | undefined)[]) => parts.filter((part) => part?.trim()).join(' ');

export function getCountryCode(address: AnyAddress): string {
  const { countryCodeISO, countryGaId, countryName, country }: Parts = address;
  const found = countryCodeISO ? countryOf(countryCodeISO) : areaIn(CountryGeoAreaType, countryGaId, countryName, country);
  return found?.abbreviation ?? '';
}

/** Of its state or province. */
function getStateCode(address: AnyAddress): string {
  const { countrySubdivision, stateGaId, stateName, state }: Parts = address;
  const areas = getCountryCode(address) === CANADA ? CanadianProvinceType : StateGeoAreaType;
  return areaIn(areas, ...(countrySubdivision ? [countrySubdivision] : [stateGaId, stateName, state]))?.abbreviation ?? '';
}

export function getPostalCode(address: AnyAddress): string {
  const { usPostalCodeComponents, postalCode, postalExtension }: Parts = address;
  const { zip = postalCode, plus4 = postalExtension } = usPostalCodeComponents ?? {};
  return [zip, plus4].filter(Boolean).join('-');
}

export const isPOBox = (address: AnyAddress): boolean => {
  const { poBoxNumber, poBoxIndicator, postalAddressType }: Parts = address;
  return postalAddressType === postalAddressTypes.box || poBoxIndicator === true || Boolean(poBoxNumber?.trim());
};

/** "Box" alone may begin the name of a street. */
const boxWords =
  /^(?:\s*(?:p\.?\s*o\.?\s*box|post\s+office\s+box|box(?=\W*\w*\d\S*$)|apartado(?:\s+(?:postal|de\s+correos))?|apdo\.?|casilla(?:\s+postal)?)(?!\p{L})[\s.:#]*)+/iu;

/** What tells a box from others, whatever words stand before it. A line in words that nobody knows stays whole. */
export const boxNumberIn = (line: string | null = ''): string => (line ?? '').replace(boxWords, '').trim();

function getAddressFromPostalAddress(address: AnyAddress): string {
  const { poBoxNumber, addressLine1, address1, addressLine2, address2 }: Parts = address;
  return poBoxNumber?.trim() ? `PO Box ${boxNumberIn(poBoxNumber)}` : words(addressLine1 ?? address1, addressLine2 ?? address2);
}

/** "12 Main Street, Columbus, OH 43085". */
export function addressText(address: AnyAddress): string {
  const country = getCountryCode(address);
  const region = words(getStateCode(address), getPostalCode(address));
  return [getAddressFromPostalAddress(address), address.city, region, country === US ? '' : country].filter(Boolean).join(', ');
}

/** The carrier, with the service where it has several. */
export const getDeliveryMethodName = ({ deliveryMethodName, deliveryMethodCode }: DeliveryMethod): string => {
  const known = [deliveryMethods.fedex, deliveryMethods.ups].find((one) => one.deliveryMethodCode === deliveryMethodCode);
  return known ? `${known.deliveryMethodName} ${known.deliveryMethodType}` : deliveryMethodName;
};

export const isElectronic = ({ deliveryAddress }: { deliveryAddress?: DeliveryAddress }): boolean =>
  deliveryAddress?.addressType === addressTypes.electronic;
export const isPackageW2 = ({ deliveryPackageType }: { deliveryPackageType: string }): boolean => deliveryPackageType === packageTypes.year;

const roles: readonly string[] = [addressRoles.legal, addressRoles.location, addressRoles.mailing];
/** Packages can go there. */
export const isValidOrgRoleType = ({ organizationRoleType }: Partial<AccountAddress>): boolean =>
  organizationRoleType === undefined || roles.includes(organizationRoleType);

/** Up to the last blank among 30 characters; a longer word is cut. */
const line = /\S.{0,29}(?!\S)|\S{30}/g;

/** What somebody is to know who brings a package: the service keeps it in lines of 30 characters. */
export const linesOf = (instruction: string): string =>
  instruction
    .split(/[\r\n]+/)
    .flatMap((text) => text.match(line) ?? [])
    .map((text) => text.trimEnd())
    .join('\n');
export const inOneLine = (instruction: string): string => instruction.replace(/\s?[\r\n]+\s?/g, ' ').trim();
