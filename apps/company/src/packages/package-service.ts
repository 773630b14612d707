import { accountOf, companyService } from '@vandrel/company/client';
import { deliveryMethods, productCodes } from '@vandrel/company/codes';
import { isValidOrgRoleType } from '@vandrel/company/delivery';
import type { AccountAddress, DeliveryItem, DeliveryPackage, PackageOverride } from '@vandrel/company/records';
import { today } from '@vandrel/core/day';
import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { Remover } from '@vandrel/framework/remover';
import { payrollService } from '@vandrel/payroll/service';
import { sortBy } from 'es-toolkit';
import { type Delivery, destinationOf, instructionFor, methodOf, type PayDate } from './delivery-form';
import { type OverrideChange, overridesFrom, remove, saveOverride } from './override-change';

const changed = 'vandrel.app.company.packages.changed';

/** The firm itself sends these: nobody chooses how. */
const fixed: readonly string[] = [deliveryMethods.fax.deliveryMethodCode, deliveryMethods.online.deliveryMethodCode];
export const isSent = ({ deliveryMethodCode }: DeliveryPackage): boolean => !fixed.includes(deliveryMethodCode);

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
    return sortBy(content[0]?.deliveryPackages ?? [], [({ displaySequence: place }) => Number(place) || Number.POSITIVE_INFINITY]);
  }

  /** What is in them, by their ids. */
  async contents(company: Item, packages: readonly Pick<DeliveryPackage, 'deliveryPackageId'>[]): Promise<Map<number, DeliveryItem[]>> {
    const ids = packages.map(({ deliveryPackageId }) => deliveryPackageId);
    if (ids.length === 0) return new Map();
    const answers = await companyService.contents({ ...accountOf(company), packageids: ids.join() });
    return new Map(ids.map((id, at) => [id, answers[at]?.content[0]?.deliveryItems ?? []]));
  }

  /** Those packages that go elsewhere for some check dates, from a day on. */
  async overrides(company: Item, asOf: string): Promise<PackageOverride[]> {
    return (await overridesFrom(accountOf(company), asOf)).filter(isSent);
  }

  /** The payrolls that are still to be sent out, the next one first. */
  async payDates({ displayId: clientId }: Item): Promise<PayDate[]> {
    const { data } = await payrollService.payPeriods({ clientId, size: 200, status: 'initial,entry', page: 0 });
    const dates = data.map(({ primaryId, checkDate }) => ({ payPeriodId: primaryId.entityKey, checkDate: checkDate.day }));
    return sortBy(
      dates.filter(({ checkDate }) => checkDate >= today()),
      ['checkDate'],
    );
  }

  /** Where packages can go. */
  async addresses({ caid }: Item, searchPhrase: string): Promise<AccountAddress[]> {
    const { content } = await companyService.addresses({ caid }, { caids: [caid], ...(searchPhrase && { searchPhrase }) });
    return content.filter(isValidOrgRoleType);
  }

  /** How a package goes out from now on. */
  async change(company: Item, of: DeliveryPackage, delivery: Delivery): Promise<void> {
    const { deliveryMethodName, deliveryMethodCode } = methodOf(delivery.method);
    await companyService.changePackage(
      { ...accountOf(company), packageid: of.deliveryPackageId },
      {
        deliveryMethodName,
        deliveryMethodCode,
        deliveryInstruction: instructionFor(delivery, of),
        attention: delivery.attention,
        ...destinationOf(delivery),
      },
    );
    broadcast(changed);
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
    await remove(accountOf(company), entries);
    broadcast(changed);
  }

  onChange(listener: () => unknown): Remover {
    return onBroadcast(changed, listener);
  }
}
