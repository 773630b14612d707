import type { Person, User, World } from '@vandrel/sandbox/world';
import { deburr } from 'es-toolkit';
import { statusCodes } from '../src/codes/codes';
import type { TimeBook } from './book';
import { refuse, type Who } from './handlers';
import { userIdOf } from './schedule';

const administrators: readonly string[] = ['admin', 'advisor', 'staff', 'supervisor'];
export function bookFor({ user, book }: Who): TimeBook {
  if (!administrators.includes(user.kind)) refuse(statusCodes.ACCESS_DENIED);
  return book;
}
/** Whoever runs a company without working there has a number of their own in time. */
export const administratorIdOf = (user: User, { users }: World): number => 900 + users.indexOf(user);
/** Supervisors see only the people of their own unit. */
export function peopleFor(who: Who): readonly Person[] {
  const { people } = bookFor(who);
  const { user, person: supervisor } = who;
  return user.kind === 'supervisor' ? people.filter((person) => person.unit === supervisor?.unit && person !== supervisor) : people;
}

export const personFor = (who: Who, userId: number): Person =>
  peopleFor(who).find((person) => userIdOf(person) === userId) ?? refuse(statusCodes.USER_NOT_FOUND);
/** As all lists of them are sorted. */
export function byName(people: readonly Person[], language: string): Person[] {
  const { compare } = new Intl.Collator(language);
  return people.toSorted(
    (one, other) => compare(one.lastName, other.lastName) || compare(one.firstName, other.firstName) || userIdOf(one) - userIdOf(other),
  );
}

/** What people get beside their hours is none of their advisors’ and supervisors’ business. */
export const seesPay = ({ user }: Who): boolean => user.kind === 'admin' || user.kind === 'staff';

const roles: Partial<Record<Who['user']['kind'], number>> = { supervisor: 0, admin: 2, staff: 2 };
/** -1 for whoever looks, and approves nothing. */
export const roleOf = ({ user }: Who): number => roles[user.kind] ?? -1;
export const nameOfUser = ({ firstName, lastName }: User): string => `${firstName} ${lastName}`;
export const judgeOf = (who: Who) => ({ by: nameOfUser(who.user), role: roleOf(who) });

const plain = (text: string) => deburr(text).toLowerCase();
/** Whom somebody may mean who types parts of a name or a number. */
export function isMeant(typed: string): (person: Person) => boolean {
  const words = plain(typed).split(/\s+/);
  return ({ firstName, lastName, employeeNumber }) => {
    const text = plain(`${firstName} ${lastName} ${employeeNumber}`);
    return words.every((word) => text.includes(word));
  };
}
