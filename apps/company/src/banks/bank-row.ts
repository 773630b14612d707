import type { BankSite, NewBank, SystemBank } from '@vandrel/company/banks';
import type { JsonPatchOperation } from '@vandrel/company/profile';
import { objection } from '@vandrel/framework/errors';
import { Tracker } from '@vandrel/framework/tracking';
import { partition, pick } from 'es-toolkit';

/**
 * A new site has no `id`. Until the service assigns one, it is identified by its `correlationId`.
 */
export type BankRowSite = Required<BankSite> & { correlationId?: string };
export interface BankRow
  extends Required<Pick<SystemBank, 'id' | 'bankName' | 'routingNumber' | 'fractionFormNumber'>> {
  /** The part of the fraction form number that comes before the digits. */
  cityStatePrefix: string;
  address: readonly BankRowSite[];
}

/**
 * Returns the part before a number such as "53-1/110". The numbers of larger cities have more
 * digits.
 */
const prefixOf = (fraction: string): string =>
  /^(\D*)\d+-\d+\/\d+$/.exec(fraction)?.[1] ?? fraction.slice(0, -8);
const fields = ['streetAddress', 'city', 'state', 'zipCode'] as const;

/** Returns the form "45202-1234", whatever separator was typed or stored. */
const zipCodeOf = (typed: string): string =>
  typed.trim().replace(/^(\d{5})[\s-]*(\d{4})$/, '$1-$2');
const withNormalZipCode = <S extends BankRowSite>(site: S): S => ({
  ...site,
  zipCode: zipCodeOf(site.zipCode),
});

const siteOf = ({
  id,
  locationCode = '',
  streetAddress = '',
  city = '',
  state = '',
  zipCode = '',
}: BankSite): BankRowSite => ({
  id,
  locationCode,
  streetAddress,
  city,
  state,
  zipCode,
});
export const newSite = (): BankRowSite => ({
  ...siteOf({ id: '', locationCode: 'Z' }),
  correlationId: Tracker.generateUUID(),
});
export const keyOf = ({ id, correlationId = '' }: BankRowSite): string => id || correlationId;

export function bankRow({
  id,
  bankName = '',
  routingNumber = '',
  fractionFormNumber = '',
  bankSitesMap = {},
}: SystemBank): BankRow {
  return {
    id,
    bankName,
    routingNumber,
    fractionFormNumber,
    cityStatePrefix: prefixOf(fractionFormNumber),
    address: Object.values(bankSitesMap).map(siteOf),
  };
}
export const newBankRow = (): BankRow => ({ ...bankRow({ id: '' }), address: [newSite()] });

const newSiteBody = (site: BankRowSite) =>
  pick(site, ['locationCode', ...fields, 'correlationId']) as NewBank['bankSitesMap'][string];

export const newBankIn = (row: BankRow): NewBank => ({
  bankName: row.bankName.trim(),
  routingNumber: row.routingNumber.trim(),
  fractionFormNumber: row.fractionFormNumber.trim(),
  bankSitesMap: Object.fromEntries(
    row.address.map((site) => [site.correlationId, newSiteBody(withNormalZipCode(site))]),
  ),
});

/** Returns the part of the JSON patch for the sites. Saved sites are identified only by their id. */
export function sitePatch(loaded: BankRow, edited: BankRow): JsonPatchOperation[] {
  const sites = edited.address.map(withNormalZipCode);
  const [savedSites, newSites] = partition(sites, ({ id }) => Boolean(id));
  const changes = savedSites.flatMap((site) => {
    const loadedSite = loaded.address.find(({ id }) => id === site.id);
    if (!loadedSite) throw objection('systemBanks.siteGone', site.streetAddress);
    const before = withNormalZipCode(loadedSite);
    const changedFields = fields.filter((field) => site[field] !== before[field]);
    return changedFields.map((field): JsonPatchOperation => {
      const path = `/bankSitesMap/${site.id}/${field}`;
      return { op: 'add', path, value: site[field] };
    });
  });
  const additions = newSites.map((site): JsonPatchOperation => {
    const path = `/bankSitesMap/${site.correlationId}`;
    return { op: 'add', path, value: newSiteBody(site) };
  });
  return [...changes, ...additions];
}

const isSamePlace = (one: BankRowSite, other: BankRowSite) =>
  fields.every((field) => withNormalZipCode(one)[field] === withNormalZipCode(other)[field]);

const ownFields = ['bankName', 'routingNumber', 'fractionFormNumber'] as const;
/**
 * Returns the JSON patch that changes the bank from `present` to `edited`. `loaded` is the bank as
 * it was when the drawer opened.
 */
export function bankPatch(
  present: BankRow,
  openedBank: BankRow,
  edited: BankRow,
): JsonPatchOperation[] {
  const changedFields = ownFields.filter((field) => edited[field].trim() !== present[field]);
  const changes = changedFields.map(
    (field): JsonPatchOperation => ({ op: 'add', path: `/${field}`, value: edited[field].trim() }),
  );
  const presentIds = present.address.map(({ id }) => id);
  const goneSite = edited.address.find(({ id }) => id && !presentIds.includes(id));
  if (goneSite) throw objection('systemBanks.siteGone', goneSite.streetAddress);
  // If a new site is already stored, an earlier try has saved it and its response was lost.
  const isStored = (site: BankRowSite) => present.address.some((one) => isSamePlace(one, site));
  const address = edited.address.filter((site) => site.id || !isStored(site));
  return [...changes, ...sitePatch(openedBank, { ...edited, address })];
}

/**
 * Returns the JSON patch for a new bank that an earlier try has already stored. Sites that only the
 * first version had are removed.
 */
export function newBankCorrectionPatch(stored: BankRow, edited: BankRow): JsonPatchOperation[] {
  const removedSites = stored.address.filter(
    (site) => !edited.address.some((one) => isSamePlace(one, site)),
  );
  return [
    ...bankPatch(stored, stored, edited),
    ...removedSites.map(
      ({ id }): JsonPatchOperation => ({ op: 'remove', path: `/bankSitesMap/${id}` }),
    ),
  ];
}
