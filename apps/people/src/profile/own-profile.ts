import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { ownWorkerIn, personOf } from '@vandrel/people/client';
import type { Person } from '@vandrel/people/person';
import { type Refusal, unlessRefused } from '../data/people-service';

export interface OwnProfile {
  person: Person;
  /** The company lets its people change their own record. */
  mayChange: boolean;
}

/** The signed-in user as one who works for a company; "gone" for who doesn’t, "closed" where the company keeps records to itself. */
export const ownProfileIn = ({ caid, displayId }: ClientSelectionItem): Promise<OwnProfile | Refusal> =>
  unlessRefused(findOwn(caid, displayId));

async function findOwn(ssoCaid: string, displayId: string): Promise<OwnProfile | Refusal> {
  const { workerId, weid, clientId = displayId, employeeAccessData } = await ownWorkerIn(ssoCaid);
  if (employeeAccessData?.level === 'BLOCK') return 'closed';
  const person = await personOf({ ssoCaid, weid, clientId, workerId: workerId?.entityKey });
  return { person, mayChange: employeeAccessData?.level === 'EDIT' };
}
