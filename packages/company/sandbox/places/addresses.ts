import { asSearchText } from '@vandrel/core/search-text';
import type { Company } from '@vandrel/sandbox/world';
import { stateCode } from '../../src/address/address';
import { addressRoles, postalAddressTypes } from '../../src/codes/codes';
import { CountryGeoAreaType, type GeoArea, regionsOf } from '../../src/geo-areas/geo-areas';
import type {
  AccountAddress,
  Destination,
  NewAddress,
  PackageAddress,
} from '../../src/records/records';
import type { Refusal } from '../messages';
import type { Places } from './places';
import { sampleAddressOf } from './towns';

interface Entry {
  name: string;
  role: AccountAddress['organizationRoleType'];
  address: PackageAddress;
}

const postalCodePatterns: Readonly<Record<string, RegExp>> = {
  US: /^\d{5}$/,
  CA: /^[A-Z]\d[A-Z] ?\d[A-Z]\d$/i,
};

export const isBox = ({ postalAddressType }: Pick<PackageAddress, 'postalAddressType'>) =>
  postalAddressType === postalAddressTypes.box;

export function isCompleteAddress(sent: NewAddress): boolean {
  const { address1, poBoxNumber, city, country, state, postalCode } = sent;
  const line = isBox(sent) ? poBoxNumber : address1;
  if (!line?.trim() || !city?.trim()) return false;
  if (!CountryGeoAreaType.some(({ value }) => value === country)) return false;
  const regions = regionsOf(country);
  if (regions.length > 0 && !regions.some(({ value }) => value === state)) return false;
  return postalCodePatterns[country]?.test(postalCode) ?? true;
}

const nameIn = (areas: readonly GeoArea[], id: string) =>
  areas.find((area) => area.id === id)?.name ?? '';

const partsOf = ({ country, state, ...sent }: NewAddress) => ({
  ...sent,
  stateGaId: state,
  stateName: nameIn(regionsOf(country), state),
  countryGaId: country,
  countryName: nameIn(CountryGeoAreaType, country),
});

/** Companies that only have a PO box. */
const atPostOffice = ['A10170', 'A10172'];

/** The addresses to which post for a company can be sent. */
export class CompanyAddresses {
  private readonly allEntries: Entry[] = [];
  private readonly entriesByPlace = new Map<string, Entry>();
  private lastLocations: Places['locations'] | undefined;

  constructor(
    private readonly company: Company,
    private readonly places: Places,
  ) {
    const nextSampleAddress = () => sampleAddressOf(company, this.allEntries.length);
    const box = {
      postalAddressType: postalAddressTypes.box,
      address1: undefined,
      poBoxNumber: '240',
    };
    this.add('Office', addressRoles.legal, {
      ...nextSampleAddress(),
      ...(atPostOffice.includes(company.caid) && box),
    });
    this.followPlaces();
    this.add('Post office', addressRoles.mailing, { ...nextSampleAddress(), ...box });
    this.add('Bright & Sons, accountants', addressRoles.agent, nextSampleAddress());
  }

  private get entries(): readonly Entry[] {
    this.followPlaces();
    return this.allEntries;
  }
  /**
   * Updates the addresses of the company's places. The address of a deleted place stays, because
   * packages may still go there.
   */
  private followPlaces(): void {
    const { locations } = this.places;
    if (this.lastLocations === locations) return;
    this.lastLocations = locations;
    for (const { primaryId, locationName } of locations) {
      const postalAddress = this.places.postalAddressOf(primaryId);
      const entry = this.entriesByPlace.get(primaryId.entityKey);
      if (entry) {
        entry.name = locationName;
        Object.assign(entry.address, { address2: undefined, ...partsOf(postalAddress) });
      } else {
        const added = this.add(locationName, addressRoles.location, postalAddress);
        this.entriesByPlace.set(primaryId.entityKey, added);
      }
    }
    for (const [key, entry] of this.entriesByPlace)
      if (!locations.some(({ primaryId }) => primaryId.entityKey === key))
        entry.role = addressRoles.mailing;
  }

  get legal(): PackageAddress {
    return this.legalEntry.address;
  }
  get firstLegal(): PackageAddress {
    return this.entries[0]!.address;
  }
  /**
   * Adds a new legal address. The former one becomes a mailing address, so packages still go there.
   */
  moveLegal(sent: NewAddress): Refusal | undefined {
    if (!isCompleteAddress(sent)) return { id: 'ADDRESS220' };
    const former = this.legalEntry;
    this.add(former.name, addressRoles.legal, sent);
    former.role = addressRoles.mailing;
    return undefined;
  }

  search(phrase = ''): AccountAddress[] {
    const searchText = asSearchText(phrase.trim());
    const isFound = ({ name, address }: Entry) => {
      const text = [name, ...Object.values(address)].join(' ');
      return asSearchText(text).includes(searchText);
    };
    return this.entries.filter(isFound).map(({ name, role, address }) => {
      const {
        entUuid,
        postalAddressId,
        address1,
        address2,
        poBoxNumber,
        city,
        stateGaId,
        countryGaId,
        postalCode,
        postalExtension,
      } = address;
      return {
        id: entUuid,
        name,
        organizationRoleType: role,
        clientPostalAddress: {
          postalAddressId,
          ...(isBox(address)
            ? { poBoxNumber }
            : { addressLine1: address1, addressLine2: address2 }),
          poBoxIndicator: isBox(address),
          city,
          countrySubdivision: stateCode({ country: countryGaId, state: stateGaId }),
          countryCodeISO: countryGaId,
          ...(countryGaId === 'US'
            ? { usPostalCodeComponents: { zip: postalCode, plus4: postalExtension } }
            : { postalCode }),
        },
      };
    });
  }

  /**
   * Finds the address for a package, and adds it if it is new. Returns undefined if the request
   * contains none.
   */
  find({
    existingEntAcctAddrId,
    existingPostalCommAddressId,
    postalAddress,
  }: Destination): PackageAddress | Refusal | undefined {
    if (postalAddress)
      return isCompleteAddress(postalAddress)
        ? this.entryOf(postalAddress).address
        : { id: 'ADDRESS220' };
    // 0 means no address.
    if (!existingEntAcctAddrId && !existingPostalCommAddressId) return undefined;
    const isMeant = ({ address }: Entry) =>
      existingEntAcctAddrId
        ? address.entUuid === existingEntAcctAddrId
        : address.postalAddressId === existingPostalCommAddressId;
    return this.entries.find(isMeant)?.address ?? { id: 'GONE202' };
  }

  private get legalEntry(): Entry {
    return this.entries.find(({ role }) => role === addressRoles.legal)!;
  }
  private entryOf(sent: NewAddress): Entry {
    const name = (isBox(sent) ? `PO Box ${sent.poBoxNumber}` : sent.address1)!;
    const existing = this.entries.find(
      (entry) => entry.name === name && entry.address.postalCode === sent.postalCode,
    );
    return existing ?? this.add(name, addressRoles.mailing, sent);
  }

  private add(name: string, role: Entry['role'], sent: NewAddress): Entry {
    const number = this.allEntries.length + 1;
    const address = {
      entUuid: `${this.company.clientId}-${number}`,
      postalAddressId: 9000 + number,
      ...partsOf(sent),
    };
    const added = { name, role, address };
    this.allEntries.push(added);
    return added;
  }
}
