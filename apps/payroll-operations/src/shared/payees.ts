import { lastNameFirst } from '@vandrel/core/person-name';
import type { PaidPayeeRecord } from '@vandrel/payroll/records';

/** Somebody who has been paid, as the page names them. */
export interface PayeeDisplay {
  /** Empty where the service has left it out: nothing can be done then. */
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
  if (payee.isVendor) return { id: payee.vendorId ?? '', name: payee.vendorName ?? '', isVendor: true };
  const worker = { id: payee.workerId ?? '', ...(payee.workerRefNbr && { displayId: payee.workerRefNbr }), isVendor: false };
  const { indepContractorCompanyName: companyName, workerNickname: nickname, photoId } = payee;
  if (companyName) return { ...worker, name: companyName };
  const lastName = payee.preferredLastName || payee.workerNameLast || '';
  const firstName = nickname || payee.workerNameFirst || '';
  const middleName = nickname ? '' : payee.workerNameMiddleInitial || '';
  return { ...worker, name: lastNameFirst(lastName, firstName, middleName), firstName, lastName, middleName, photoId };
}

/** "Haas, Luca (107)", for where the name stands in a text. In a list the number stands beside it. Some people share their name. */
export function nameWithNumber(record: PaidPayeeRecord | null | undefined): string {
  const { name, displayId } = toPayeeDisplay(record);
  return displayId ? `${name} (${displayId})` : name;
}
