import { type Routes, refuse } from '@vandrel/sandbox/area';
import { productCodes } from '../../src/codes/codes';
import type { DeliveryPackage, NewPackageOverride, PackageChange } from '../../src/records/records';
import { type Refusal, throwRefusal } from '../messages';
import { type AreaRequest, checkMembers, forEditors, forViewers } from '../requests';
import { isDeliveryMethodRefusal, maxInstructionLineLength } from './deliveries';

const content = (one: object) => ({ content: [one] });

/** These addresses also need the company's account number. */
const withAccount = (handle: (asked: AreaRequest) => unknown) => (asked: AreaRequest) =>
  asked.parameters['cltacctnbrs']
    ? handle(asked)
    : refuse(400, { reason: 'Name the company’s account, too: cltacctnbrs=CA:0071 4482.' });

const withPackage = (handle: (target: DeliveryPackage, asked: AreaRequest) => unknown) =>
  forEditors(
    'packages',
    withAccount((asked) => {
      const target = asked.book.deliveries.find(asked.parameters['packageid']) ?? refuse(404);
      return handle(target, asked);
    }),
  );

const destination = ['existingEntAcctAddrId', 'existingPostalCommAddressId', 'postalAddress'];
const addressMembers = [
  'postalAddressType',
  'address1',
  'address2',
  'poBoxNumber',
  'city',
  'state',
  'postalCode',
  'postalExtension',
  'country',
];
const changeMembers = [
  ...destination,
  'deliveryMethodName',
  'deliveryMethodCode',
  'deliveryInstruction',
  'attention',
];
const overrideMembers = [
  ...destination,
  'deliveryPackage',
  'deliveryMethodName',
  'deliveryMethodCode',
  'attention',
  'productCode',
  'packageOvrdCheckDate',
  'packageNotification',
  'deliveryMethodId',
  'existingElectronicCommAddressId',
  'existingTelecomAddressId',
];
const packageMembers = [
  'deliveryPackageName',
  'deliveryPackageType',
  'displaySequence',
  'deliveryInstruction',
  'clientDeliveryItems',
  'packageSpecificationOverrideId',
];

function checkInstruction(text = ''): void {
  if (text.split('\n').some((line) => line.length > maxInstructionLineLength))
    refuse(400, {
      reason: `Instructions come in lines of ${maxInstructionLineLength} characters at most.`,
    });
}
const refusePackage = (refusal: Refusal, asked: AreaRequest) =>
  throwRefusal(refusal, asked, isDeliveryMethodRefusal(refusal) ? 409 : 400);

function checkOverride(wished: NewPackageOverride): void {
  const { deliveryPackage, productCode, packageOvrdCheckDate, postalAddress } = wished;
  checkMembers(wished, overrideMembers);
  checkMembers(deliveryPackage, packageMembers);
  checkMembers(postalAddress, addressMembers);
  if (!(Object.values(productCodes) as string[]).includes(productCode))
    refuse(400, { reason: `There is no product ${productCode}.` });
  const areDays =
    packageOvrdCheckDate.length > 0 &&
    packageOvrdCheckDate.every((day) => /^\d\d-\d\d-\d{4}$/.test(day));
  if (!areDays) refuse(400, { reason: 'Check dates are written like 03-13-2026.' });
  checkInstruction(deliveryPackage.deliveryInstruction);
}

export const deliveryRoutes: Routes<'company'> = {
  'GET /company-rem/:caid/deliverypackages': forViewers(
    'packages',
    withAccount(({ book }) => content({ deliveryPackages: book.deliveries.packages })),
  ),
  // For screens that only show where packages are sent.
  'GET /hrsclientaddress-rem/companies/:caid/packages': forViewers('packages', ({ book }) =>
    content({ deliveryPackages: book.deliveries.packages }),
  ),
  'GET /company-rem/:caid/deliverypackages/contents': forViewers(
    'packages',
    withAccount(({ book, parameters: { packageids = '' } }) =>
      book.deliveries.contentsOf(packageids.split(',')),
    ),
  ),
  'GET /company-rem/:caid/deliverypackages/overrides': forViewers(
    'packages',
    withAccount(({ book: { deliveries }, parameters: { asOf = '', payPeriodId } }) => {
      if (payPeriodId) return content({ packageOverrides: deliveries.packagesFor(payPeriodId) });
      if (!/^\d{4}-\d\d-\d\d$/.test(asOf))
        return refuse(400, { reason: '“asOf” is a day like 2026-03-05.' });
      return content({ packageOverrides: deliveries.overridesFrom(asOf) });
    }),
  ),
  'PUT /company-rem/:caid/deliverypackages/:packageid': withPackage((target, asked) => {
    const change = asked.body as PackageChange;
    checkMembers(change, changeMembers);
    checkMembers(change.postalAddress, addressMembers);
    checkInstruction(change.deliveryInstruction);
    const changed = asked.book.deliveries.change(target, change);
    if ('id' in changed) refusePackage(changed, asked);
  }),
  'POST /company-rem/:caid/deliverypackages/:packageid/overrides': withPackage((target, asked) => {
    const wished = asked.body as NewPackageOverride;
    checkOverride(wished);
    const refusal = asked.book.deliveries.override(target, wished);
    if (refusal) refusePackage(refusal, asked);
  }),
  'DELETE /company-rem/:caid/deliverypackages/:packageid/overrides/:deliveryoverrideid':
    withPackage((target, asked) => {
      const { deliveryoverrideid = '', overrideeventids = '' } = asked.parameters;
      asked.book.deliveries.remove(target, deliveryoverrideid, overrideeventids.split(','));
    }),
};
