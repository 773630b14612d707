import { isPOBox, noAddress, readAddress } from '@vandrel/company/address';
import { deliveryMethods } from '@vandrel/company/codes';
import { countryOf } from '@vandrel/company/geo-areas';
import type { WorkingCompany } from '@vandrel/company/identity';
import {
  companyProfile,
  type DeliveryAddressChoice,
  type DeliveryPackageAddress,
  type Demographics,
  type JsonPatchOperation,
  type LegalAddress,
  loadDemographics,
} from '@vandrel/company/profile';
import type { NewAddress } from '@vandrel/company/records';
import { DataError, objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { isSame } from '@vandrel/framework/known-record';
import { LocaleService } from '@vandrel/framework/locale';
import { isEqual, pick, uniq } from 'es-toolkit';
import { type SetupPartToSave, setupMultiPartSave } from '../storing/setup-multi-part-save';
import { asEntered, taxFormPackagesIn, toDeliveryAddress, toLegalAddress } from './addresses';
import type { Key } from './texts/en';

export interface LegalInformationForm {
  legalName: string;
  /** The name under which the company does business. */
  dba: string;
  address: NewAddress;
  mailsToLegal: boolean;
  /** The mailing address, if it isn't the legal address. */
  mailing: NewAddress;
}

interface Stored {
  demographics: Demographics;
  address: LegalAddress;
  mail: DeliveryPackageAddress[];
}

/** Loads and saves the company's legal name, its legal address and its mailing address. */
export class LegalInformationEditor {
  stored!: Stored;
  private readonly parts = setupMultiPartSave(() => this.read());
  private sent: LegalInformationForm | undefined;
  /**
   * All legal addresses that were stored while the form was open. Mail that hasn't been changed yet
   * may still go to an earlier one.
   */
  private readonly legalAddresses = new Set<string>();

  constructor(
    private readonly company: Pick<WorkingCompany, 'caid' | 'cltAcctNbr' | 'ceid' | 'userGuid'>,
    /** If true, only the mailing address can still be changed. */
    readonly isCompleted: boolean,
  ) {}

  read = async (): Promise<LegalInformationForm> => {
    const [demographics, address, packages] = await Promise.all([
      loadDemographics(this.company),
      companyProfile.legalAddress(this.place),
      companyProfile.deliveries(this.place),
    ]);
    const mail = taxFormPackagesIn(packages);
    if (mail.length === 0)
      throw new DataError('The company gets no mail whose address could be set.');
    if (!address?.clientPostalAddress) throw new DataError('The company has no legal address.');
    this.stored = { demographics, address, mail };
    const { entUuid, postalAddress } = mail[0]!.deliveryAddress ?? {};
    this.legalAddresses.add(address.id);
    const mailsToLegal = entUuid ? this.legalAddresses.has(entUuid) : !postalAddress;
    return {
      legalName: this.stored.demographics.companyName,
      dba: this.stored.demographics.dbaNames?.[0] ?? '',
      address: asEntered(readAddress(this.stored.address.clientPostalAddress), this.sent?.address),
      mailsToLegal,
      mailing:
        mailsToLegal || !postalAddress
          ? noAddress
          : asEntered(readAddress(postalAddress), this.sent?.mailing),
    };
  };

  save = async (value: LegalInformationForm): Promise<void> => {
    await this.check(value);
    this.sent = value;
    await this.parts.store([
      ...(this.isCompleted ? [] : [this.legal(value), this.dba(value)]),
      this.mail(value),
    ]);
  };

  /** Checks all addresses, and reports their errors together. */
  private async check({ address, mailsToLegal, mailing }: LegalInformationForm) {
    const addresses: [Key, NewAddress][] = [];
    if (!this.isCompleted) addresses.push(['setup.legal.address', address]);
    if (!mailsToLegal) addresses.push(['setup.legal.mailing', mailing]);
    const { caid, cltAcctNbr, userGuid: guid } = this.company;
    const { text } = inject(LocaleService);
    const found = await Promise.all(
      addresses.map(async ([name, one]) => {
        const { messages = [] } = await companyProfile.checkAddress(
          { caid, cltAcctNbr, guid },
          readAddress(one),
        );
        return messages.map(({ messageText }) => `${text(name)}: ${messageText}`);
      }),
    );
    if (found.flat().length > 0) throw objection(found.flat());
  }

  private legal({ legalName, address }: LegalInformationForm): SetupPartToSave {
    const name = legalName.trim();
    const isMoved = () =>
      !isEqual(readAddress(address), readAddress(this.stored.address.clientPostalAddress));
    const isRenamed = () => name !== this.stored.demographics.companyName;
    return {
      text: 'setup.part.legal',
      isStored: () => !isRenamed() && !isMoved(),
      store: async () => {
        const { ceid } = this.stored.demographics;
        const jsonPatch: JsonPatchOperation[] = [
          ...(isRenamed() ? [{ op: 'replace', path: '/legalName', value: name } as const] : []),
          ...(isMoved() ? this.move(toLegalAddress(address)) : []),
        ];
        await companyProfile.changeDemographics(this.place, [{ ceid, jsonPatch }]);
        // The legal address may have a new id now. The mail needs that id.
        await this.read();
      },
    };
  }

  /**
   * The user can only choose a region in two countries. For other countries, the stored region
   * stays.
   */
  private move(next: LegalAddress['clientPostalAddress']) {
    const former = this.stored.address.clientPostalAddress;
    const isAbroad = countryOf(next.countryCodeISO) !== countryOf(former.countryCodeISO);
    return difference(former, {
      ...next,
      countrySubdivision: next.countrySubdivision || former.countrySubdivision,
      countryCodeISO: isAbroad ? next.countryCodeISO : former.countryCodeISO,
    });
  }

  private dba({ dba }: LegalInformationForm): SetupPartToSave {
    const name = dba.trim();
    return {
      text: 'setup.part.dba',
      isStored: () => name === (this.stored.demographics.dbaNames?.[0] ?? ''),
      store: () =>
        companyProfile.changeDba(this.place, {
          ...pick(this.stored.demographics, ['clientId', 'serviceModelType']),
          dbaNames: name ? [name] : [],
        }),
    };
  }

  private mail({ address, mailsToLegal, mailing }: LegalInformationForm): SetupPartToSave {
    const isThere = ({
      deliveryAddress: { entUuid, postalAddress } = {},
    }: DeliveryPackageAddress) =>
      mailsToLegal
        ? entUuid === this.stored.address.id
        : postalAddress !== undefined && isEqual(readAddress(postalAddress), readAddress(mailing));
    return {
      text: 'setup.part.mail',
      isStored: () => this.stored.mail.every(isThere),
      store: async () => {
        const to: DeliveryAddressChoice = mailsToLegal
          ? { existingEntAcctAddrId: this.stored.address.id }
          : { postalAddress: toDeliveryAddress(mailing) };
        const [first, ...others] = this.stored.mail;
        if (!isPOBox(mailsToLegal ? address : mailing)) return this.send(this.stored.mail, to);
        // Only postal mail is delivered to a PO box, so the first package gets that method. The
        // others then use its address.
        const { deliveryMethodCode, deliveryMethodName, deliveryMethodType } = deliveryMethods.usps;
        const byMail = {
          deliveryMethodCode,
          deliveryMethodName: `${deliveryMethodName} ${deliveryMethodType}`,
        };
        const [sent] = await this.send([first!], { ...to, ...byMail });
        if (others.length === 0) return undefined;
        const existingEntAcctAddrId = sent?.deliveryEntAcctAddrId ?? (await this.addressOf(first!));
        if (!existingEntAcctAddrId)
          throw new DataError('The service has not said where the mail goes now.');
        return this.send(others, { existingEntAcctAddrId });
      },
    };
  }

  private async addressOf({
    deliveryPackageId,
  }: DeliveryPackageAddress): Promise<string | undefined> {
    await this.read();
    return this.stored.mail.find((one) => one.deliveryPackageId === deliveryPackageId)
      ?.deliveryAddress?.entUuid;
  }
  private send(
    packages: readonly DeliveryPackageAddress[],
    deliveryAddress: DeliveryAddressChoice,
  ) {
    return companyProfile.changeDeliveries(
      this.place,
      packages.map(({ deliveryPackageId }) => ({ deliveryPackageId, deliveryAddress })),
    );
  }

  private get place() {
    return { caid: this.company.caid };
  }
}

/** Returns the JSON patch between two addresses. */
function difference(former: object, next: object): JsonPatchOperation[] {
  const [before, after] = [former, next] as Record<string, unknown>[];
  return uniq([...Object.keys(before!), ...Object.keys(after!)]).flatMap(
    (name): JsonPatchOperation[] => {
      const path = `/postalAddresses/0/${name}`;
      const was = before![name];
      const value = after![name];
      if (isSame(was, value)) return [];
      if (value === undefined) return [{ op: 'remove', path }];
      return [{ op: was === undefined ? 'add' : 'replace', path, value }];
    },
  );
}
