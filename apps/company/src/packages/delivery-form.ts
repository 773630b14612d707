import { type AnyAddress, addressText, isPOBox } from '@vandrel/company/address';
import { deliveryMethods } from '@vandrel/company/codes';
import { inOneLine, isPackageW2, withLineBreaks } from '@vandrel/company/delivery';
import type {
  DeliveryMethod,
  DeliveryPackage,
  Destination,
  NewAddress,
} from '@vandrel/company/records';
import type { Day } from '@vandrel/core/day';
import { isSwitchedOn } from '@vandrel/framework/switches';

/** The address to which a package is sent. A new address has no id yet. */
export interface ReceivingAddress {
  postalAddressId?: number;
  /** Some of the company's addresses only have this id. */
  accountAddressId?: string;
  address: AnyAddress;
}

export interface DeliveryForm {
  /** The code of the delivery method. */
  method: string;
  to: ReceivingAddress | undefined;
  attention: string;
  instruction: string;
  /** The check dates for which the delivery is changed. Ignored for the default delivery. */
  dates: readonly Day[];
}

export function deliveryFormOf({
  deliveryMethodCode,
  deliveryAddress,
  deliveryInstruction,
}: DeliveryPackage): Omit<DeliveryForm, 'dates'> {
  const { postalAddress, locAttnTo = '' } = deliveryAddress;
  return {
    method: deliveryMethodCode,
    to: postalAddress && { postalAddressId: postalAddress.postalAddressId, address: postalAddress },
    attention: locAttnTo,
    instruction: inOneLine(deliveryInstruction),
  };
}

export const destinationOf = ({ to }: Pick<DeliveryForm, 'to'>): Destination => {
  if (!to) return {};
  const { postalAddressId, accountAddressId, address } = to;
  if (postalAddressId) return { existingPostalCommAddressId: postalAddressId };
  return accountAddressId
    ? { existingEntAcctAddrId: accountAddressId }
    : { postalAddress: address as NewAddress };
};

/** The firm sends these itself, so the method can't be changed. */
const methodsOfFirm: readonly string[] = [
  deliveryMethods.fax.deliveryMethodCode,
  deliveryMethods.online.deliveryMethodCode,
];
export const isShippedByCarrier = ({ deliveryMethodCode }: DeliveryPackage): boolean =>
  !methodsOfFirm.includes(deliveryMethodCode);

/**
 * Adds the members that the service leaves out if they are empty. The service may return a list of
 * delivery methods. The first one counts.
 */
export function withPackageDefaults<P extends DeliveryPackage>(sent: P): P {
  const { deliveryAddress = {}, deliveryInstruction = '', dpsDmId = '' } = sent;
  const defaults = { deliveryAddress, deliveryInstruction, dpsDmId };
  const first = sent.deliveryMethodName ? undefined : sent.deliveryMethods?.[0];
  if (!first) return { ...sent, ...defaults };
  const known = Object.values(deliveryMethods).find(
    ({ deliveryMethodName, deliveryMethodType }) =>
      deliveryMethodName === first.deliveryMethodName &&
      deliveryMethodType === first.deliveryMethodType,
  );
  return { ...sent, ...known, ...first, ...defaults };
}

const carriers: readonly DeliveryMethod[] = [
  deliveryMethods.fedex,
  deliveryMethods.ups,
  deliveryMethods.usps,
];
const carriersToBoxes: readonly DeliveryMethod[] = [deliveryMethods.usps];
/** While this switch is on, yearly tax forms can go to a PO box with any carrier. */
const W2_TO_PO_BOX = 'APR0146369_W2_PO_BOX_ADDRESS_TOGGLE';

/**
 * Returns the methods with which a package can reach the address. Only postal mail is delivered to
 * a PO box.
 */
export function methodsFor(
  deliveryPackage: Pick<DeliveryPackage, 'deliveryPackageType'>,
  to: ReceivingAddress | undefined,
): readonly DeliveryMethod[] {
  if (!to || !isPOBox(to.address)) return carriers;
  const canUseAll = isPackageW2(deliveryPackage) && isSwitchedOn(W2_TO_PO_BOX);
  return canUseAll ? carriers : carriersToBoxes;
}

/**
 * Returns the delivery method with this code. A package may have a method that users can't choose.
 * It stays until they choose another one.
 */
export const methodOf = (code: string, deliveryPackage: DeliveryMethod): DeliveryMethod =>
  Object.values(deliveryMethods).find(({ deliveryMethodCode }) => deliveryMethodCode === code) ??
  deliveryPackage;

/**
 * Returns the instruction with the line breaks that the service needs. If the user hasn't changed
 * the text, the stored line breaks stay.
 */
export const instructionFor = (
  { instruction }: Pick<DeliveryForm, 'instruction'>,
  { deliveryInstruction }: DeliveryPackage,
): string =>
  inOneLine(deliveryInstruction) === instruction
    ? deliveryInstruction
    : withLineBreaks(instruction);

/** True if the package goes to the address that was sent. */
export function goesTo(
  { deliveryAddress: { postalAddress } }: DeliveryPackage,
  destination: Destination,
): boolean {
  if (destination.existingEntAcctAddrId)
    return postalAddress?.entUuid === destination.existingEntAcctAddrId;
  if (!destination.postalAddress)
    return postalAddress?.postalAddressId === destination.existingPostalCommAddressId;
  return (
    postalAddress !== undefined &&
    addressText(postalAddress) === addressText(destination.postalAddress)
  );
}
