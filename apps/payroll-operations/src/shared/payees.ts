import { lastNameFirst } from '@vandrel/core/person-name';
import type { CheckStubRecord, PaidPayeeRecord } from '@vandrel/payroll/records';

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

interface StubRow extends CheckStubRecord {
  /** Somebody else of that name is in the list. */
  hasNamesake?: boolean;
}
/** Namesakes have their number behind it. */
export function payeeName({ payee, hasNamesake }: StubRow): string {
  const { name, displayId } = toPayeeDisplay(payee);
  return hasNamesake && displayId ? `${name} (${displayId})` : name;
}
export function withNamesakes(rows: readonly CheckStubRecord[]): StubRow[] {
  const payees = rows.map(({ payee }) => toPayeeDisplay(payee));
  return rows.map((row, at) => {
    const { id, name } = payees[at]!;
    return { ...row, hasNamesake: payees.some((other) => other.name === name && other.id !== id) };
  });
}
