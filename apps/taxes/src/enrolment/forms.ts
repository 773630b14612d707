import { readAddress, stateCode } from '@vandrel/company/address';
import { postalAddressTypes } from '@vandrel/company/codes';
import type { NewAddress } from '@vandrel/company/records';
import { observed } from '@vandrel/framework/observed';
import type { PhysicalAddress } from '../shared/agency-records';
import type { EnrolmentGuide } from './guide';
import { agreedToNewDocuments } from './new-documents';

const edited = (address?: PhysicalAddress): NewAddress => readAddress({ ...address, postalAddressType: postalAddressTypes.street });
/** Agencies read the abbreviation of a state. */
const written = ({ address1, address2, city, state, postalCode, country }: NewAddress): PhysicalAddress => ({
  addressLine1: address1?.trim() ?? '',
  ...(address2?.trim() && { addressLine2: address2.trim() }),
  city: city.trim(),
  state: stateCode({ country, state }),
  zipCode: postalCode.trim(),
});

/** What the agency’s forms ask for, and the firm doesn’t know. */
export class AgencyForms {
  value: NewAddress;
  isOpen: boolean;

  constructor(private readonly guide: EnrolmentGuide) {
    const { address } = guide.enrolment;
    this.value = edited(address);
    this.isOpen = !address;
    observed(this);
  }

  change(fields: Partial<NewAddress>): void {
    this.value = { ...this.value, ...fields };
  }
  async open(): Promise<void> {
    if (await agreedToNewDocuments(this.guide.enrolment, 'forms')) this.show();
  }
  store(): Promise<void> {
    return this.guide.goOn(this.isOpen ? { address: written(this.value) } : {});
  }

  private show() {
    this.isOpen = true;
  }
}
