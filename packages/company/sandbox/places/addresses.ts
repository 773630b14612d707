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

const postalCodes: Readonly<Record<string, RegExp>> = {
  US: /^\d{5}$/,
  CA: /^[A-Z]\d[A-Z] ?\d[A-Z]\d$/i,
};

export const isBox = ({ postalAddressType }: Pick<PackageAddress, 'postalAddressType'>) =>
  postalAddressType === postalAddressTypes.box;

export function isCompleteAddress(sent: NewAddress): boolean {
  const { address1, poBoxNumber, city, country, state, postalCode } = sent;
  const areas = regionsOf(country);
  const isKnown =
    CountryGeoAreaType.some(({ value }) => value === country) &&
    (areas.length === 0 || areas.some(({ value }) => value === state));
  return (
    Boolean((isBox(sent) ? poBoxNumber : address1)?.trim() && city?.trim()) &&
    isKnown &&
    (postalCodes[country]?.test(postalCode) ?? true)
  );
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
  private readonly own: Entry[] = [];
  private readonly ofPlaces = new Map<string, Entry>();
  private followed: Places['locations'] | undefined;

  constructor(
    private readonly company: Company,
    private readonly places: Places,
  ) {
    const next = () => sampleAddressOf(company, this.own.length);
    const box = {
      postalAddressType: postalAddressTypes.box,
      address1: undefined,
      poBoxNumber: '240',
    };
    this.add('Office', addressRoles.legal, {
      ...next(),
      ...(atPostOffice.includes(company.caid) && box),
    });
    this.followPlaces();
    this.add('Post office', addressRoles.mailing, { ...next(), ...box });
    this.add('Bright & Sons, accountants', addressRoles.agent, next());
  }

  private get entries(): readonly Entry[] {
    this.followPlaces();
    return this.own;
  }
  /**
   * Updates the addresses of the company's places. The address of a deleted place stays, because
   * packages may still go there.
   */
  private followPlaces(): void {
    const { locations } = this.places;
    if (this.followed === locations) return;
    this.followed = locations;
    for (const { primaryId, locationName } of locations) {
      const sent = this.places.postalAddressOf(primaryId);
      const known = this.ofPlaces.get(primaryId.entityKey);
      if (known)
        Object.assign(known, {
          name: locationName,
          address: Object.assign(known.address, { address2: undefined, ...partsOf(sent) }),
        });
      else
        this.ofPlaces.set(primaryId.entityKey, this.add(locationName, addressRoles.location, sent));
    }
    for (const [key, entry] of this.ofPlaces)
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
    const holds = ({ name, address }: Entry) =>
      asSearchText([name, ...Object.values(address)].join(' ')).includes(
        asSearchText(phrase.trim()),
      );
    return this.entries.filter(holds).map(({ name, role, address }) => {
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
    const known = this.entries.find(
      (one) => one.name === name && one.address.postalCode === sent.postalCode,
    );
    return known ?? this.add(name, addressRoles.mailing, sent);
  }

  private add(name: string, role: Entry['role'], sent: NewAddress): Entry {
    const number = this.own.length + 1;
    const address = {
      entUuid: `${this.company.clientId}-${number}`,
      postalAddressId: 9000 + number,
      ...partsOf(sent),
    };
    const added = { name, role, address };
    this.own.push(added);
    return added;
  }
}
