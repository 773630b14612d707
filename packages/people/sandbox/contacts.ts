import type { Person } from '@vandrel/sandbox/world';
import { emailsIn } from '../src/person/person';
import type { PersonalChange, WorkerEmail, WorkerPhone } from '../src/records/records';
import { digitsIn } from './adding-input';
import type { PeopleBook } from './book';
import { invite } from './invitation';

/**
 * Replaces the first matching element. Without `next` it is removed, and if there is no match,
 * `next` is added.
 */
function replaced<T>(all: readonly T[], isIt: (one: T) => boolean, next: T | undefined): T[] {
  const at = all.findIndex(isIt);
  return all.toSpliced(at < 0 ? all.length : at, at < 0 ? 0 : 1, ...(next ? [next] : []));
}

/**
 * Changes the email addresses and phone numbers of a person. Somebody who was added here is invited
 * again if their email address changes.
 */
export function changeContacts(book: PeopleBook, person: Person, change: PersonalChange): void {
  const { communication } = book.factsOf(person);
  const changeEmail = (usageType: WorkerEmail['usageType'], emailAddress: string | undefined) => {
    if (emailAddress === undefined) return;
    const all = emailsIn(communication);
    const before = all.find((one) => one.usageType === usageType)?.emailAddress;
    communication.email = replaced(
      all,
      (one) => one.usageType === usageType,
      emailAddress ? { usageType, emailAddress } : undefined,
    );
    if (emailAddress === before || (person.email && person.email !== before)) return;
    person.email = emailAddress || (emailsIn(communication)[0]?.emailAddress ?? '');
    if (book.addedPersonOf(person) && person.pay.type !== 'contractor')
      invite(book.world, book.company, person);
  };
  changeEmail('HOME', change.personalEmail);
  changeEmail('WORK', change.workEmail);
  if (change.mobilePhone === undefined) return;
  const isMobile = ({ type }: WorkerPhone) => type === 'MOBILE';
  const all = communication.telecom ?? [];
  const digits = digitsIn(change.mobilePhone).slice(-10);
  const known = all.find(isMobile) ?? { usageType: 'HOME', type: 'MOBILE' };
  communication.telecom = replaced(
    all,
    isMobile,
    digits ? { ...known, cityCode: digits.slice(0, 3), subscriber: digits.slice(3) } : undefined,
  );
}
