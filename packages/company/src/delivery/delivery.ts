import { addressRoles, addressTypes, deliveryMethods, packageTypes } from '../codes/codes';
import type { AccountAddress, DeliveryAddress, DeliveryMethod } from '../records/records';

/** The carrier, with the service where it has several. */
export const getDeliveryMethodName = ({ deliveryMethodName, deliveryMethodCode }: DeliveryMethod): string => {
  const known = [deliveryMethods.fedex, deliveryMethods.ups].find((one) => one.deliveryMethodCode === deliveryMethodCode);
  return known ? `${known.deliveryMethodName} ${known.deliveryMethodType}` : deliveryMethodName;
};

export const isElectronic = ({ deliveryAddress }: { deliveryAddress?: DeliveryAddress }): boolean =>
  deliveryAddress?.addressType === addressTypes.electronic;
export const isPackageW2 = ({ deliveryPackageType }: { deliveryPackageType: string }): boolean => deliveryPackageType === packageTypes.year;

/** Packages can go there. */
export const isValidOrgRoleType = ({ organizationRoleType }: Partial<AccountAddress>): boolean =>
  organizationRoleType !== addressRoles.agent;

/** Up to the last blank among 30 characters; a longer word is cut. */
const line = /\S.{0,29}(?!\S)|\S{30}/g;

/** What somebody is to know who brings a package: the service keeps it in lines of 30 characters. */
export const withLineBreaks = (instruction: string): string =>
  instruction
    .split(/[\r\n]+/)
    .flatMap((text) => text.match(line) ?? [])
    .map((text) => text.trimEnd())
    .join('\n');
export const inOneLine = (instruction: string): string => instruction.replace(/\s?[\r\n]+\s?/g, ' ').trim();
