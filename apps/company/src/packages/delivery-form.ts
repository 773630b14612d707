import { deliveryMethods, postalAddressTypes } from '@vandrel/company/codes';
import { type AnyAddress, addressText, inOneLine, isPackageW2, isPOBox, linesOf } from '@vandrel/company/delivery';
import type { DeliveryMethod, DeliveryPackage, Destination, NewAddress } from '@vandrel/company/records';
import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';

/** A payroll on whose check date a package goes out. */
export interface PayDate {
  payPeriodId: string;
  checkDate: Day;
}

/** Where a package is to go. One that the company hasn't used yet has no id. */
export interface Receiver {
  postalAddressId?: number;
  address: AnyAddress;
}

/** How a package goes out, as somebody edits it. */
export interface Delivery {
  /** Its code. */
  method: string;
  to: Receiver | undefined;
  attention: string;
  instruction: string;
  /** For which payrolls, by their ids; of no account for how it always goes out. */
  dates: readonly string[];
}

export function deliveryOf({ deliveryMethodCode, deliveryAddress, deliveryInstruction }: DeliveryPackage): Omit<Delivery, 'dates'> {
  const { postalAddress, locAttnTo = '' } = deliveryAddress;
  return {
    method: deliveryMethodCode,
    to: postalAddress && { postalAddressId: postalAddress.postalAddressId, address: postalAddress },
    attention: locAttnTo,
    instruction: inOneLine(deliveryInstruction),
  };
}

export const destinationOf = ({ to }: Pick<Delivery, 'to'>): Destination => {
  if (!to) return {};
  return to.postalAddressId === undefined
    ? { postalAddress: to.address as NewAddress }
    : { existingPostalCommAddressId: to.postalAddressId };
};

const carriers: readonly DeliveryMethod[] = [deliveryMethods.fedex, deliveryMethods.ups, deliveryMethods.usps];
const toBoxes: readonly DeliveryMethod[] = [deliveryMethods.usps];
/** With it, the forms of a year go to PO boxes by any carrier. */
const W2_TO_PO_BOX = 'APR0146369_W2_PO_BOX_ADDRESS_TOGGLE';

/** How a package can go there: only the mail brings something to a PO box. */
export function methodsFor(of: Pick<DeliveryPackage, 'deliveryPackageType'>, to: Receiver | undefined): readonly DeliveryMethod[] {
  const isFree = isPackageW2(of) && inject(FeatureSwitchService).isActive(W2_TO_PO_BOX);
  return to && isPOBox(to.address) && !isFree ? toBoxes : carriers;
}

export const methodOf = (code: string): DeliveryMethod =>
  Object.values(deliveryMethods).find(({ deliveryMethodCode }) => deliveryMethodCode === code) ?? deliveryMethods.usps;

/** The instruction in the service's lines: as they were, unless somebody has changed its words. */
export const instructionFor = ({ instruction }: Pick<Delivery, 'instruction'>, { deliveryInstruction }: DeliveryPackage): string =>
  inOneLine(deliveryInstruction) === instruction ? deliveryInstruction : linesOf(instruction);

const addressOf = ({ existingPostalCommAddressId, postalAddress }: Destination) =>
  postalAddress ? addressText(postalAddress) : existingPostalCommAddressId;

/** Whether a package goes where it was sent to. */
export function goesTo({ deliveryAddress: { postalAddress } }: DeliveryPackage, destination: Destination): boolean {
  if (!postalAddress) return addressOf(destination) === undefined;
  return destination.postalAddress
    ? addressText(postalAddress) === addressOf(destination)
    : postalAddress.postalAddressId === addressOf(destination);
}

export const newStreetAddress: NewAddress = {
  postalAddressType: postalAddressTypes.street,
  address1: '',
  address2: '',
  poBoxNumber: '',
  city: '',
  state: '',
  postalCode: '',
  country: 'US',
};
