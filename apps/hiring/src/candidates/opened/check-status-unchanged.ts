import { objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { CANDIDATES_CHANGED, candidateService } from '../client';
import { applicationKeyOf, type CandidateSubject } from './subject';

/**
 * Checks that no colleague has moved or hired the candidate since they were loaded, because some
 * services would accept a second change. Returns false if the candidate is already in the stage
 * `newStatus`, and throws if they are in another one.
 */
export async function checkStatusUnchanged(
  subject: CandidateSubject,
  newStatus?: string,
): Promise<boolean> {
  const { status } = await candidateService.candidate(applicationKeyOf(subject));
  if (status === subject.status) return true;
  tellChange(CANDIDATES_CHANGED);
  if (status === newStatus) return false;
  throw objection('candidate.moved.before');
}
