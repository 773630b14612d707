import { postalAddressTypes } from '@vandrel/company/codes';
import { StateGeoAreaType } from '@vandrel/company/geo-areas';
import type { NewAddress } from '@vandrel/company/records';
import { observed } from '@vandrel/framework/observed';
import type { PhysicalAddress } from '../shared/agency-records';
import type { EnrolmentGuide } from './guide';
import { agreedToNewDocuments } from './new-documents';

/** As forms hold it. Agencies read the abbreviation of a state. */
const edited = (address?: PhysicalAddress): NewAddress => ({
  postalAddressType: postalAddressTypes.street,
  country: 'US',
  address1: address?.addressLine1,
  address2: address?.addressLine2,
  city: address?.city ?? '',
  postalCode: address?.zipCode ?? '',
  state: StateGeoAreaType.find(({ value, abbreviation }) => [value, abbreviation].includes(address?.state ?? ''))?.value ?? '',
});
const written = ({ address1, address2, city, state, postalCode }: NewAddress): PhysicalAddress => ({
  addressLine1: address1?.trim() ?? '',
  ...(address2?.trim() && { addressLine2: address2.trim() }),
  city: city.trim(),
  state: StateGeoAreaType.find(({ value }) => value === state)!.abbreviation,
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
