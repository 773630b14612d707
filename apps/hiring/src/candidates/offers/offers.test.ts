import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { CandidateSubject } from '../opened/subject';
import { loadOpenOrAcceptedOffer } from './offers';

test('A hire uses the accepted offer, also if a colleague has sent another one later', async () => {
  const accepted = { id: 'O1', startDate: '2027-01-18', created: '2026-12-20', state: 'ACCEPTED' };
  const unanswered = { ...accepted, id: 'O2', created: '2026-12-21', state: 'SENT' };
  signInToSandbox('admin').conditions.add({ body: [accepted, unanswered] });
  const subject = { caid: 'A10071', applicationId: 'A10071-1' } as CandidateSubject;
  expect(await loadOpenOrAcceptedOffer(subject)).toMatchObject({ id: 'O1' });
});
