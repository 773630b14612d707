import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { loadOwnWorker, loadPerson } from '@vandrel/people/client';
import type { Person } from '@vandrel/people/person';

export interface OwnProfile {
  person: Person;
  /** True if the company allows employees to change their own record. */
  canChange: boolean;
}

/**
 * Returns the signed-in user's own record in a company. Returns "closed" if the company doesn't
 * show employees their records.
 */
export async function loadOwnProfile({
  caid: ssoCaid,
  displayId,
}: ClientSelectionItem): Promise<OwnProfile | 'closed'> {
  const { workerId, weid, clientId = displayId, employeeAccessData } = await loadOwnWorker(ssoCaid);
  const { level = 'VIEW' } = employeeAccessData ?? {};
  if (level === 'BLOCK') return 'closed';
  const person = await loadPerson({ ssoCaid, weid, clientId, workerId: workerId?.entityKey });
  return { person, canChange: level !== 'VIEW' };
}
