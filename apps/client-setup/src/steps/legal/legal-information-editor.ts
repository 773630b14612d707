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
import { isEqual, pick, union } from 'es-toolkit';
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

interface StoredInformation {
  demographics: Demographics;
  address: LegalAddress;
  /** The packages with tax forms that are mailed to the company. */
  packages: DeliveryPackageAddress[];
}

/** Loads and saves the company's legal name, its legal address and its mailing address. */
export class LegalInformationEditor {
  storedInformation!: StoredInformation;
  /** If true, only the mailing address can still be changed. */
  readonly isCompleted: boolean;
  private readonly parts = setupMultiPartSave(() => this.read());
  private sentForm: LegalInformationForm | undefined;
  /**
   * The ids of all legal addresses that were stored while the form was open. Mail that hasn't been
   * changed yet may still go to an earlier one.
   */
  private readonly legalAddressIds = new Set<string>();

  constructor(
    private readonly company: Pick<WorkingCompany, 'caid' | 'cltAcctNbr' | 'ceid' | 'userGuid'>,
    { isCompleted }: { isCompleted: boolean },
  ) {
    this.isCompleted = isCompleted;
  }

  read = async (): Promise<LegalInformationForm> => {
    const [demographics, address, allPackages] = await Promise.all([
      loadDemographics(this.company),
      companyProfile.legalAddress(this.client),
      companyProfile.deliveries(this.client),
    ]);
    const packages = taxFormPackagesIn(allPackages);
    const [firstPackage] = packages;
    if (!firstPackage) throw new DataError('The company gets no mail whose address could be set.');
    if (!address?.clientPostalAddress) throw new DataError('The company has no legal address.');
    this.storedInformation = { demographics, address, packages };
    this.legalAddressIds.add(address.id);
    const { entUuid, postalAddress } = firstPackage.deliveryAddress ?? {};
    const mailsToLegal = entUuid ? this.legalAddressIds.has(entUuid) : !postalAddress;
    const hasOwnMailing = !mailsToLegal && postalAddress;
    return {
      legalName: demographics.companyName,
      dba: demographics.dbaNames?.[0] ?? '',
      address: asEntered(readAddress(address.clientPostalAddress), this.sentForm?.address),
      mailsToLegal,
      mailing: hasOwnMailing
        ? asEntered(readAddress(postalAddress), this.sentForm?.mailing)
        : noAddress,
    };
  };

  save = async (value: LegalInformationForm): Promise<void> => {
    await this.check(value);
    this.sentForm = value;
    const mailPart = this.mailPart(value);
    await this.parts.store(
      this.isCompleted ? [mailPart] : [this.legalPart(value), this.dbaPart(value), mailPart],
    );
  };

  /** Checks all addresses, and reports their errors together. */
  private async check({ address, mailsToLegal, mailing }: LegalInformationForm) {
    const checks: Promise<string[]>[] = [];
    if (!this.isCompleted) checks.push(this.errorsIn(address, 'setup.legal.address'));
    if (!mailsToLegal) checks.push(this.errorsIn(mailing, 'setup.legal.mailing'));
    const errorsByAddress = await Promise.all(checks);
    const errors = errorsByAddress.flat();
    if (errors.length > 0) throw objection(errors);
  }
  private async errorsIn(address: NewAddress, name: Key): Promise<string[]> {
    const { caid, cltAcctNbr, userGuid: guid } = this.company;
    const { messages = [] } = await companyProfile.checkAddress(
      { caid, cltAcctNbr, guid },
      readAddress(address),
    );
    const { text } = inject(LocaleService);
    return messages.map(({ messageText }) => `${text(name)}: ${messageText}`);
  }

  private legalPart({ legalName, address }: LegalInformationForm): SetupPartToSave {
    const name = legalName.trim();
    const isMoved = () =>
      !isEqual(
        readAddress(address),
        readAddress(this.storedInformation.address.clientPostalAddress),
      );
    const isRenamed = () => name !== this.storedInformation.demographics.companyName;
    return {
      text: 'setup.part.legal',
      isStored: () => !isRenamed() && !isMoved(),
      store: async () => {
        const { ceid } = this.storedInformation.demographics;
        const jsonPatch: JsonPatchOperation[] = [];
        if (isRenamed()) jsonPatch.push({ op: 'replace', path: '/legalName', value: name });
        if (isMoved()) jsonPatch.push(...this.addressPatch(toLegalAddress(address)));
        await companyProfile.changeDemographics(this.client, [{ ceid, jsonPatch }]);
        // The legal address may have a new id now. The mail needs that id.
        await this.read();
      },
    };
  }

  /**
   * The user can only choose a region in two countries. For other countries, the stored region
   * stays.
   */
  private addressPatch(next: LegalAddress['clientPostalAddress']) {
    const former = this.storedInformation.address.clientPostalAddress;
    const isAbroad = countryOf(next.countryCodeISO) !== countryOf(former.countryCodeISO);
    return jsonPatchBetween(former, {
      ...next,
      countrySubdivision: next.countrySubdivision || former.countrySubdivision,
      countryCodeISO: isAbroad ? next.countryCodeISO : former.countryCodeISO,
    });
  }

  private dbaPart({ dba }: LegalInformationForm): SetupPartToSave {
    const name = dba.trim();
    return {
      text: 'setup.part.dba',
      isStored: () => name === (this.storedInformation.demographics.dbaNames?.[0] ?? ''),
      store: () =>
        companyProfile.changeDba(this.client, {
          ...pick(this.storedInformation.demographics, ['clientId', 'serviceModelType']),
          dbaNames: name ? [name] : [],
        }),
    };
  }

  private mailPart({ address, mailsToLegal, mailing }: LegalInformationForm): SetupPartToSave {
    const hasChosenAddress = ({
      deliveryAddress: { entUuid, postalAddress } = {},
    }: DeliveryPackageAddress) => {
      if (mailsToLegal) return entUuid === this.storedInformation.address.id;
      return (
        postalAddress !== undefined && isEqual(readAddress(postalAddress), readAddress(mailing))
      );
    };
    return {
      text: 'setup.part.mail',
      isStored: () => this.storedInformation.packages.every(hasChosenAddress),
      store: async () => {
        const choice: DeliveryAddressChoice = mailsToLegal
          ? { existingEntAcctAddrId: this.storedInformation.address.id }
          : { postalAddress: toDeliveryAddress(mailing) };
        const goesToPOBox = isPOBox(mailsToLegal ? address : mailing);
        if (goesToPOBox) await this.deliverToPOBox(choice);
        else await this.deliver(this.storedInformation.packages, choice);
      },
    };
  }

  /**
   * Only postal mail is delivered to a PO box, so the first package gets that method. The others
   * then use its address.
   */
  private async deliverToPOBox(choice: DeliveryAddressChoice): Promise<void> {
    const [firstPackage, ...otherPackages] = this.storedInformation.packages;
    const { deliveryMethodCode, deliveryMethodName, deliveryMethodType } = deliveryMethods.usps;
    const [delivery] = await this.deliver([firstPackage!], {
      ...choice,
      deliveryMethodCode,
      deliveryMethodName: `${deliveryMethodName} ${deliveryMethodType}`,
    });
    if (otherPackages.length === 0) return;
    const existingEntAcctAddrId =
      delivery?.deliveryEntAcctAddrId ?? (await this.loadAddressIdOf(firstPackage!));
    if (!existingEntAcctAddrId)
      throw new DataError('The service has not said where the mail goes now.');
    await this.deliver(otherPackages, { existingEntAcctAddrId });
  }
  private async loadAddressIdOf({
    deliveryPackageId,
  }: DeliveryPackageAddress): Promise<string | undefined> {
    await this.read();
    const stored = this.storedInformation.packages.find(
      (one) => one.deliveryPackageId === deliveryPackageId,
    );
    return stored?.deliveryAddress?.entUuid;
  }
  private deliver(
    packages: readonly DeliveryPackageAddress[],
    deliveryAddress: DeliveryAddressChoice,
  ) {
    return companyProfile.changeDeliveries(
      this.client,
      packages.map(({ deliveryPackageId }) => ({ deliveryPackageId, deliveryAddress })),
    );
  }

  private get client() {
    return { caid: this.company.caid };
  }
}

/** Returns the JSON patch between two addresses. */
function jsonPatchBetween(
  before: LegalAddress['clientPostalAddress'],
  after: LegalAddress['clientPostalAddress'],
): JsonPatchOperation[] {
  const names = union(Object.keys(before), Object.keys(after)) as (keyof typeof before)[];
  return names.flatMap((name): JsonPatchOperation[] => {
    const path = `/postalAddresses/0/${name}`;
    const former = before[name];
    const value = after[name];
    if (isSame(former, value)) return [];
    if (value === undefined) return [{ op: 'remove', path }];
    return [{ op: former === undefined ? 'add' : 'replace', path, value }];
  });
}
