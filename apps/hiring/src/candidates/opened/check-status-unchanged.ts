import { objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { CANDIDATES, candidateService } from '../client';
import { type CandidateSubject, keyOf } from './subject';

/**
 * Before somebody is moved or hired: a colleague may have done so since they were shown, and not every service refuses a second one. False
 * where they stand in the `wished` stage already.
 */
export async function checkStatusUnchanged(subject: CandidateSubject, wished?: string): Promise<boolean> {
  const { status } = await candidateService.candidate(keyOf(subject));
  if (status === subject.status) return true;
  tellChange(CANDIDATES);
  if (status === wished) return false;
  throw objection('candidate.moved.before');
}
