import { boxNumberIn } from '@vandrel/company/delivery';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { NewWorker } from '@vandrel/people/adding';
import { addressUses } from '@vandrel/people/codes';
import type { PostalAddress } from '@vandrel/people/records';
import { compact } from 'es-toolkit';

/** Where the state stands before the postal code, in the line of the city. */
const withState = new Set(['US', 'CA', 'AU', 'MX']);

const postalCodes: Partial<Record<string, (code: string) => string>> = {
  US(code) {
    const written = code.replace(/[^\d-]/g, '');
    const digits = written.replaceAll('-', '');
    return digits.length === 9 ? `${digits.slice(0, 5)}-${digits.slice(5)}` : written;
  },
  CA: (code) => code.toUpperCase().replace(/^(\w{3})(\w{3})$/, '$1 $2'),
};

const clean = (text = '') =>
  text
    .replace(/[^\p{L}\p{M}\p{N}\s.,'’#&/()°-]/gu, '')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/(^|\s)(\p{Ll})/gu, (_, before: string, letter: string) => before + letter.toUpperCase());

/** Some are written as their number alone. What says more than that, such as "RR 2 Box 15A", stays as it is. */
function boxLine(line: string): string {
  const number = boxNumberIn(line);
  return number === line.trim() && /\s/.test(number) ? number : `PO Box ${number}`.trim();
}

function countryName(code: string): string | undefined {
  try {
    return new Intl.DisplayNames(inject(LocaleService).getLocaleId(), { type: 'region' }).of(code);
  } catch {
    // Not every service writes countries as two letters.
    return code;
  }
}

const countryOf = ({ country }: PostalAddress): string => country?.toUpperCase() || 'US';
const postalCodeOf = (address: PostalAddress): string => (postalCodes[countryOf(address)] ?? String)(`${address.postalCode ?? ''}`.trim());

/** As it is typed. */
export function typedAddress(address: PostalAddress = {}): NonNullable<NewWorker['address']> {
  const { addressLine1 = '', addressLine2, city, state, poBoxIndicator } = address;
  const line1 = poBoxIndicator ? boxLine(addressLine1) : addressLine1;
  return { line1, line2: addressLine2, city, state, postalCode: postalCodeOf(address), country: countryOf(address) };
}

/** As it is written on a letter, line by line. Nothing for an address that says nothing. */
export function addressText(address: PostalAddress): string {
  const { addressLine1 = '', addressLine2, city, state = '', poBoxIndicator } = address;
  const [country, code] = [countryOf(address), postalCodeOf(address)];
  const region = withState.has(country) ? `${state.replace(/\s/g, '').toUpperCase()} ${code}`.trim() : code;
  const street = poBoxIndicator ? [boxLine(addressLine1)] : [clean(addressLine1), clean(addressLine2)];
  const lines = compact([...street, compact([clean(city), region]).join(', ')]);
  return lines.length > 0 ? compact([...lines, countryName(country)]).join('\n') : '';
}

export interface Addresses {
  delivery: string;
  residential: string;
  /** One stands for both. */
  isSingle: boolean;
}

type Postal = Readonly<Record<string, PostalAddress | null>>;

/** What nobody says the use of, things are delivered to. */
export const addressFor = (use: 'delivery' | 'residential', postal: Postal = {}): PostalAddress | undefined =>
  compact(Object.values(postal)).find(({ usageTypes }) =>
    (usageTypes ? compact(usageTypes) : [{ name: addressUses.delivery }]).some(({ name }) => name === addressUses[use]),
  );

export function addressesIn(postal: Postal = {}): Addresses {
  const [delivery, residential] = (['delivery', 'residential'] as const).map((use) => addressText(addressFor(use, postal) ?? {})) as [
    string,
    string,
  ];
  return { delivery, residential, isSingle: !delivery || !residential || delivery === residential };
}
