import { addressRoles, addressTypes, deliveryMethods, packageTypes } from '../codes/codes';
import type { AccountAddress, DeliveryAddress, DeliveryMethod } from '../records/records';

/**
 * Returns the name of the carrier. FedEx and UPS are followed by the kind of service, because they
 * have several.
 */
export const getDeliveryMethodName = ({
  deliveryMethodName,
  deliveryMethodCode,
}: DeliveryMethod): string => {
  const courier = [deliveryMethods.fedex, deliveryMethods.ups].find(
    (method) => method.deliveryMethodCode === deliveryMethodCode,
  );
  if (!courier) return deliveryMethodName;
  return `${courier.deliveryMethodName} ${courier.deliveryMethodType}`;
};

export const isElectronic = ({ deliveryAddress }: { deliveryAddress?: DeliveryAddress }): boolean =>
  deliveryAddress?.addressType === addressTypes.electronic;
export const isPackageW2 = ({ deliveryPackageType }: { deliveryPackageType: string }): boolean =>
  deliveryPackageType === packageTypes.year;

/** Returns whether packages can be sent to the address. */
export const isValidOrgRoleType = ({ organizationRoleType }: Partial<AccountAddress>): boolean =>
  organizationRoleType !== addressRoles.agent;

/** Matches a line of up to 30 characters that ends before a space. Longer words are cut. */
const line = /\S.{0,29}(?!\S)|\S{30}/g;

/**
 * Breaks the instructions for the delivery into lines of 30 characters, as the service stores them.
 */
export const withLineBreaks = (instruction: string): string =>
  instruction
    .split(/[\r\n]+/)
    .flatMap((text) => text.match(line) ?? [])
    .map((text) => text.trimEnd())
    .join('\n');
export const inOneLine = (instruction: string): string =>
  instruction.replace(/\s?[\r\n]+\s?/g, ' ').trim();
