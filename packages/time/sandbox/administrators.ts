import type { Person } from '@vandrel/sandbox/world';
import { deburr } from 'es-toolkit';
import { statusCodes } from '../src/codes/codes';
import type { TimeBook } from './book';
import { refuse, type Who } from './handlers';

const administrators: readonly string[] = ['admin', 'advisor', 'staff', 'supervisor'];
export function bookFor({ user, book }: Who): TimeBook {
  if (!administrators.includes(user.kind)) refuse(statusCodes.ACCESS_DENIED);
  return book;
}
/** Supervisors see only the people of their own unit. */
export function peopleFor(who: Who): readonly Person[] {
  const { people } = bookFor(who);
  const { user, person: supervisor } = who;
  return user.kind === 'supervisor' ? people.filter((person) => person.unit === supervisor?.unit && person !== supervisor) : people;
}

/** What people get beside their hours is none of their advisors’ and supervisors’ business. */
export const seesPay = ({ user }: Who): boolean => user.kind === 'admin' || user.kind === 'staff';

const roles: Partial<Record<Who['user']['kind'], number>> = { supervisor: 0, admin: 2, staff: 2 };
/** -1 for whoever looks, and approves nothing. */
export const roleOf = ({ user }: Who): number => roles[user.kind] ?? -1;

const plain = (text: string) => deburr(text).toLowerCase();
/** Whom somebody may mean who types parts of a name or a number. */
export function isMeant(typed: string): (person: Person) => boolean {
  const words = plain(typed).split(/\s+/);
  return ({ firstName, lastName, employeeNumber }) => {
    const text = plain(`${firstName} ${lastName} ${employeeNumber}`);
    return words.every((word) => text.includes(word));
  };
}
