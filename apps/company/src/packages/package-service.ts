import { clientAccountOf, companyService, PACKAGES_CHANGED } from '@vandrel/company/client';
import { addressSearchDefaults, productCodes } from '@vandrel/company/codes';
import { isValidOrgRoleType } from '@vandrel/company/delivery';
import type {
  AccountAddress,
  DeliveryItem,
  DeliveryPackage,
  PackageOverride,
} from '@vandrel/company/records';
import { type Day, today } from '@vandrel/core/day';
import { ensureDeleted } from '@vandrel/framework/answers';
import { tellChange } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { allPages, payrollService } from '@vandrel/payroll/service';
import { compact, isEmptyObject, sortBy, uniq } from 'es-toolkit';
import {
  type DeliveryForm,
  deliveryFormOf,
  destinationOf,
  goesTo,
  instructionFor,
  methodOf,
  withPackageDefaults,
} from './delivery-form';
import {
  type OverrideChange,
  overridesFrom,
  removeOverrides,
  saveOverride,
} from './override-change';

export type ClientType = keyof typeof productCodes;
export function clientTypeOf(company: ClientSelectionItem): ClientType {
  const products = company.getClientPlatformGroup().products ?? {};
  const has = (type: ClientType) =>
    Object.hasOwn(products, type) || Object.hasOwn(products, productCodes[type]);
  if (has('ASO')) return 'ASO';
  return has('PEO') ? 'PEO' : 'CORE';
}

/** Loads and saves what the firm sends to a company, and how it is delivered. */
export const packageService = {
  /** In the order that the company has set. Packages without a position come last. */
  async packages(company: ClientSelectionItem): Promise<DeliveryPackage[]> {
    const allPackages = await companyService.packages(clientAccountOf(company));
    const packages = allPackages.map(withPackageDefaults);
    const positionOf = ({ displaySequence }: DeliveryPackage) =>
      Number(displaySequence) || Number.POSITIVE_INFINITY;
    return sortBy(packages, [positionOf]);
  },

  /** Returns the contents of the packages, by package id. */
  async contents(
    company: ClientSelectionItem,
    packages: readonly Pick<DeliveryPackage, 'deliveryPackageId'>[],
  ): Promise<Map<number, DeliveryItem[]>> {
    const ids = packages.map(({ deliveryPackageId }) => deliveryPackageId);
    if (ids.length === 0) return new Map();
    const found = await companyService.contents({
      ...clientAccountOf(company),
      packageids: ids.join(),
    });
    return new Map(
      found.map(({ packageId, deliveryItems = [] }) => [Number(packageId), deliveryItems]),
    );
  },

  /** Returns the overrides for single check dates, from the given day on. */
  overrides: (company: ClientSelectionItem, asOf: string): Promise<PackageOverride[]> =>
    overridesFrom(clientAccountOf(company), asOf),

  /**
   * Returns the check dates of the payrolls that are still to be sent, the next one first. Several
   * payrolls with the same check date are sent together.
   */
  async payDates({ displayId: clientId }: ClientSelectionItem): Promise<Day[]> {
    const open = await allPages((page) =>
      payrollService.payPeriods({ clientId, size: 200, status: 'initial,entry', page }),
    );
    const days = uniq(compact(open.map(({ checkDate }) => checkDate?.day)));
    return days.filter((day) => day >= today()).toSorted();
  },

  async addresses({ caid }: ClientSelectionItem, searchPhrase: string): Promise<AccountAddress[]> {
    const found = await companyService.addresses(
      { caid },
      { caids: [caid], ...addressSearchDefaults, ...(searchPhrase && { searchPhrase }) },
    );
    return found.filter(isValidOrgRoleType);
  },

  /**
   * Changes the default delivery of a package. Only the edited fields are sent, because a colleague
   * may have changed the others.
   */
  async change(
    company: ClientSelectionItem,
    deliveryPackage: DeliveryPackage,
    delivery: DeliveryForm,
  ): Promise<void> {
    const { deliveryMethodName, deliveryMethodCode } = methodOf(delivery.method, deliveryPackage);
    const storedForm = deliveryFormOf(deliveryPackage);
    const destination = destinationOf(delivery);
    const change = {
      ...(delivery.method !== storedForm.method && { deliveryMethodName, deliveryMethodCode }),
      ...(delivery.instruction !== storedForm.instruction && {
        deliveryInstruction: instructionFor(delivery, deliveryPackage),
      }),
      ...(delivery.attention !== storedForm.attention && { attention: delivery.attention }),
      ...(!goesTo(deliveryPackage, destination) && destination),
    };
    // An earlier try may have saved everything, although its response was lost.
    if (isEmptyObject(change)) return;
    await companyService.changePackage(
      { ...clientAccountOf(company), packageid: deliveryPackage.deliveryPackageId },
      change,
    );
  },

  /** Changes the delivery for single check dates. */
  override(
    company: ClientSelectionItem,
    change: Omit<OverrideChange, 'account' | 'productCode'>,
  ): Promise<void> {
    const productCode = productCodes[clientTypeOf(company)];
    const account = clientAccountOf(company);
    return tellPackagesChanged(saveOverride({ ...change, account, productCode }));
  },

  /** Removes overrides. `asOf` is the day from which they were loaded. */
  removeOverride(
    company: ClientSelectionItem,
    entries: readonly PackageOverride[],
    asOf: Day,
  ): Promise<void> {
    const ids = entries.map(({ overrideEventId }) => overrideEventId);
    const areLeft = async () => {
      const overrides = await this.overrides(company, asOf);
      return overrides.some(({ overrideEventId }) => ids.includes(overrideEventId));
    };
    const removal = removeOverrides(clientAccountOf(company), entries);
    return tellPackagesChanged(ensureDeleted(removal, areLeft));
  },
};

/**
 * Sends the change event once, after all requests. It is also sent after a failure, because a
 * colleague's change may have been the reason.
 */
const tellPackagesChanged = (work: Promise<void>): Promise<void> =>
  work.finally(() => tellChange(PACKAGES_CHANGED));
