import { expect, test } from 'vitest';
import {
  canBeSigned,
  isPaperChecksOnly,
  signingStatusOf,
  unchosenByKind,
  unsignedByKind,
} from './envelopes';
import type { DocumentTask } from './signing-service';

const task = (
  type: string,
  envelopeStatus?: string,
  more: DocumentTask['details'] = {},
): DocumentTask => ({
  id: type,
  type: `DOCUMENT_ESIG_${type}`,
  details: {
    documentTaskDetails: { envelopeStatus, envelopeId: `${type}-1` },
    isEnvelopeSelected: true,
    ...more,
  },
});
const failed = { supportDetails: { authenticationStatus: 'KBA_FAILED' } };
const onPaper = { overrideDetails: { overrideStatus: 'COMPLETED' } };
const justSigned = ['TAX_PAYMENT-1'];

test.each([
  [task('TAX_PAYMENT'), 'unmade'],
  [task('TAX_PAYMENT', 'SENT'), 'confirming'],
  [task('PAPER_CHECK', 'SENT'), 'unsigned'],
  [task('PAPER_CHECK', 'Awaiting signature'), 'unsigned'],
  [task('TAX_PAYMENT', 'COMPLETED', failed), 'signed'],
  [task('PAPER_CHECK', 'AUTHENTICATION_FAILED', failed), 'checking'],
  [task('PAPER_CHECK', 'AUTHENTICATION_FAILED'), 'unverified'],
  [task('TAX_PAYMENT', 'DECLINED', failed), 'declined'],
  [task('SERVICE_AGREEMENT', undefined, onPaper), 'signed'],
  [{ id: '1', type: 'NEW' }, 'unmade'],
])('When the signer returns, the document %j has the status %s', (document, status) => {
  expect(signingStatusOf(document, justSigned)).toBe(status);
});

test('No document can be signed before the agreement, or while the signer’s identity is in doubt', () => {
  const tax = task('TAX_PAYMENT', 'SENT');
  const openAgreement = task('SERVICE_AGREEMENT', 'SENT');
  const signedAgreement = task('SERVICE_AGREEMENT', 'COMPLETED');
  expect(canBeSigned(tax, [openAgreement, tax])).toBe(false);
  expect(canBeSigned(tax, [signedAgreement, tax])).toBe(true);
  const inDoubt = task('TAX_PAYMENT', 'SENT', failed);
  expect(canBeSigned(inDoubt, [signedAgreement, inDoubt])).toBe(false);
});

test('Missing signatures are reported by kind of document, without documents that weren’t selected', () => {
  const tasks = [
    task('TAX_PAYMENT_OH', 'SIGNED'),
    task('PAPER_CHECK', 'SENT'),
    task('STATE_UNEMPLOYMENT_OH', 'SENT', { isEnvelopeSelected: false }),
  ];
  expect(unsignedByKind(tasks)).toEqual({
    taxPayments: false,
    paperChecks: true,
    stateUnemployment: false,
  });
  expect(isPaperChecksOnly(unsignedByKind(tasks))).toBe(true);
  expect(unchosenByKind(tasks, ['PAPER_CHECK'])).toEqual({
    taxPayments: false,
    paperChecks: false,
    stateUnemployment: true,
  });
});
