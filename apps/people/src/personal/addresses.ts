import { readAddress, stateCode, streetLine } from '@vandrel/company/address';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { addressUses } from '@vandrel/people/codes';
import type { PostalAddress } from '@vandrel/people/records';
import { compact } from 'es-toolkit';

/** Countries that write the state in front of the postal code. */
const countriesWithState = new Set(['US', 'CA', 'AU', 'MX']);

const cleanText = (text: string | null = '') =>
  (text ?? '')
    .replace(/[^\p{L}\p{M}\p{N}\s.,'’#&/()°-]/gu, '')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(
      /(^|\s)(\p{Ll})/gu,
      (_, before: string, letter: string) => before + letter.toUpperCase(),
    );

function countryName(code: string): string | undefined {
  try {
    return new Intl.DisplayNames(inject(LocaleService).getLocaleId(), { type: 'region' }).of(code);
  } catch {
    // Some services send the country's name instead of its two-letter code. It is then shown
    // unchanged.
    return code;
  }
}

/**
 * Returns an address in several lines, as on a letter. Returns an empty text if the address is
 * empty.
 */
export function letterText(address: PostalAddress): string {
  const read = readAddress(address);
  const { address1, address2, poBoxNumber, city, postalCode, country } = read;
  const region = countriesWithState.has(country)
    ? `${stateCode(read).toUpperCase()} ${postalCode}`.trim()
    : postalCode;
  const street = poBoxNumber ? [streetLine(read)] : [cleanText(address1), cleanText(address2)];
  const place = compact([cleanText(city), region]).join(', ');
  const lines = compact([...street, place]);
  if (lines.length === 0) return '';
  return compact([...lines, countryName(country)]).join('\n');
}

export interface AddressTexts {
  delivery: string;
  residential: string;
  /** True if one address is used for both purposes. */
  isOnlyOne: boolean;
}

type Postal = Readonly<Record<string, PostalAddress | null>>;

/** True if the address has this use. Without a known use, it counts as a delivery address. */
function isFor(use: keyof typeof addressUses, { usageTypes }: PostalAddress): boolean {
  if (!usageTypes) return use === 'delivery';
  return compact(usageTypes).some(({ name }) => name === addressUses[use]);
}

export function addressFor(
  use: keyof typeof addressUses,
  postal: Postal = {},
): PostalAddress | undefined {
  const addresses = compact(Object.values(postal));
  const address = addresses.find((one) => isFor(use, one));
  if (address || use === 'delivery') return address;
  // Services have different names for the home address, so any address that isn't for delivery
  // counts as one.
  return addresses.find((one) => !isFor('delivery', one));
}

export function addressTextsOf(postal: Postal = {}): AddressTexts {
  const delivery = letterText(addressFor('delivery', postal) ?? {});
  const residential = letterText(addressFor('residential', postal) ?? {});
  return {
    delivery,
    residential,
    isOnlyOne: !delivery || !residential || delivery === residential,
  };
}
