import type { Sandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import type { DocumentRecord, SignatureConfirmation, SignatureImage } from '../src/data/records';
import { sampleSignaturePicture } from './first-signatures';

/** Sends requests in tests: `requestSender(sandbox)('admin')('GET company/documents/A10071')`. */
export const requestSender =
  (sandbox: Sandbox) => (username: string) => (address: string, sent?: object) =>
    askAs(sandbox, username, address.replace(' ', ' /docmgmt/api/'), sent);

export async function contentOf<T = DocumentRecord>(answer: Promise<Response>): Promise<T[]> {
  const response = await answer;
  const { content = [] } = await response.json();
  return content;
}
/** For responses with a single record. */
export async function firstOf<T = DocumentRecord>(answer: Promise<Response>): Promise<T> {
  const [first] = await contentOf<T>(answer);
  return first!;
}

export function formDataOf({
  file,
  ...parts
}: { file?: File } & Record<string, unknown>): FormData {
  const form = new FormData();
  for (const [name, part] of Object.entries(parts))
    form.set(name, new Blob([JSON.stringify(part)], { type: 'application/json' }));
  if (file) form.set('file', file);
  return form;
}

export const image: SignatureImage = {
  signatureData: sampleSignaturePicture,
  isTypeSignature: false,
};
const signedOn = '2026-03-05T14:00:00.000Z';
export const signature = {
  signedDocName: 'Agreement.pdf',
  signedDocType: 'PDF' as const,
  signedDocNumPages: 1,
  signerName: 'Marisol Alvarez',
  signerEmail: 'm@example.com',
  signatureInitiatedDateTime: signedOn,
  signatureAppliedDateTime: signedOn,
  signatureConfirmedDateTime: signedOn,
};
export const confirmation = (caId: string, weId: string, signerOrder: 1 | 2 = 1) =>
  formDataOf({
    metadata: {
      caId,
      weId,
      signatureRecords: [{ ...signature, signerOrder }],
      type: 'WORKER',
      name: 'Agreement.pdf',
      eSign: true,
    } satisfies SignatureConfirmation,
  });
