import { asSearchText } from '@vandrel/core/search-text';
import type { Person, User } from '@vandrel/sandbox/world';
import { approvalRoles, serviceStatusCodes } from '../../src/codes/codes';
import type { TimeBook } from '../book';
import { type RequestContext, refuse } from '../handlers';
import { userIdOf } from '../schedules/usual';
import { storedPerBook } from '../stored-per-book';

const administrators: readonly string[] = ['admin', 'advisor', 'staff', 'supervisor'];
export function mustBeAdministrator({ user }: RequestContext): void {
  if (!administrators.includes(user.kind)) refuse(serviceStatusCodes.ACCESS_DENIED);
}
export function bookForAdmin(context: RequestContext): TimeBook {
  mustBeAdministrator(context);
  return context.book;
}
/** The time service's id for an administrator who isn't an employee of the company. */
export const administratorIdOf = (user: User, { world }: TimeBook): number =>
  900 + world.users.indexOf(user);
/** Supervisors only see the employees of their own unit. */
const isVisible = ({ user, person: supervisor }: RequestContext, person: Person): boolean =>
  user.kind !== 'supervisor' || (person.unit === supervisor?.unit && person !== supervisor);
export const visiblePeople = (context: RequestContext): readonly Person[] =>
  bookForAdmin(context).people.filter((person) => isVisible(context, person));
export const visibleCrew = (context: RequestContext): readonly Person[] =>
  bookForAdmin(context).crew.filter((person) => isVisible(context, person));
export function visibleCrewWithIds(context: RequestContext, ids: readonly number[]): Person[] {
  const wantedIds = new Set(ids);
  return visibleCrew(context).filter((person) => wantedIds.has(userIdOf(person)));
}
export function visiblePerson(context: RequestContext, userId: number): Person {
  const person = bookForAdmin(context).roster.personBy(userId);
  return person && isVisible(context, person) ? person : refuse(serviceStatusCodes.USER_NOT_FOUND);
}
export function byName(people: readonly Person[], language: string): Person[] {
  const { compare } = new Intl.Collator(language);
  return people.toSorted(
    (one, other) =>
      compare(one.lastName, other.lastName) ||
      compare(one.firstName, other.firstName) ||
      userIdOf(one) - userIdOf(other),
  );
}

/** Advisors and supervisors can't see pay adjustments and other pay. */
export const canSeePay = ({ user }: RequestContext): boolean =>
  user.kind === 'admin' || user.kind === 'staff';

const roles: Partial<Record<RequestContext['user']['kind'], number>> = {
  supervisor: approvalRoles.MANAGER1,
  admin: approvalRoles.ADMIN,
  staff: approvalRoles.ADMIN,
};
/**
 * The approval role that an administrator has chosen. Needed if managers approve on several levels.
 */
const chosenRoles = storedPerBook((): { role?: number } => ({}));
export const chooseRole = ({ book, user }: RequestContext, role: number) =>
  Object.assign(chosenRoles(book, user.guid), { role });
export const canChooseApprovalRole = ({ user }: RequestContext): boolean =>
  roles[user.kind] === approvalRoles.ADMIN;
/** -1 if the user can only view. */
export const roleOf = ({ book, user }: RequestContext): number =>
  chosenRoles(book, user.guid).role ?? roles[user.kind] ?? -1;
export const nameOfUser = ({ firstName, lastName }: User): string => `${firstName} ${lastName}`;
export const approverOf = (context: RequestContext) => ({
  by: nameOfUser(context.user),
  role: roleOf(context),
});

/** Returns a function that finds employees by parts of their name or number. */
export function searchMatcher(typed: string): (person: Person) => boolean {
  // Commas are ignored, so that "Khalil, Omar" is found as well.
  const words = asSearchText(typed).split(/[\s,]+/);
  return ({ firstName, lastName, employeeNumber }) => {
    const text = asSearchText(`${firstName} ${lastName} ${employeeNumber}`);
    return words.every((word) => text.includes(word));
  };
}
