import type { Company, Person, User } from './world';

/** A supervisor deals with the people of her unit only. */
export function isInAccessGroup(user: User, { people }: Company, person: Person | undefined): boolean {
  const supervisor = people.find(({ weid }) => weid === user.weid);
  return user.kind !== 'supervisor' || person?.unit === supervisor?.unit;
}
