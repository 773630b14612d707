import { accountOf, companyService } from '@vandrel/company/client';
import { productCodes } from '@vandrel/company/codes';
import { isValidOrgRoleType } from '@vandrel/company/delivery';
import type { AccountAddress, DeliveryItem, DeliveryPackage, PackageOverride } from '@vandrel/company/records';
import { type Day, today } from '@vandrel/core/day';
import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { Remover } from '@vandrel/framework/remover';
import { payrollService } from '@vandrel/payroll/service';
import { isEqual, sortBy, uniq } from 'es-toolkit';
import { type Delivery, deliveryOf, destinationOf, instructionFor, methodOf, packageOf } from './delivery-form';
import { type OverrideChange, overridesFrom, remove, saveOverride } from './override-change';

const changed = 'vandrel.app.company.packages.changed';

export type ClientType = keyof typeof productCodes;
export function clientTypeOf(company: ClientSelectionItem): ClientType {
  const products = company.getClientPlatformGroup().products ?? {};
  const types: readonly ClientType[] = ['ASO', 'PEO'];
  return types.find((type) => Object.hasOwn(products, type) || Object.hasOwn(products, productCodes[type])) ?? 'CORE';
}

type Item = ClientSelectionItem;

/** What the firm sends to a company, and how. */
export class PackageService {
  static readonly registeredName = 'companyPackageService';

  /** In the company's order; those without a place in it come last. */
  async packages(company: Item): Promise<DeliveryPackage[]> {
    const { content } = await companyService.packages(accountOf(company));
    return sortBy((content[0]?.deliveryPackages ?? []).map(packageOf), [
      ({ displaySequence: place }) => Number(place) || Number.POSITIVE_INFINITY,
    ]);
  }

  /** What is in them, by their ids. */
  async contents(company: Item, packages: readonly Pick<DeliveryPackage, 'deliveryPackageId'>[]): Promise<Map<number, DeliveryItem[]>> {
    const ids = packages.map(({ deliveryPackageId }) => deliveryPackageId);
    if (ids.length === 0) return new Map();
    const answers = await companyService.contents({ ...accountOf(company), packageids: ids.join() });
    return new Map(answers.flatMap(({ content }) => content.map((one) => [Number(one.packageId), one.deliveryItems ?? []] as const)));
  }

  /** Those packages that go elsewhere for some check dates, from a day on. */
  overrides(company: Item, asOf: string): Promise<PackageOverride[]> {
    return overridesFrom(accountOf(company), asOf);
  }

  /** On which payrolls are still to be sent out, the next one first. What goes out for several on one day goes out together. */
  async payDates({ displayId: clientId }: Item): Promise<Day[]> {
    const { data } = await payrollService.payPeriods({ clientId, size: 200, status: 'initial,entry', page: 0 });
    const days = uniq(data.map(({ checkDate }) => checkDate.day));
    return days.filter((day) => day >= today()).toSorted();
  }

  /** Where packages can go. */
  async addresses({ caid }: Item, searchPhrase: string): Promise<AccountAddress[]> {
    const { content } = await companyService.addresses({ caid }, { caids: [caid], ...(searchPhrase && { searchPhrase }) });
    return content.filter(isValidOrgRoleType);
  }

  /** How a package goes out from now on. Only what has been edited is sent: a colleague may have changed the rest meanwhile. */
  async change(company: Item, of: DeliveryPackage, delivery: Delivery): Promise<void> {
    const { deliveryMethodName, deliveryMethodCode } = methodOf(delivery.method, of);
    const before = deliveryOf(of);
    const destination = destinationOf(delivery);
    await companyService
      .changePackage(
        { ...accountOf(company), packageid: of.deliveryPackageId },
        {
          ...(delivery.method !== before.method && { deliveryMethodName, deliveryMethodCode }),
          ...(delivery.instruction !== before.instruction && { deliveryInstruction: instructionFor(delivery, of) }),
          ...(delivery.attention !== before.attention && { attention: delivery.attention }),
          ...(!isEqual(destination, destinationOf(before)) && destination),
        },
      )
      .finally(() => broadcast(changed));
  }

  /** The same for single check dates. */
  async override(company: Item, change: Omit<OverrideChange, 'account' | 'productCode'>): Promise<void> {
    try {
      await saveOverride({ ...change, account: accountOf(company), productCode: productCodes[clientTypeOf(company)] });
    } finally {
      // After a failure, too: a colleague may have been there before.
      broadcast(changed);
    }
  }

  /** They go out as always again. */
  async removeOverride(company: Item, entries: readonly PackageOverride[]): Promise<void> {
    await remove(accountOf(company), entries).finally(() => broadcast(changed));
  }

  onChange(listener: () => unknown): Remover {
    return onBroadcast(changed, listener);
  }
}
