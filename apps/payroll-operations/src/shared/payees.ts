import { lastNameFirst } from '@vandrel/core/person-name';
import type { PaidPayeeRecord } from '@vandrel/payroll/records';

export interface PayeeDisplay {
  /** Empty if the service left it out. Nothing can be done with the check then. */
  id: string;
  displayId?: string;
  name: string;
  firstName?: string;
  lastName?: string;
  middleName?: string;
  photoId?: string;
  isVendor: boolean;
}

export function toPayeeDisplay(record: PaidPayeeRecord | null | undefined): PayeeDisplay {
  const payee = record ?? {};
  if (payee.isVendor)
    return { id: payee.vendorId ?? '', name: payee.vendorName ?? '', isVendor: true };
  const worker = {
    id: payee.workerId ?? '',
    ...(payee.workerRefNbr && { displayId: payee.workerRefNbr }),
    isVendor: false,
  };
  const { indepContractorCompanyName: companyName, workerNickname: nickname, photoId } = payee;
  if (companyName) return { ...worker, name: companyName };
  const lastName = payee.preferredLastName || payee.workerNameLast || '';
  const firstName = nickname || payee.workerNameFirst || '';
  const middleName = nickname ? '' : payee.workerNameMiddleInitial || '';
  return {
    ...worker,
    name: lastNameFirst(lastName, firstName, middleName),
    firstName,
    lastName,
    middleName,
    photoId,
  };
}

/**
 * Returns for example "Haas, Luca (107)". It is used within texts, as some employees share a name.
 * Lists show the number in its own place.
 */
export function nameWithNumber(record: PaidPayeeRecord | null | undefined): string {
  const { name, displayId } = toPayeeDisplay(record);
  return displayId ? `${name} (${displayId})` : name;
}
