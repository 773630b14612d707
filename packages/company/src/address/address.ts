import { postalAddressTypes } from '../codes/codes';
import { CountryGeoAreaType, countryOf, findGeoArea, regionsOf } from '../geo-areas/geo-areas';
import type { NewAddress } from '../records/records';

type SentText = string | null;
/**
 * An address from any service: of a person, a place, a company, a package or an agency. Each
 * service has its own names for the parts.
 */
export interface AnyAddress {
  postalAddressType?: string;
  poBoxIndicator?: boolean;
  poBoxNumber?: SentText;
  address1?: SentText;
  addressLine1?: SentText;
  line1?: SentText;
  address2?: SentText;
  addressLine2?: SentText;
  line2?: SentText;
  city?: SentText;
  /** The state, as "KY" or "US-KY". */
  countrySubdivision?: string;
  state?: string | { reportingCode?: string };
  stateGaId?: string;
  stateName?: string;
  countryCodeISO?: string;
  country?: string;
  countryGaId?: string;
  countryName?: string;
  usPostalCodeComponents?: { zip: string; plus4?: string };
  postalCode?: SentText;
  postalExtension?: string;
  zipCode?: string;
}

const { box, street } = postalAddressTypes;

/** The word "box" alone may also be the beginning of a street name. */
const boxWords =
  /^(?:\s*(?:p\.?\s*o\.?\s*box|post\s+office\s+box|box(?=\W*\w*\d\S*$)|apartado(?:\s+(?:postal|de\s+correos))?|apdo\.?|casilla(?:\s+postal)?)(?!\p{L})[\s.:#]*)+/iu;
/**
 * Returns the number of a PO box without the words before it. Lines with unknown words stay as they
 * are.
 */
const boxNumberIn = (line: string): string => line.replace(boxWords, '').trim();

/**
 * Returns the first value that isn't empty, as a string. Some services send the number of a box or
 * flat as a number.
 */
const firstText = (...values: (SentText | undefined)[]): string => `${values.find(Boolean) ?? ''}`;
const firstLine = ({ address1, addressLine1, line1 }: AnyAddress): string =>
  firstText(address1, addressLine1, line1);

export function isPOBox(address: AnyAddress): boolean {
  const { postalAddressType, poBoxNumber, poBoxIndicator } = address;
  if (postalAddressType) return postalAddressType === box;
  if (firstText(poBoxNumber).trim()) return true;
  if (poBoxIndicator === false) return false;
  const line = firstLine(address);
  const number = boxNumberIn(line);
  const hadBoxWords = number !== line.trim();
  if (hadBoxWords) return true;
  // A line that contains more than a number, such as "RR 2 Box 15A", is treated as a street.
  return poBoxIndicator === true && !/\s/.test(number);
}

export const zipCodeIn = (typed: string): string =>
  typed.trim().replace(/^(\d{5})[\s-]*(\d{4})$/, '$1-$2');

function postalCodeIn(
  { usPostalCodeComponents, postalCode, postalExtension, zipCode }: AnyAddress,
  country: string,
): string {
  const { zip = postalCode ?? zipCode, plus4 = postalExtension } = usPostalCodeComponents ?? {};
  const code = [zip, plus4].filter(Boolean).join('-').trim();
  if (country === 'CA') return code.toUpperCase().replace(/^(\w{3})(\w{3})$/, '$1 $2');
  return country === 'US' ? zipCodeIn(code) : code;
}

function countryIn({ country, countryCodeISO, countryGaId, countryName }: AnyAddress): string {
  const code = country ?? countryCodeISO;
  const known = countryOf(code) ?? findGeoArea(CountryGeoAreaType, code, countryGaId, countryName);
  return known?.value ?? (code || 'US');
}

function stateIn(
  { countrySubdivision, state, stateGaId, stateName }: AnyAddress,
  country: string,
): string {
  const sentState = typeof state === 'object' ? state?.reportingCode : state;
  const code = (countrySubdivision ?? sentState ?? '').replace(/^[A-Z]{2}-/, '');
  return findGeoArea(regionsOf(country), code, stateGaId, stateName)?.value ?? code;
}

/**
 * Converts an address from any service to the format of the forms. Parts that don't belong to this
 * kind of address are removed.
 */
export function readAddress(address: AnyAddress = {}): NewAddress {
  const country = countryIn(address);
  const isBox = isPOBox(address);
  const line1 = firstLine(address);
  const line2 = firstText(address.address2, address.addressLine2, address.line2);
  const boxLine = firstText(address.poBoxNumber, line1);
  const hasFormerStreet = isBox && line1 !== '' && line1 !== boxLine;
  return {
    postalAddressType: isBox ? box : street,
    address1: isBox ? '' : line1,
    // If a street was entered before, its second line doesn't belong to the PO box.
    address2: hasFormerStreet ? '' : line2,
    poBoxNumber: isBox ? boxNumberIn(boxLine) : '',
    city: firstText(address.city),
    state: stateIn(address, country),
    postalCode: postalCodeIn(address, country),
    country,
  };
}
export const noAddress = readAddress();

/** Returns the abbreviation of the state, such as "OH". Most services expect this. */
export const stateCode = ({ country, state }: Pick<NewAddress, 'country' | 'state'>): string =>
  findGeoArea(regionsOf(country), state)?.abbreviation ?? state;

/** Returns "4 Elm Court" or "PO Box 12". */
export const streetLine = ({ address1, poBoxNumber }: NewAddress): string =>
  poBoxNumber ? `PO Box ${poBoxNumber}` : (address1 ?? '');

const joined = (separator: string, ...parts: (string | null | undefined)[]) =>
  parts.filter((part) => part?.trim()).join(separator);

/** Returns the address in one line, such as "8 Canal Street, Floor 2, Covington, KY 41011". */
export function addressText(address?: AnyAddress): string {
  const parts = readAddress(address);
  const { address2, city, postalCode, country } = parts;
  const stateAndCode = joined(' ', stateCode(parts), postalCode);
  const foreignCountry = country === 'US' ? '' : country;
  return joined(', ', streetLine(parts), address2, city, stateAndCode, foreignCountry);
}
