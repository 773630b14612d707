import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { ownWorkerIn, personOf } from '@vandrel/people/client';
import type { Person } from '@vandrel/people/person';

export interface OwnProfile {
  person: Person;
  /** The company lets its people change their own record. */
  canChange: boolean;
}

/** The signed-in user as one who works for a company; "closed" where that keeps its records to itself. */
export async function ownProfileIn({ caid: ssoCaid, displayId }: ClientSelectionItem): Promise<OwnProfile | 'closed'> {
  const { workerId, weid, clientId = displayId, employeeAccessData } = await ownWorkerIn(ssoCaid);
  const { level = 'VIEW' } = employeeAccessData ?? {};
  if (level === 'BLOCK') return 'closed';
  const person = await personOf({ ssoCaid, weid, clientId, workerId: workerId?.entityKey });
  return { person, canChange: level !== 'VIEW' };
}
