import { objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { CANDIDATES, candidateService } from '../client';
import { type CandidateSubject, keyOf } from './subject';

/**
 * Checks that no colleague has moved or hired the candidate since they were loaded, because some
 * services would accept a second change. Returns false if the candidate is already in the `wished`
 * stage, and throws if they are in another one.
 */
export async function checkStatusUnchanged(
  subject: CandidateSubject,
  wished?: string,
): Promise<boolean> {
  const { status } = await candidateService.candidate(keyOf(subject));
  if (status === subject.status) return true;
  tellChange(CANDIDATES);
  if (status === wished) return false;
  throw objection('candidate.moved.before');
}
