import type { BankSite, NewBank, SystemBank } from '@vandrel/company/banks';
import type { JsonPatchOperation } from '@vandrel/company/profile';
import { objection } from '@vandrel/framework/errors';
import { Tracker } from '@vandrel/framework/tracking';
import { pick } from 'es-toolkit';

/** Without an `id` it is new, and goes by its `correlationId` until the service has one. */
export type BankRowSite = Required<BankSite> & { correlationId?: string };
/** A bank as it is edited. */
export interface BankRow extends Required<Pick<SystemBank, 'id' | 'bankName' | 'routingNumber' | 'fractionFormNumber'>> {
  /** What stands before the figures of a fraction form number. */
  cityStatePrefix: string;
  address: readonly BankRowSite[];
}

/** Before "53-1/110". Those of larger cities have more figures. */
const prefixOf = (fraction: string): string => /^(\D*)\d+-\d+\/\d+$/.exec(fraction)?.[1] ?? fraction.slice(0, -8);
const fields = ['streetAddress', 'city', 'state', 'zipCode'] as const;

/** "45202-1234", however it was typed or kept. */
const zipCodeOf = (typed: string): string => typed.trim().replace(/^(\d{5})[\s-]*(\d{4})$/, '$1-$2');
const normal = <S extends BankRowSite>(site: S): S => ({ ...site, zipCode: zipCodeOf(site.zipCode) });

const siteOf = ({ id, locationCode = '', streetAddress = '', city = '', state = '', zipCode = '' }: BankSite): BankRowSite => ({
  id,
  locationCode,
  streetAddress,
  city,
  state,
  zipCode,
});
export const newSite = (): BankRowSite => ({ ...siteOf({ id: '', locationCode: 'Z' }), correlationId: Tracker.generateUUID() });
export const keyOf = ({ id, correlationId = '' }: BankRowSite): string => id || correlationId;

export function bankRow({ id, bankName = '', routingNumber = '', fractionFormNumber = '', bankSitesMap = {} }: SystemBank): BankRow {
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

const sent = (site: BankRowSite) => pick(site, ['locationCode', ...fields, 'correlationId']) as NewBank['bankSitesMap'][string];

export const newBankIn = (row: BankRow): NewBank => ({
  bankName: row.bankName.trim(),
  routingNumber: row.routingNumber.trim(),
  fractionFormNumber: row.fractionFormNumber.trim(),
  bankSitesMap: Object.fromEntries(row.address.map((site) => [site.correlationId, sent(normal(site))])),
});

/** What has become of the sites since the bank was loaded, as more operations of a JSON Patch. A saved site is known by its id alone. */
export function sitePatch(operations: readonly JsonPatchOperation[], loaded: BankRow, edited: BankRow): JsonPatchOperation[] {
  const sites = edited.address.map(normal);
  const changes = sites
    .filter(({ id }) => id)
    .flatMap((site) => {
      const former = loaded.address.find(({ id }) => id === site.id);
      if (!former) throw objection('systemBanks.siteGone', site.streetAddress);
      const before = normal(former);
      const differing = fields.filter((field) => site[field] !== before[field]);
      return differing.map((field): JsonPatchOperation => ({ op: 'add', path: `/bankSitesMap/${site.id}/${field}`, value: site[field] }));
    });
  const added = sites
    .filter(({ id }) => !id)
    .map((site): JsonPatchOperation => ({ op: 'add', path: `/bankSitesMap/${site.correlationId}`, value: sent(site) }));
  return [...operations, ...changes, ...added];
}

const isSamePlace = (one: BankRowSite, other: BankRowSite) => fields.every((field) => normal(one)[field] === normal(other)[field]);

const ownFields = ['bankName', 'routingNumber', 'fractionFormNumber'] as const;
/** All that makes the bank as it is `present` into the edited one; `loaded`: as it was when it was opened. */
export function bankPatch(present: BankRow, loaded: BankRow, edited: BankRow): JsonPatchOperation[] {
  const differing = ownFields.filter((field) => edited[field].trim() !== present[field]);
  const own = differing.map((field): JsonPatchOperation => ({ op: 'add', path: `/${field}`, value: edited[field].trim() }));
  const isThere = (site: BankRowSite) => present.address.some((one) => isSamePlace(one, site));
  const gone = edited.address.find(({ id }) => id && !present.address.some((one) => one.id === id));
  if (gone) throw objection('systemBanks.siteGone', gone.streetAddress);
  // A new one that is there already came with an earlier try, whose answer was lost.
  return sitePatch(own, loaded, { ...edited, address: edited.address.filter((site) => site.id || !isThere(site)) });
}

/** The same for a new bank that has been stored already, and changed since: nothing stays that was only in its first version. */
export function newBankCorrectionPatch(stored: BankRow, edited: BankRow): JsonPatchOperation[] {
  const left = stored.address.filter((site) => !edited.address.some((one) => isSamePlace(one, site)));
  return [
    ...bankPatch(stored, stored, edited),
    ...left.map(({ id }): JsonPatchOperation => ({ op: 'remove', path: `/bankSitesMap/${id}` })),
  ];
}
