import { readAddress, stateCode, streetLine } from '@vandrel/company/address';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { addressUses } from '@vandrel/people/codes';
import type { PostalAddress } from '@vandrel/people/records';
import { compact } from 'es-toolkit';

/** Countries that write the state in front of the postal code. */
const withState = new Set(['US', 'CA', 'AU', 'MX']);

const clean = (text: string | null = '') =>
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
  const region = withState.has(country)
    ? `${stateCode(read).toUpperCase()} ${postalCode}`.trim()
    : postalCode;
  const street = poBoxNumber ? [streetLine(read)] : [clean(address1), clean(address2)];
  const lines = compact([...street, compact([clean(city), region]).join(', ')]);
  return lines.length > 0 ? compact([...lines, countryName(country)]).join('\n') : '';
}

export interface AddressTexts {
  delivery: string;
  residential: string;
  /** True if one address is used for both purposes. */
  isOnlyOne: boolean;
}

type Postal = Readonly<Record<string, PostalAddress | null>>;

/** True if the address has this use. Without a known use, it counts as a delivery address. */
const isFor = (use: keyof typeof addressUses, { usageTypes }: PostalAddress): boolean =>
  (usageTypes ? compact(usageTypes) : [{ name: addressUses.delivery }]).some(
    ({ name }) => name === addressUses[use],
  );

export function addressFor(
  use: keyof typeof addressUses,
  postal: Postal = {},
): PostalAddress | undefined {
  const all = compact(Object.values(postal));
  // Services have different names for the home address, so any address that isn't for delivery
  // counts as one.
  return (
    all.find((one) => isFor(use, one)) ??
    (use === 'residential' ? all.find((one) => !isFor('delivery', one)) : undefined)
  );
}

export function addressTextsOf(postal: Postal = {}): AddressTexts {
  const [delivery, residential] = (['delivery', 'residential'] as const).map((use) =>
    letterText(addressFor(use, postal) ?? {}),
  ) as [string, string];
  return {
    delivery,
    residential,
    isOnlyOne: !delivery || !residential || delivery === residential,
  };
}
