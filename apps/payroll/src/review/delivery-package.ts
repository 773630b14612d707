import { companyService } from '@vandrel/company/client';
import { isElectronic } from '@vandrel/company/delivery';
import type { DeliveryItem, PackageOverride } from '@vandrel/company/records';
import { httpStatusOf, isMissing, rethrowAs } from '@vandrel/framework/errors';
import type { ReviewedPayroll } from './reviewed-payroll';

/** The code for printed checks in the contents of a package. */
const REVIEW_PAYROLL_PACKAGES_REPORT_CODE = 'CHECKS';
const REVIEW_PAYROLL_PACKAGES_DELIVERY_MEDIUM_TYPE = 'PAPER';
const PAYPERIOD_PROJECTION = 'payperiod';

export interface DeliveryPackage extends PackageOverride {
  clientDeliveryItems: readonly DeliveryItem[];
  packagesIdWithChecks: readonly string[];
}

const isPrintedChecks = ({ reportCode, deliveryMediumType }: DeliveryItem) =>
  reportCode === REVIEW_PAYROLL_PACKAGES_REPORT_CODE &&
  deliveryMediumType === REVIEW_PAYROLL_PACKAGES_DELIVERY_MEDIUM_TYPE;

/**
 * Returns an empty list if the user may not see the company's settings, or if the firm doesn't have
 * this service.
 */
function noneIfClosed(failure: unknown): [] {
  if (httpStatusOf(failure) === 403 || isMissing(failure)) return [];
  throw failure;
}

/** Returns the package with the printed checks of this payroll. Undefined if there is none. */
export async function getPackageAndDeliveryData(
  { key, caid, checkDay, userGuid }: ReviewedPayroll,
  service: Pick<typeof companyService, 'overrides' | 'contents'> = companyService,
): Promise<DeliveryPackage | undefined> {
  const account = { caid, cltAcctNbr: key.clientId, guid: userGuid };
  const overrides = await service
    .overrides({
      ...account,
      asOf: checkDay || undefined,
      payPeriodId: key.payPeriodId,
      projection: PAYPERIOD_PROJECTION,
    })
    .catch(noneIfClosed)
    .catch(
      rethrowAs('DataError', 'packagesOverrideDataService->getPayrollPackageOverrides() failed'),
    );
  const shippedPackages = overrides.filter((override) => !isElectronic(override));
  if (shippedPackages.length === 0) return undefined;
  const packageids = shippedPackages.map(({ deliveryPackageId }) => deliveryPackageId).join();
  const contents = await service
    .contents({ ...account, packageids })
    .catch(noneIfClosed)
    .catch(rethrowAs('DataError', 'packagesContentsDataService->getContents() failed'));
  const withChecks = contents.find(({ deliveryItems }) => deliveryItems?.some(isPrintedChecks));
  if (!withChecks) return undefined;
  // One of the two services sends its ids as numbers.
  const packageWithChecks = shippedPackages.find(
    ({ deliveryPackageId }) => Number(deliveryPackageId) === Number(withChecks.packageId),
  );
  if (!packageWithChecks) return undefined;
  return {
    ...packageWithChecks,
    clientDeliveryItems: withChecks.deliveryItems,
    packagesIdWithChecks: [withChecks.packageId],
  };
}
