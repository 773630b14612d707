import { postalAddressTypes } from '../codes/codes';
import { CountryGeoAreaType, countryOf, findGeoArea, regionsOf } from '../geo-areas/geo-areas';
import type { NewAddress } from '../records/records';

type Told = string | null;
/** An address of a person, a place, a company, a package, an agency or a form: each service names its parts in its own way. */
export interface AnyAddress {
  postalAddressType?: string;
  poBoxIndicator?: boolean;
  poBoxNumber?: Told;
  address1?: Told;
  addressLine1?: Told;
  line1?: Told;
  address2?: Told;
  addressLine2?: Told;
  line2?: Told;
  city?: Told;
  /** "KY" or "US-KY". */
  countrySubdivision?: string;
  state?: string | { reportingCode?: string };
  stateGaId?: string;
  stateName?: string;
  countryCodeISO?: string;
  country?: string;
  countryGaId?: string;
  countryName?: string;
  usPostalCodeComponents?: { zip: string; plus4?: string };
  postalCode?: Told;
  postalExtension?: string;
  zipCode?: string;
}

const { box, street } = postalAddressTypes;

/** "Box" alone may begin the name of a street. */
const boxWords =
  /^(?:\s*(?:p\.?\s*o\.?\s*box|post\s+office\s+box|box(?=\W*\w*\d\S*$)|apartado(?:\s+(?:postal|de\s+correos))?|apdo\.?|casilla(?:\s+postal)?)(?!\p{L})[\s.:#]*)+/iu;
/** What tells a box from others, whatever words stand before it. A line in words that nobody knows stays whole. */
const boxNumberIn = (line: string): string => line.replace(boxWords, '').trim();

/** The first that there is. The number of a box or a flat may come as one. */
const said = (...told: (Told | undefined)[]): string => `${told.find(Boolean) ?? ''}`;
const firstLine = ({ address1, addressLine1, line1 }: AnyAddress): string => said(address1, addressLine1, line1);

export function isPOBox(address: AnyAddress): boolean {
  const { postalAddressType, poBoxNumber, poBoxIndicator } = address;
  if (postalAddressType) return postalAddressType === box;
  if (said(poBoxNumber).trim()) return true;
  if (poBoxIndicator === false) return false;
  const line = firstLine(address);
  const number = boxNumberIn(line);
  // What says more than a number, such as "RR 2 Box 15A", is kept like a street.
  return number !== line.trim() || (poBoxIndicator === true && !/\s/.test(number));
}

export const zipCodeIn = (typed: string): string => typed.trim().replace(/^(\d{5})[\s-]*(\d{4})$/, '$1-$2');

function postalCodeIn({ usPostalCodeComponents, postalCode, postalExtension, zipCode }: AnyAddress, country: string): string {
  const { zip = postalCode ?? zipCode, plus4 = postalExtension } = usPostalCodeComponents ?? {};
  const code = [zip, plus4].filter(Boolean).join('-').trim();
  if (country === 'CA') return code.toUpperCase().replace(/^(\w{3})(\w{3})$/, '$1 $2');
  return country === 'US' ? zipCodeIn(code) : code;
}

/** As somebody edits it, whichever service it comes from. Of what was typed, only what belongs to an address of its kind. */
export function readAddress(address: AnyAddress = {}): NewAddress {
  const { countryCodeISO, country: told = countryCodeISO, countryGaId, countryName } = address;
  const country = (countryOf(told) ?? findGeoArea(CountryGeoAreaType, told, countryGaId, countryName))?.value ?? (told || 'US');
  const { countrySubdivision, state, stateGaId, stateName } = address;
  const region = (countrySubdivision ?? (typeof state === 'object' ? state?.reportingCode : state) ?? '').replace(/^[A-Z]{2}-/, '');
  const isBox = isPOBox(address);
  const line1 = firstLine(address);
  const number = said(address.poBoxNumber, line1);
  const line2 = said(address.address2, address.addressLine2, address.line2);
  return {
    postalAddressType: isBox ? box : street,
    address1: isBox ? '' : line1,
    // That of a street which was typed before is no part of a box.
    address2: isBox && line1 && line1 !== number ? '' : line2,
    poBoxNumber: isBox ? boxNumberIn(number) : '',
    city: said(address.city),
    state: findGeoArea(regionsOf(country), region, stateGaId, stateName)?.value ?? region,
    postalCode: postalCodeIn(address, country),
    country,
  };
}
export const noAddress = readAddress();

/** Most services want the state of a typed address so: "OH". */
export const stateCode = ({ country, state }: Pick<NewAddress, 'country' | 'state'>): string =>
  findGeoArea(regionsOf(country), state)?.abbreviation ?? state;

/** "4 Elm Court" or "PO Box 12", of a typed address. */
export const streetLine = ({ address1, poBoxNumber }: NewAddress): string => (poBoxNumber ? `PO Box ${poBoxNumber}` : (address1 ?? ''));

const joined = (separator: string, ...parts: (string | null | undefined)[]) => parts.filter((part) => part?.trim()).join(separator);

/** "8 Canal Street, Floor 2, Covington, KY 41011". */
export function addressText(address?: AnyAddress): string {
  const typed = readAddress(address);
  const { address2, city, postalCode, country } = typed;
  return joined(', ', streetLine(typed), address2, city, joined(' ', stateCode(typed), postalCode), country === 'US' ? '' : country);
}
