import { banks, isRoutingNumber } from '@vandrel/sandbox/banks';
import type { World } from '@vandrel/sandbox/world';
import { mapKeys, mapValues, omit, pick } from 'es-toolkit';
import type { BankSite, NewBank, SystemBank } from '../../src/banks/banks';
import type { BankRefusalReason } from './texts';

export interface KeptBank extends SystemBank {
  routingNumber: string;
  bankSitesMap: Record<string, BankSite>;
  /** The id that the page sent when it created the bank. */
  requestId?: string;
}
type Site = Partial<BankSite> & { correlationId?: string };
type SentBank = Omit<SystemBank, 'id' | 'bankSitesMap'> & { bankSitesMap?: Record<string, Site> };

type Address = readonly [streetAddress: string, city: string, state: string, zipCode: string];
const sampleBanks: readonly [
  name: string,
  routingNumber: string,
  fraction: string,
  ...sites: Address[],
][] = [
  [
    banks['011000015']!,
    '011000015',
    'MA 53-1/110',
    ['600 Harbor Way', 'Boston', 'MA', '02210'],
    ['14 Wharf Street', 'Salem', 'MA', '01970-2214'],
    ['2 Ferry Road', 'Portland', 'ME', '04101'],
  ],
  [
    banks['021000021']!,
    '021000021',
    'NY 1-2/210',
    ['33 Liberty Street', 'New York', 'NY', '10045'],
  ],
  [
    banks['111000025']!,
    '111000025',
    'TX 32-2/1110',
    ['2200 Lakeside Drive', 'Dallas', 'TX', '75201'],
    ['8 Elm Street', 'Waco', 'TX', '76701'],
  ],
  [
    'Buckeye Farmers Bank',
    '041000014',
    '56-1/410',
    ['1455 East Sixth Street', 'Columbus', 'OH', '43215'],
  ],
  // This bank has no fraction yet.
  ['Cascade Mutual <Trust>', '125000024', '', ['1015 Second Avenue', 'Seattle', 'WA', '98104']],
];

export class SystemBanks {
  all: readonly KeptBank[];
  private lastBank = 0;
  private lastSite = 0;

  constructor() {
    this.all = sampleBanks.map(([bankName, routingNumber, fractionFormNumber, ...addresses]) => {
      const sites = addresses.map(([streetAddress, city, state, zipCode]) => ({
        locationCode: 'Z',
        streetAddress,
        city,
        state,
        zipCode,
      }));
      return this.newBank({
        bankName,
        routingNumber,
        fractionFormNumber,
        bankSitesMap: Object.fromEntries(sites.entries()),
      });
    });
  }

  find = (id: string | undefined): KeptBank | undefined => this.all.find((bank) => bank.id === id);
  nameOf = (routingNumber: string): string | undefined =>
    this.all.find((bank) => bank.routingNumber === routingNumber)?.bankName;

  add(sent: NewBank, requestId?: string): KeptBank | BankRefusalReason {
    const fault = this.faultIn(sent);
    if (fault) return fault;
    const bank = { ...this.newBank(sent), requestId };
    this.all = [...this.all, bank];
    return bank;
  }
  /** Replaces a bank. `changed` contains all of its data, not only the changes. */
  change(former: KeptBank, changed: SystemBank): KeptBank | BankRefusalReason {
    const fault = this.faultIn(changed);
    if (fault) return fault;
    return this.replace({ ...this.dataIn(changed), ...pick(former, ['id', 'requestId']) });
  }
  removeSite(bank: KeptBank, siteId: string): KeptBank | BankRefusalReason {
    if (Object.keys(bank.bankSitesMap).length === 1)
      return { id: 'BANK306', args: [bank.bankName ?? ''] };
    return this.replace({ ...bank, bankSitesMap: omit(bank.bankSitesMap, [siteId]) });
  }

  private replace(bank: KeptBank): KeptBank {
    this.all = this.all.map((one) => (one.id === bank.id ? bank : one));
    return bank;
  }
  private newBank(sent: SentBank): KeptBank {
    this.lastBank += 1;
    return { id: `B${this.lastBank}`, ...this.dataIn(sent) };
  }
  /** Gives each site an id of this service, also if the page has sent its own. */
  private dataIn({
    bankName = '',
    routingNumber = '',
    fractionFormNumber,
    bankSitesMap = {},
  }: SentBank): Omit<KeptBank, 'id'> {
    const sites = mapValues(
      bankSitesMap,
      ({ correlationId: _correlationId, ...site }): BankSite => {
        if (!site.id) this.lastSite += 1;
        return { ...site, id: site.id || `S${this.lastSite}` };
      },
    );
    return {
      bankName: bankName.trim(),
      routingNumber,
      ...(fractionFormNumber && { fractionFormNumber }),
      bankSitesMap: mapKeys(sites, ({ id }) => id),
    };
  }

  private faultIn({
    bankName,
    routingNumber = '',
    fractionFormNumber,
    bankSitesMap,
  }: SentBank): BankRefusalReason | undefined {
    if (!bankName?.trim()) return { id: 'BANK303' };
    if (!isRoutingNumber(routingNumber)) return { id: 'BANK301', args: [routingNumber] };
    if (fractionFormNumber && !/\d+-\d+\/\d+$/.test(fractionFormNumber))
      return { id: 'BANK304', args: [fractionFormNumber] };
    const sites = Object.entries(bankSitesMap ?? {});
    if (sites.length === 0) return { id: 'BANK305' };
    // The key is the site's id, or for a new site the name that the page uses for it.
    const [incompleteKey] = sites.find(([, site]) => !isComplete(site)) ?? [];
    return incompleteKey === undefined ? undefined : { id: 'BANK305', field: incompleteKey };
  }
}

const isComplete = ({ streetAddress, city, state, zipCode }: Site): boolean =>
  Boolean(streetAddress?.trim() && city?.trim()) &&
  /^[A-Z]{2}$/.test(state ?? '') &&
  /^\d{5}(-?\d{4})?$/.test(zipCode ?? '');

export const systemBanksOf = (world: World): SystemBanks =>
  world.sharedBook('system banks', () => new SystemBanks());
