import { readAddress, stateCode } from '@vandrel/company/address';
import { postalAddressTypes } from '@vandrel/company/codes';
import type { NewAddress } from '@vandrel/company/records';
import { UserCancellationError } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { isEqual } from 'es-toolkit';
import type { PhysicalAddress } from '../shared/agency-records';
import type { EnrolmentGuide } from './guide';
import { agreedToNewDocuments } from './new-documents';
import { isSignedOrLater } from './way';

const addressToEdit = (address?: PhysicalAddress): NewAddress =>
  readAddress({ ...address, postalAddressType: postalAddressTypes.street });
/**
 * Returns the address in the format of the service. Agencies need the abbreviation of the state.
 */
const addressToSave = ({
  address1,
  address2,
  city,
  state,
  postalCode,
  country,
}: NewAddress): PhysicalAddress => ({
  addressLine1: address1?.trim() ?? '',
  ...(address2?.trim() && { addressLine2: address2.trim() }),
  city: city.trim(),
  state: stateCode({ country, state }),
  zipCode: postalCode.trim(),
});

/** The state of the street address that the agency's forms need. The firm doesn't have it yet. */
export class EnrolmentAddressEditor {
  value: NewAddress;
  isEditing: boolean;

  constructor(private readonly guide: EnrolmentGuide) {
    const { address } = guide.enrolment;
    this.value = addressToEdit(address);
    this.isEditing = !address;
    observed(this);
  }

  change(fields: Partial<NewAddress>): void {
    this.value = { ...this.value, ...fields };
  }
  async startEditing(): Promise<void> {
    const isAgreed = await agreedToNewDocuments(this.guide.enrolment, 'forms');
    if (isAgreed) this.isEditing = true;
  }
  async save(): Promise<void> {
    const { guide } = this;
    if (!this.isEditing) return guide.saveStep();
    const address = addressToSave(this.value);
    const formerAddress = guide.enrolment.address;
    await guide.reloadAgency();
    const currentAddress = guide.enrolment.address;
    const isChangedByColleague =
      !isEqual(currentAddress, formerAddress) && !isEqual(currentAddress, address);
    if (isChangedByColleague && !isSignedOrLater(guide.enrolment)) {
      this.isEditing = false;
      throw new UserCancellationError(
        'What a colleague has entered meanwhile shows, and can be changed.',
      );
    }
    await guide.saveStep({ address });
  }
}
