import { type AnyAddress, addressText, isPOBox } from '@vandrel/company/address';
import { deliveryMethods } from '@vandrel/company/codes';
import { inOneLine, isPackageW2, withLineBreaks } from '@vandrel/company/delivery';
import type { DeliveryMethod, DeliveryPackage, Destination, NewAddress } from '@vandrel/company/records';
import type { Day } from '@vandrel/core/day';
import { isSwitchedOn } from '@vandrel/framework/switches';

/** Where a package is to go. One that the company hasn't used yet has no id. */
export interface ReceivingAddress {
  postalAddressId?: number;
  /** Some of the company's addresses are known by this alone. */
  accountAddressId?: string;
  address: AnyAddress;
}

/** How a package goes out, as somebody edits it. */
export interface DeliveryForm {
  /** Its code. */
  method: string;
  to: ReceivingAddress | undefined;
  attention: string;
  instruction: string;
  /** For which check dates; of no account for how it always goes out. */
  dates: readonly Day[];
}

export function deliveryFormOf({ deliveryMethodCode, deliveryAddress, deliveryInstruction }: DeliveryPackage): Omit<DeliveryForm, 'dates'> {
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
  return accountAddressId ? { existingEntAcctAddrId: accountAddressId } : { postalAddress: address as NewAddress };
};

/** The firm itself sends these: nobody chooses how. */
const fixed: readonly string[] = [deliveryMethods.fax.deliveryMethodCode, deliveryMethods.online.deliveryMethodCode];
export const isShippedByCarrier = ({ deliveryMethodCode }: DeliveryPackage): boolean => !fixed.includes(deliveryMethodCode);

/** A package as the service has it, which leaves out what is blank, and may list the ways of delivery: the first one holds. */
export function withPackageDefaults<P extends DeliveryPackage>(sent: P): P {
  const [first] = (!sent.deliveryMethodName && sent.deliveryMethods) || [];
  const isFirst = ({ deliveryMethodName: name, deliveryMethodType: type }: DeliveryMethod) =>
    name === first?.deliveryMethodName && type === first.deliveryMethodType;
  const method = first && { ...Object.values(deliveryMethods).find(isFirst), ...first };
  const { deliveryAddress = {}, deliveryInstruction = '', dpsDmId = '' } = sent;
  return { ...sent, ...method, deliveryAddress, deliveryInstruction, dpsDmId };
}

const carriers: readonly DeliveryMethod[] = [deliveryMethods.fedex, deliveryMethods.ups, deliveryMethods.usps];
const toBoxes: readonly DeliveryMethod[] = [deliveryMethods.usps];
/** With it, the forms of a year go to PO boxes by any carrier. */
const W2_TO_PO_BOX = 'APR0146369_W2_PO_BOX_ADDRESS_TOGGLE';

/** How a package can go there: only the mail brings something to a PO box. */
export function methodsFor(of: Pick<DeliveryPackage, 'deliveryPackageType'>, to: ReceivingAddress | undefined): readonly DeliveryMethod[] {
  const isFree = isPackageW2(of) && isSwitchedOn(W2_TO_PO_BOX);
  return to && isPOBox(to.address) && !isFree ? toBoxes : carriers;
}

/** By its code. A package may go out in a way that nobody can choose here: until somebody chooses another one, it stays so. */
export const methodOf = (code: string, of: DeliveryMethod): DeliveryMethod =>
  Object.values(deliveryMethods).find(({ deliveryMethodCode }) => deliveryMethodCode === code) ?? of;

/** The instruction in the service's lines: as they were, unless somebody has changed its words. */
export const instructionFor = ({ instruction }: Pick<DeliveryForm, 'instruction'>, { deliveryInstruction }: DeliveryPackage): string =>
  inOneLine(deliveryInstruction) === instruction ? deliveryInstruction : withLineBreaks(instruction);

/** Whether a package goes where it was sent to. */
export function goesTo({ deliveryAddress: { postalAddress } }: DeliveryPackage, sent: Destination): boolean {
  if (sent.existingEntAcctAddrId) return postalAddress?.entUuid === sent.existingEntAcctAddrId;
  if (!sent.postalAddress) return postalAddress?.postalAddressId === sent.existingPostalCommAddressId;
  return postalAddress !== undefined && addressText(postalAddress) === addressText(sent.postalAddress);
}
