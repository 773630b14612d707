import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { isToFillIn } from '../data/asked-action';
import { ownDocuments } from '../data/documents-service';
import type { WorkerDocumentRecord } from '../data/records';
import { signerOf } from './documents';

const form = { weId: 'W1', isFillable: true, eSign: true, isNeedsAttn: true } as WorkerDocumentRecord;
const signatureRecords = [{ signerOrder: 1 }] as WorkerDocumentRecord['signatureRecords'];
const ackSigners: WorkerDocumentRecord['ackSigners'] = [
  { signerIdentifier: 'W1', signerOrder: 1 },
  { signerIdentifier: 'W2', signerOrder: 2 },
];

test.each([
  ['its reader', { ackSigners }, true, undefined],
  ['its reader, who has just been given it', { isNeedsAttn: undefined }, true, undefined],
  ['somebody after them', { weId: 'W2', ackSigners, signatureRecords, ackDate: '2026-03-02T08:00:00Z' }, false, 'W2'],
  ['somebody after them, where only its signers are told', { weId: 'W2', ackSigners }, false, 'W2'],
  ['nobody who would fill it in: it is to be acknowledged', { eSign: false, acknowledge: true }, false, undefined],
  ['nobody any more', { weId: 'W2', ackSigners, signatureRecords, isNeedsAttn: false }, false, undefined],
  ['its second signer, in the hands of the first', { ackSigners, signatureRecords }, false, undefined],
])('a form waits for %s', (_, state, isFilledIn, signer) => {
  const document = { ...form, ...state } as WorkerDocumentRecord;
  expect(isToFillIn(document)).toEqual(isFilledIn);
  expect(signerOf(document)?.weid).toEqual(signer);
});

test('what a company shares with all is signed by whoever reads it', async () => {
  const { alter } = signInToSandbox('employee');
  alter('people/documents', ({ content }) => {
    for (const document of content) delete document.weId;
  });
  const agreement = (await ownDocuments('A10071')).find(({ baseName }) => baseName === 'Confidentiality agreement')!;
  expect(signerOf(agreement)).toEqual({ weid: 'W1000', order: 1 });
});
