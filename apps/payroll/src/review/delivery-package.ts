import { rethrowAs } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { DeliveryItem, PackageOverride } from '@vandrel/payroll/records';
import { DeliveryPackagesService } from '../data/review-services';
import type { ReviewedPayroll } from './reviewed-payroll';

/** Printed checks, as the contents of a package list them. */
const REVIEW_PAYROLL_PACKAGES_REPORT_CODE = 'CHECKS';
const REVIEW_PAYROLL_PACKAGES_DELIVERY_MEDIUM_TYPE = 'PAPER';

export interface DeliveryPackage extends PackageOverride {
  clientDeliveryItems: readonly DeliveryItem[];
  packagesIdWithChecks: readonly (string | undefined)[];
}

const isElectronic = ({ deliveryAddress }: PackageOverride) => deliveryAddress.addressType === 'ELECTRONIC';
const holdsChecks = ({ reportCode, deliveryMediumType }: DeliveryItem) =>
  reportCode === REVIEW_PAYROLL_PACKAGES_REPORT_CODE && deliveryMediumType === REVIEW_PAYROLL_PACKAGES_DELIVERY_MEDIUM_TYPE;

/** The package with the printed checks of this payroll, if there are any. */
export async function getPackageAndDeliveryData(
  { key, checkDay }: ReviewedPayroll,
  service: Pick<DeliveryPackagesService, 'getPayrollPackageOverridesByPayPeriod' | 'getContents'> = inject(DeliveryPackagesService),
): Promise<DeliveryPackage | undefined> {
  const overrides = await service
    .getPayrollPackageOverridesByPayPeriod({ ...key, asOf: checkDay })
    .catch(rethrowAs('DataError', 'packagesOverrideDataService->getPayrollPackageOverrides() failed'));
  const sent = overrides.filter((override) => !isElectronic(override));
  if (sent.length === 0) return undefined;
  const packageIds = sent.map(({ deliveryPackageId }) => deliveryPackageId);
  const contents = await service
    .getContents(key.clientId, packageIds)
    .catch(rethrowAs('DataError', 'packagesContentsDataService->getContents() failed'));
  const found = contents.find(({ content }) => content[0]?.deliveryItems.some(holdsChecks))?.content;
  const override = sent.find(({ deliveryPackageId }) => deliveryPackageId === Number.parseInt(found?.[0]?.packageId ?? '0', 10));
  if (!override || !found) return undefined;
  return { ...override, clientDeliveryItems: found[0]!.deliveryItems, packagesIdWithChecks: found.map(({ packageId }) => packageId) };
}
