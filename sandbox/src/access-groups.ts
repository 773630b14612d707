import type { Company, Person, User } from './world';

/** Supervisors only have access to employees of their own unit. */
export function isInAccessGroup(
  user: User,
  { people }: Company,
  person: Person | undefined,
): boolean {
  const supervisor = people.find(({ weid }) => weid === user.weid);
  return user.kind !== 'supervisor' || person?.unit === supervisor?.unit;
}
