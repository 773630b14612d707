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
function replaced<T>(items: readonly T[], matches: (item: T) => boolean, next: T | undefined): T[] {
  const added = next ? [next] : [];
  const index = items.findIndex(matches);
  return index < 0 ? [...items, ...added] : items.toSpliced(index, 1, ...added);
}

/**
 * Changes the email addresses and phone numbers of a person. Somebody who was added here is invited
 * again if their email address changes.
 */
export function changeContacts(book: PeopleBook, person: Person, change: PersonalChange): void {
  const { communication } = book.factsOf(person);
  const changeEmail = (usageType: WorkerEmail['usageType'], emailAddress: string | undefined) => {
    if (emailAddress === undefined) return;
    const emails = emailsIn(communication);
    const isSameUsage = (email: WorkerEmail) => email.usageType === usageType;
    const before = emails.find(isSameUsage)?.emailAddress;
    communication.email = replaced(
      emails,
      isSameUsage,
      emailAddress ? { usageType, emailAddress } : undefined,
    );
    const isMainAddress = !person.email || person.email === before;
    if (emailAddress === before || !isMainAddress) return;
    person.email = emailAddress || (emailsIn(communication)[0]?.emailAddress ?? '');
    if (book.addedPersonOf(person) && person.pay.type !== 'contractor')
      invite(book.world, book.company, person);
  };
  changeEmail('HOME', change.personalEmail);
  changeEmail('WORK', change.workEmail);
  if (change.mobilePhone === undefined) return;
  const isMobile = ({ type }: WorkerPhone) => type === 'MOBILE';
  const phones = communication.telecom ?? [];
  const digits = digitsIn(change.mobilePhone).slice(-10);
  const mobile = phones.find(isMobile) ?? { usageType: 'HOME', type: 'MOBILE' };
  communication.telecom = replaced(
    phones,
    isMobile,
    digits ? { ...mobile, cityCode: digits.slice(0, 3), subscriber: digits.slice(3) } : undefined,
  );
}
