import { rethrowAs } from '@vandrel/framework/errors';
import type { DeliveryItem, PackageOverride } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import type { ReviewedPayroll } from './reviewed-payroll';

/** Printed checks, as the contents of a package list them. */
const REVIEW_PAYROLL_PACKAGES_REPORT_CODE = 'CHECKS';
const REVIEW_PAYROLL_PACKAGES_DELIVERY_MEDIUM_TYPE = 'PAPER';

export interface DeliveryPackage extends PackageOverride {
  clientDeliveryItems: readonly DeliveryItem[];
  packagesIdWithChecks: readonly (string | undefined)[];
}

const isElectronic = ({ deliveryAddress }: PackageOverride) => deliveryAddress?.addressType === 'ELECTRONIC';
const holdsChecks = ({ reportCode, deliveryMediumType }: DeliveryItem) =>
  reportCode === REVIEW_PAYROLL_PACKAGES_REPORT_CODE && deliveryMediumType === REVIEW_PAYROLL_PACKAGES_DELIVERY_MEDIUM_TYPE;

/** The package with the printed checks of this payroll, if there are any. */
export async function getPackageAndDeliveryData(
  { key, checkDay }: ReviewedPayroll,
  service: Pick<typeof payrollService, 'packageOverrides' | 'packageContents'> = payrollService,
): Promise<DeliveryPackage | undefined> {
  const overrides = await service
    .packageOverrides({ ...key, asOf: checkDay || undefined })
    .catch(rethrowAs('DataError', 'packagesOverrideDataService->getPayrollPackageOverrides() failed'));
  const sent = (overrides?.content?.[0]?.packageOverrides ?? []).filter((override) => !isElectronic(override));
  if (sent.length === 0) return undefined;
  const packageids = sent.map(({ deliveryPackageId }) => deliveryPackageId).join();
  const contents = await service
    .packageContents({ clientId: key.clientId, packageids })
    .catch(rethrowAs('DataError', 'packagesContentsDataService->getContents() failed'));
  const withChecks = contents.find(({ content }) => content?.[0]?.deliveryItems?.some(holdsChecks))?.content;
  const override = sent.find(({ deliveryPackageId }) => deliveryPackageId === Number.parseInt(withChecks?.[0]?.packageId ?? '0', 10));
  if (!override || !withChecks) return undefined;
  return {
    ...override,
    clientDeliveryItems: withChecks[0]?.deliveryItems ?? [],
    packagesIdWithChecks: withChecks.map(({ packageId }) => packageId),
  };
}
