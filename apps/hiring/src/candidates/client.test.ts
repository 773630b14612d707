import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { candidateService as service } from './client';

const key = { caid: 'A10071', applicantId: 'T10071-1' };
const applied = { ...key, jobPostId: 'P10071-1' };
const note = { text: 'Friendly.', visibleTo: [], requestId: 'r1' };
const worker = { caid: 'A10071', hireType: 'EMPLOYEE' };

test.each<[what: string, send: () => Promise<unknown>]>([
  ['a correction', () => service.correct(key, { firstName: 'Abe' })],
  ['a status', () => service.changeStatus(key, { status: 'Phone call', jobPostId: 'P10071-1' })],
  ['a hire', () => service.hire({ caid: 'A10071', applicationId: 'A10071-1' }, { worker })],
  ['a note', () => service.addNote(key, note)],
  ['a rating', () => service.rate(applied, { stars: 4 })],
  ['a document', () => service.addDocument({ ...key, requestId: 'r1' }, new FormData())],
])('%s that is answered with nothing doesn’t count as stored', async (_, send) => {
  signIn('admin').conditions.add({ body: {} });
  await expect(send()).rejects.toThrow('The service has not answered with what was to be stored.');
});
