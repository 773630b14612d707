import type { Day } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { Company, World } from '@vandrel/sandbox/world';
import { addressTypes, deliveryMethods, packageTypes } from '../../src/codes/codes';
import type {
  DeliveryItem,
  DeliveryPackage,
  NewPackageOverride,
  PackageAddress,
  PackageChange,
  PackageContents,
  PackageOverride,
} from '../../src/records/records';
import type { Refusal } from '../messages';
import { type CompanyAddresses, isBox } from '../places/addresses';

const item = (reportCode: string, deliveryMediumType: string, quantity = 1): DeliveryItem => ({
  reportCode,
  deliveryMediumType,
  quantity,
  clientProductId: '2001',
});
const contents: Readonly<Record<number, readonly DeliveryItem[]>> = {
  11: [item('PYRJRN', 'ELECTRONIC')],
  12: [item('CHECKS', 'PAPER'), item('PYRJRN', 'PAPER', 2)],
  13: [item('FORM941', 'PAPER')],
  14: [item('FORMW2', 'PAPER')],
  15: [item('PYRJRN', 'FAX')],
};

function firstPackages(legal: PackageAddress, locAttnTo: string): DeliveryPackage[] {
  const usual = {
    deliveryInstruction: '',
    primaryPackageIndicator: false,
    dpsDmId: '',
    ...deliveryMethods.usps,
    deliveryAddress: { addressType: addressTypes.postal, locAttnTo, postalAddress: legal },
  };
  return [
    {
      ...usual,
      ...deliveryMethods.online,
      deliveryPackageId: 11,
      deliveryPackageName: 'Online reports',
      deliveryPackageType: packageTypes.payroll,
      displaySequence: 0,
      deliveryAddress: {
        addressType: addressTypes.electronic,
        electronicAddress: { electronicAddressId: 501 },
      },
    },
    {
      ...usual,
      // Only the post delivers to a PO box.
      ...(isBox(legal) ? deliveryMethods.usps : deliveryMethods.fedex),
      deliveryPackageId: 12,
      deliveryPackageName: 'Checks and reports',
      deliveryPackageType: packageTypes.payroll,
      displaySequence: 1,
      deliveryInstruction: 'Ring twice, and leave nothing\nwith the neighbors.',
      primaryPackageIndicator: true,
      dpsDmId: '31',
    },
    {
      ...usual,
      deliveryPackageId: 13,
      deliveryPackageName: 'Quarterly returns',
      deliveryPackageType: packageTypes.quarter,
      displaySequence: 2,
    },
    {
      ...usual,
      deliveryPackageId: 14,
      deliveryPackageName: 'Year-end forms',
      deliveryPackageType: packageTypes.year,
      displaySequence: 2,
    },
    {
      ...usual,
      ...deliveryMethods.fax,
      deliveryPackageId: 15,
      deliveryPackageName: 'Journal for the accountant',
      deliveryPackageType: packageTypes.payroll,
      displaySequence: 3,
      deliveryAddress: {
        addressType: addressTypes.telecom,
        telecomAddress: { telecomAddressId: 701 },
      },
    },
  ];
}

interface Override {
  id: string;
  eventId: string;
  payPeriodId: string;
  /** The package with the changes for this pay period. */
  changedPackage: DeliveryPackage;
}

export const isDeliveryMethodRefusal = ({ id }: Refusal) =>
  id === 'DELIVERY215' || id === 'DELIVERY216';
export const maxInstructionLineLength = 30;

/** The packages that the firm sends to a company, and their changes for single pay periods. */
export class Deliveries {
  readonly packages: DeliveryPackage[];
  private overrides: Override[] | undefined;
  private lastEvent = 0;
  private lastOverride = 0;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    private readonly addresses: CompanyAddresses,
  ) {
    const { firstName, lastName } = world.users.find(
      ({ kind, caids }) => kind === 'admin' && caids.includes(company.caid),
    ) ?? {
      firstName: 'The',
      lastName: 'office',
    };
    // The first legal address is used, because the company may have moved before this is created.
    const packages = firstPackages(addresses.firstLegal, `${firstName} ${lastName}`);
    // A company that is still being set up has no special instructions.
    this.packages = company.isNew
      ? packages
          .filter(({ deliveryPackageId }) => deliveryPackageId !== 15)
          .map((one) => ({ ...one, deliveryInstruction: '' }))
      : packages;
  }

  find = (id: string | undefined) =>
    this.packages.find(({ deliveryPackageId }) => `${deliveryPackageId}` === id);
  contentsOf = (ids: readonly string[]): PackageContents[] =>
    ids.map((packageId) => ({
      content: [{ packageId, deliveryItems: [...(contents[Number(packageId)] ?? [])] }],
    }));

  /** Returns the changes for pay periods with this check date or a later one. */
  overridesFrom(day: Day): PackageOverride[] {
    return this.recordsOf(this.all).filter(({ checkDate }) => checkDate >= day);
  }
  /**
   * Returns the packages of one pay period. Packages that don't belong to payroll are only included
   * if they were changed for it.
   */
  packagesFor(payPeriodId: string): PackageOverride[] {
    const changedPackages = this.recordsOf(
      this.all.filter((one) => one.payPeriodId === payPeriodId),
    );
    const checkDate = this.payPeriod(payPeriodId)?.checkDate.day ?? '';
    const withoutOverride = {
      temporaryDeliveryOverrideId: '',
      overrideEventId: '',
      payPeriodId,
      checkDate,
    };
    return this.packages.flatMap((deliveryPackage) => {
      const { deliveryPackageId, deliveryPackageType } = deliveryPackage;
      const overrides = changedPackages.filter(
        (one) => one.deliveryPackageId === deliveryPackageId,
      );
      if (overrides.length > 0 || deliveryPackageType !== packageTypes.payroll) return overrides;
      return [{ ...deliveryPackage, ...withoutOverride }];
    });
  }

  /** Changes a package for all future deliveries. */
  change(target: DeliveryPackage, change: PackageChange): Refusal | DeliveryPackage {
    const changedPackage = this.withChange(target, change);
    return 'id' in changedPackage ? changedPackage : Object.assign(target, changedPackage);
  }

  /**
   * Moves the packages of all payrolls from the company's former address to the new one. Packages
   * to other addresses stay.
   */
  moveChecks(former: PackageAddress, postalAddress: PackageAddress): void {
    for (const one of this.packages) {
      const { deliveryAddress, deliveryPackageType } = one;
      if (
        deliveryPackageType !== packageTypes.payroll ||
        deliveryAddress.postalAddress?.entUuid !== former.entUuid
      )
        continue;
      one.deliveryAddress = { ...deliveryAddress, postalAddress };
      if (isBox(postalAddress)) Object.assign(one, deliveryMethods.usps);
    }
  }

  /**
   * Changes a package for the given check dates, one after the other. Stops at the first one that
   * is refused.
   */
  override(target: DeliveryPackage, wished: NewPackageOverride): Refusal | undefined {
    const { deliveryPackage, packageOvrdCheckDate } = wished;
    const { packageSpecificationOverrideId: existingId, deliveryInstruction } = deliveryPackage;
    const changedPackage = this.withChange(target, { ...wished, deliveryInstruction });
    if ('id' in changedPackage) return changedPackage;
    if (existingId && !this.all.some(({ id }) => id === existingId)) return { id: 'GONE202' };
    const id = existingId ?? this.newOverrideId();
    for (const checkDate of packageOvrdCheckDate) {
      const refusal = this.add(id, changedPackage, checkDate);
      if (refusal) return refusal;
    }
    return undefined;
  }

  /** Removes changes. Those that don't exist any more are ignored. */
  remove(target: DeliveryPackage, overrideId: string, eventIds: readonly string[]): void {
    this.overrides = this.all.filter(
      ({ id, eventId, changedPackage }) =>
        id !== overrideId ||
        !eventIds.includes(eventId) ||
        changedPackage.deliveryPackageId !== target.deliveryPackageId,
    );
  }

  /** `sentDate` is a check date such as "03-13-2026". */
  private add(id: string, changedPackage: DeliveryPackage, sentDate: string): Refusal | undefined {
    const [month, date, year] = sentDate.split('-').map(Number) as [number, number, number];
    const checkDate = new CalendarDate(year, month, date);
    const payPeriodIds = this.payPeriods
      .filter((period) => period.checkDate.day === checkDate.day)
      .map(({ primaryId }) => primaryId.entityKey);
    if (payPeriodIds.length === 0) return { id: 'DELIVERY217', args: [checkDate] };
    const isFormer = (one: Override) =>
      one.id === id &&
      payPeriodIds.includes(one.payPeriodId) &&
      one.changedPackage.deliveryPackageId === changedPackage.deliveryPackageId;
    const added = payPeriodIds.map((payPeriodId) => ({
      id,
      eventId: this.newEventId(),
      payPeriodId,
      changedPackage,
    }));
    this.overrides = [...this.all.filter((one) => !isFormer(one)), ...added];
    return undefined;
  }

  private withChange(target: DeliveryPackage, change: PackageChange): DeliveryPackage | Refusal {
    const {
      deliveryMethodCode = target.deliveryMethodCode,
      deliveryInstruction = target.deliveryInstruction,
      attention,
    } = change;
    const method = Object.values(deliveryMethods).find(
      (one) => one.deliveryMethodCode === deliveryMethodCode,
    );
    const address = this.addresses.find(change);
    if (address && 'id' in address) return address;
    const { deliveryAddress } = target;
    const isPosted = deliveryAddress.addressType === addressTypes.postal;
    const isCarrier = method !== deliveryMethods.online && method !== deliveryMethods.fax;
    const isSameMethod = deliveryMethodCode === target.deliveryMethodCode;
    const isPossible = isSameMethod || (isPosted && isCarrier);
    if (!method || !isPossible) return { id: 'DELIVERY216' };
    const postalAddress = isPosted ? (address ?? deliveryAddress.postalAddress) : undefined;
    const canGoToBox =
      target.deliveryPackageType === packageTypes.year || method === deliveryMethods.usps;
    if (postalAddress && isBox(postalAddress) && !canGoToBox)
      return { id: 'DELIVERY215', args: [method.deliveryMethodName] };
    return {
      ...target,
      ...method,
      deliveryInstruction,
      deliveryAddress: {
        ...deliveryAddress,
        ...(attention !== undefined && { locAttnTo: attention }),
        ...(postalAddress && { postalAddress }),
      },
    };
  }

  private get all(): Override[] {
    this.overrides ??= this.firstOverrides();
    return this.overrides;
  }
  /** Two changes by a colleague, for the payroll after the next one. */
  private firstOverrides(): Override[] {
    if (this.company.isNew) return [];
    const [, laterPeriod] = this.payPeriods.filter(
      (period) => period.frequencyType && !hasGone(period),
    );
    if (!laterPeriod) return [];
    const otherAddress = this.addresses
      .search()
      .find(({ organizationRoleType }) => organizationRoleType === 'LOCATION');
    const change = { existingEntAcctAddrId: otherAddress?.id, attention: 'The shift lead' };
    return ['12', '13'].flatMap((packageId, index) => {
      const changedPackage = this.withChange(this.find(packageId)!, change);
      if ('id' in changedPackage) return [];
      const payPeriodId = laterPeriod.primaryId.entityKey;
      return [{ id: `${index + 1}`, eventId: this.newEventId(), payPeriodId, changedPackage }];
    });
  }
  private recordsOf(overrides: readonly Override[]): PackageOverride[] {
    return overrides.map(({ id, eventId, payPeriodId, changedPackage }) => ({
      ...changedPackage,
      temporaryDeliveryOverrideId: id,
      overrideEventId: eventId,
      payPeriodId,
      checkDate: this.payPeriod(payPeriodId)!.checkDate.day,
    }));
  }

  private newEventId(): string {
    this.lastEvent += 1;
    return `${this.lastEvent}`;
  }
  private newOverrideId(): string {
    this.lastOverride += 1;
    return `${this.company.clientId}${this.lastOverride}`;
  }
  private get payPeriods() {
    return this.world.book('payroll', this.company).payPeriods;
  }
  private payPeriod = (id: string) =>
    this.payPeriods.find(({ primaryId }) => primaryId.entityKey === id);
}

const hasGone = ({ payPeriodStatusType }: { payPeriodStatusType: { id: string } }) =>
  payPeriodStatusType.id === 'RELEASED';
