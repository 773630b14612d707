import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import type { Company, Person, User, World } from '@vandrel/sandbox/world';
import type { NoteAuthor } from '../src/data/notes';

/**
 * The kinds of users who manage a company or a part of it. They count as employees in notes about
 * themselves.
 */
const managerKinds: readonly User['kind'][] = [
  'admin',
  'supervisor',
  'bookkeeper',
  'advisor',
  'staff',
];
export const noteWriterKinds: readonly User['kind'][] = ['admin', 'supervisor', 'advisor'];

export const manages = (user: User, company: Company, person: Person): boolean =>
  managerKinds.includes(user.kind) &&
  person.weid !== user.weid &&
  isInAccessGroup(user, company, person);
export const mayWriteAbout = (user: User, company: Company, person: Person): boolean =>
  noteWriterKinds.includes(user.kind) && manages(user, company, person);

/** The administrators with whom a note can be shared. */
export const administratorsOf = ({ users }: World, { caid }: Company): User[] =>
  users.filter(
    ({ kind, caids }) => kind !== 'staff' && managerKinds.includes(kind) && caids.includes(caid),
  );
export const userOfPerson = (
  { users }: World,
  { caid }: Company,
  person: Person | undefined,
): User | undefined =>
  person && users.find(({ weid, caids }) => weid === person.weid && caids.includes(caid));

export const authorOf = ({ guid, firstName, lastName }: User): NoteAuthor => ({
  userId: guid,
  givenName: firstName,
  familyName: lastName,
});
