import { hasJustSigned, type SignedEnvelopeIds } from '@vandrel/company/envelopes';
import { mapValues } from 'es-toolkit';
import { documentTypePrefixes, envelopeStatuses, failedIdentityStatus } from './codes';
import type { DocumentTask } from './signing-service';

const { signed, completed, declined, unverified } = envelopeStatuses;
const finished: readonly string[] = [signed, completed];

/** What the firm’s staff have settled needs no envelope. */
function statusOf({ details }: DocumentTask): string {
  const { overrideStatus = '' } = details?.overrideDetails ?? {};
  return finished.includes(overrideStatus) ? overrideStatus : (details?.documentTaskDetails?.envelopeStatus ?? '');
}
const hasFailedIdentity = ({ details }: DocumentTask) => details?.supportDetails?.authenticationStatus === failedIdentityStatus;

/** `confirming`: the signer is back, and the service is still to say so. `unmade`: nobody can sign it yet. */
export type SigningStatus = 'unmade' | 'unsigned' | 'confirming' | 'signed' | 'declined' | 'unverified' | 'checking';

/** How far the signing of a document is. With `back`, what a signer has come back with, also before the service knows. */
export function signingStatusOf(task: DocumentTask, back: SignedEnvelopeIds | undefined): SigningStatus {
  const status = statusOf(task);
  if (finished.includes(status)) return 'signed';
  if (status === declined) return 'declined';
  if (hasFailedIdentity(task)) return 'checking';
  if (status === unverified) return 'unverified';
  const { envelopeId } = task.details?.documentTaskDetails ?? {};
  if (!status || !envelopeId) return 'unmade';
  return hasJustSigned(envelopeId, back) ? 'confirming' : 'unsigned';
}

export type DocumentKind = keyof typeof documentTypePrefixes;
export const kindOf = ({ type }: DocumentTask): DocumentKind | undefined =>
  (Object.keys(documentTypePrefixes) as DocumentKind[]).find((kind) =>
    documentTypePrefixes[kind].some((beginning) => `${type}`.startsWith(beginning)),
  );
export const isAgreement = (task: DocumentTask): boolean => kindOf(task) === 'agreement';
/** Nobody can do without the agreement. */
export const isSelected = (task: DocumentTask): boolean => isAgreement(task) || task.details?.isEnvelopeSelected === true;

const optional = { taxPayments: undefined, paperChecks: undefined, stateUnemployment: undefined };
export type MissingDocumentKinds = Readonly<Record<keyof typeof optional, boolean>>;
/** The kinds of which something is still to be signed, among what has been chosen. */
export const unsignedByKind = (tasks: readonly DocumentTask[]): MissingDocumentKinds =>
  mapValues(optional, (_, kind) => tasks.some((task) => kindOf(task) === kind && isSelected(task) && !finished.includes(statusOf(task))));
/** Those that the company has left out altogether, or in part. */
export const unchosenByKind = (tasks: readonly DocumentTask[], chosen: readonly string[]): MissingDocumentKinds =>
  mapValues(optional, (_, kind) =>
    tasks.some((task) => kindOf(task) === kind && !chosen.includes(task.id) && !finished.includes(statusOf(task))),
  );
/** Without paper checks nobody has to know of the others. */
export const isPaperChecksOnly = ({ taxPayments, paperChecks, stateUnemployment }: MissingDocumentKinds): boolean =>
  paperChecks && !taxPayments && !stateUnemployment;

/** The agreement comes first: the others rest on it. */
export function canBeSigned(task: DocumentTask, tasks: readonly DocumentTask[], back: SignedEnvelopeIds | undefined): boolean {
  if (signingStatusOf(task, back) !== 'unsigned') return false;
  // All have to have signed that one.
  return isAgreement(task) || tasks.filter(isAgreement).every((one) => statusOf(one) === completed);
}
