import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { isToFillIn } from '../data/asked-action';
import { ownDocuments } from '../data/documents-service';
import type { WorkerDocumentRecord } from '../data/records';
import { signerOf } from './documents';

const form = {
  weId: 'W1',
  isFillable: true,
  eSign: true,
  isNeedsAttn: true,
} as WorkerDocumentRecord;
const signatureRecords = [{ signerOrder: 1 }] as WorkerDocumentRecord['signatureRecords'];
const ackSigners: WorkerDocumentRecord['ackSigners'] = [
  { signerIdentifier: 'W1', signerOrder: 1 },
  { signerIdentifier: 'W2', signerOrder: 2 },
];

test.each([
  { what: 'that its reader has', more: { ackSigners } },
  { what: 'that its reader has just been given', more: { isNeedsAttn: undefined } },
])('A form $what is to be filled in before it is signed', ({ more }) => {
  const document = { ...form, ...more } as WorkerDocumentRecord;
  expect(isToFillIn(document)).toBe(true);
  expect(signerOf(document)).toBeUndefined();
});

test.each([
  {
    what: 'that the first signer has signed',
    more: { signatureRecords, ackDate: '2026-03-02T08:00:00Z' },
  },
  { what: 'of which only the signers are known', more: {} },
])('A form $what is to be signed by the second signer', ({ more }) => {
  const document = { ...form, weId: 'W2', ackSigners, ...more } as WorkerDocumentRecord;
  expect(isToFillIn(document)).toBe(false);
  expect(signerOf(document)?.weid).toBe('W2');
});

test.each([
  { what: 'that is only to be acknowledged', more: { eSign: false, acknowledge: true } },
  {
    what: 'that the second signer has done',
    more: { weId: 'W2', ackSigners, signatureRecords, isNeedsAttn: false },
  },
  { what: 'that the first signer has done', more: { ackSigners, signatureRecords } },
])('A form $what asks its reader for nothing', ({ more }) => {
  const document = { ...form, ...more } as WorkerDocumentRecord;
  expect(isToFillIn(document)).toBe(false);
  expect(signerOf(document)).toBeUndefined();
});

test('A document that the company shares with everyone is signed by its reader', async () => {
  const { alter } = signInToSandbox('employee');
  alter('people/documents', ({ content }) => {
    for (const document of content) delete document.weId;
  });
  const agreement = (await ownDocuments('A10071')).find(
    ({ baseName }) => baseName === 'Confidentiality agreement',
  )!;
  expect(signerOf(agreement)).toEqual({ weid: 'W1000', order: 1 });
});
