import { isPOBox, noAddress, readAddress } from '@vandrel/company/address';
import { deliveryMethods } from '@vandrel/company/codes';
import { countryOf } from '@vandrel/company/geo-areas';
import type { WorkingCompany } from '@vandrel/company/identity';
import {
  companyProfile,
  type DeliveryPackageAddress,
  type Demographics,
  demographicsOf,
  type JsonPatchOperation,
  type LegalAddress,
  type NewDeliveryAddress,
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

/** As somebody edits it. */
export interface LegalInformationForm {
  legalName: string;
  /** The name under which it does business. */
  dba: string;
  address: NewAddress;
  mailsToLegal: boolean;
  /** Where mail goes otherwise. */
  mailing: NewAddress;
}

interface Stored {
  demographics: Demographics;
  address: LegalAddress;
  mail: DeliveryPackageAddress[];
}

/** Who a company is by law, where it is, and where its mail goes. */
export class LegalInformationEditor {
  stored!: Stored;
  private readonly parts = setupMultiPartSave(() => this.read());
  private sent: LegalInformationForm | undefined;
  /** Each one that it has had here: mail that hasn’t followed to the latest yet still goes to a former one. */
  private readonly legalAddresses = new Set<string>();

  constructor(
    private readonly company: Pick<WorkingCompany, 'caid' | 'cltAcctNbr' | 'ceid' | 'userGuid'>,
    /** From then on only the mail can go elsewhere. */
    readonly isCompleted: boolean,
  ) {}

  read = async (): Promise<LegalInformationForm> => {
    const [demographics, address, packages] = await Promise.all([
      demographicsOf(this.company),
      companyProfile.legalAddress(this.place),
      companyProfile.deliveries(this.place),
    ]);
    const mail = taxFormPackagesIn(packages);
    if (mail.length === 0) throw new DataError('The company gets no mail whose address could be set.');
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
      mailing: mailsToLegal || !postalAddress ? noAddress : asEntered(readAddress(postalAddress), this.sent?.mailing),
    };
  };

  save = async (value: LegalInformationForm): Promise<void> => {
    await this.check(value);
    this.sent = value;
    await this.parts.store([...(this.isCompleted ? [] : [this.legal(value), this.dba(value)]), this.mail(value)]);
  };

  /** All that is wrong with them, at once. */
  private async check({ address, mailsToLegal, mailing }: LegalInformationForm) {
    const addresses: [Key, NewAddress][] = [];
    if (!this.isCompleted) addresses.push(['setup.legal.address', address]);
    if (!mailsToLegal) addresses.push(['setup.legal.mailing', mailing]);
    const { caid, cltAcctNbr, userGuid: guid } = this.company;
    const { text } = inject(LocaleService);
    const found = await Promise.all(
      addresses.map(async ([name, one]) => {
        const { messages = [] } = await companyProfile.checkAddress({ caid, cltAcctNbr, guid }, readAddress(one));
        return messages.map(({ messageText }) => `${text(name)}: ${messageText}`);
      }),
    );
    if (found.flat().length > 0) throw objection(found.flat());
  }

  private legal({ legalName, address }: LegalInformationForm): SetupPartToSave {
    const name = legalName.trim();
    const isMoved = () => !isEqual(readAddress(address), readAddress(this.stored.address.clientPostalAddress));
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
        // It may be another one now, to which the mail has to go.
        await this.read();
      },
    };
  }

  /** Only in two countries somebody can choose a region: elsewhere it stays. */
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
    const isThere = ({ deliveryAddress: { entUuid, postalAddress } = {} }: DeliveryPackageAddress) =>
      mailsToLegal
        ? entUuid === this.stored.address.id
        : postalAddress !== undefined && isEqual(readAddress(postalAddress), readAddress(mailing));
    return {
      text: 'setup.part.mail',
      isStored: () => this.stored.mail.every(isThere),
      store: async () => {
        const to: NewDeliveryAddress = mailsToLegal
          ? { existingEntAcctAddrId: this.stored.address.id }
          : { postalAddress: toDeliveryAddress(mailing) };
        const [first, ...others] = this.stored.mail;
        if (!isPOBox(mailsToLegal ? address : mailing)) return this.send(this.stored.mail, to);
        // Only the mail brings something to a box. The others go where the first one has gone.
        const { deliveryMethodCode, deliveryMethodName, deliveryMethodType } = deliveryMethods.usps;
        const byMail = { deliveryMethodCode, deliveryMethodName: `${deliveryMethodName} ${deliveryMethodType}` };
        const [sent] = await this.send([first!], { ...to, ...byMail });
        if (others.length === 0) return undefined;
        const existingEntAcctAddrId = sent?.deliveryEntAcctAddrId ?? (await this.addressOf(first!));
        if (!existingEntAcctAddrId) throw new DataError('The service has not said where the mail goes now.');
        return this.send(others, { existingEntAcctAddrId });
      },
    };
  }

  private async addressOf({ deliveryPackageId }: DeliveryPackageAddress): Promise<string | undefined> {
    await this.read();
    return this.stored.mail.find((one) => one.deliveryPackageId === deliveryPackageId)?.deliveryAddress?.entUuid;
  }
  private send(packages: readonly DeliveryPackageAddress[], deliveryAddress: NewDeliveryAddress) {
    return companyProfile.changeDeliveries(
      this.place,
      packages.map(({ deliveryPackageId }) => ({ deliveryPackageId, deliveryAddress })),
    );
  }

  private get place() {
    return { caid: this.company.caid };
  }
}

/** What makes one address into the other. */
function difference(former: object, next: object): JsonPatchOperation[] {
  const [before, after] = [former, next] as Record<string, unknown>[];
  return uniq([...Object.keys(before!), ...Object.keys(after!)]).flatMap((name): JsonPatchOperation[] => {
    const path = `/postalAddresses/0/${name}`;
    const was = before![name];
    const value = after![name];
    if (isSame(was, value)) return [];
    if (value === undefined) return [{ op: 'remove', path }];
    return [{ op: was === undefined ? 'add' : 'replace', path, value }];
  });
}
