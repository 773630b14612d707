import { hasJustSigned, type SignedEnvelopeIds } from '@vandrel/company/envelopes';
import { documentTypePrefixes, envelopeStatuses, failedIdentityStatus } from './codes';
import type { DocumentTask } from './signing-service';

const { signed, completed, declined, unverified } = envelopeStatuses;
const finished: readonly string[] = [signed, completed];

/** If staff have marked the task as finished, the status of the envelope doesn't matter. */
function statusOf({ details }: DocumentTask): string {
  const { overrideStatus = '' } = details?.overrideDetails ?? {};
  return finished.includes(overrideStatus)
    ? overrideStatus
    : (details?.documentTaskDetails?.envelopeStatus ?? '');
}
const hasFailedIdentity = ({ details }: DocumentTask) =>
  details?.supportDetails?.authenticationStatus === failedIdentityStatus;

/**
 * `confirming`: the signer has returned from the signing page, but the service hasn't confirmed the
 * signature yet. `unmade`: the document doesn't exist yet.
 */
export type SigningStatus =
  'unmade' | 'unsigned' | 'confirming' | 'signed' | 'declined' | 'unverified' | 'checking';

/**
 * Returns how far the signing of a document is. `justSigned` contains the envelopes that the signer
 * has just signed, which the service may not know yet.
 */
export function signingStatusOf(task: DocumentTask, justSigned?: SignedEnvelopeIds): SigningStatus {
  const status = statusOf(task);
  if (isFinished(task)) return 'signed';
  if (status === declined) return 'declined';
  if (hasFailedIdentity(task)) return 'checking';
  if (status === unverified) return 'unverified';
  const { envelopeId } = task.details?.documentTaskDetails ?? {};
  if (!status || !envelopeId) return 'unmade';
  return hasJustSigned(envelopeId, justSigned) ? 'confirming' : 'unsigned';
}

export type DocumentKind = keyof typeof documentTypePrefixes;
export const kindOf = ({ type }: DocumentTask): DocumentKind | undefined =>
  (Object.keys(documentTypePrefixes) as DocumentKind[]).find((kind) =>
    documentTypePrefixes[kind].some((prefix) => `${type}`.startsWith(prefix)),
  );
export const isAgreement = (task: DocumentTask): boolean => kindOf(task) === 'agreement';
/** The service agreement is always selected. */
export const isSelected = (task: DocumentTask): boolean =>
  isAgreement(task) || task.details?.isEnvelopeSelected === true;

const isFinished = (task: DocumentTask) => finished.includes(statusOf(task));

type OptionalDocumentKind = Exclude<DocumentKind, 'agreement'>;
export type MissingDocumentKinds = Readonly<Record<OptionalDocumentKind, boolean>>;

/** Returns for each optional kind whether one of these documents is of that kind. */
function kindsOf(tasks: readonly DocumentTask[]): MissingDocumentKinds {
  const kinds = tasks.map(kindOf);
  return {
    taxPayments: kinds.includes('taxPayments'),
    paperChecks: kinds.includes('paperChecks'),
    stateUnemployment: kinds.includes('stateUnemployment'),
  };
}
/** Returns for each kind whether a selected document still has to be signed. */
export const unsignedByKind = (tasks: readonly DocumentTask[]): MissingDocumentKinds =>
  kindsOf(tasks.filter((task) => isSelected(task) && !isFinished(task)));
/** Returns for each kind whether at least one document wasn't chosen. */
export const unchosenByKind = (
  tasks: readonly DocumentTask[],
  chosenIds: readonly string[],
): MissingDocumentKinds =>
  kindsOf(tasks.filter((task) => !chosenIds.includes(task.id) && !isFinished(task)));
/** True if only paper checks are missing. The text then doesn't mention the other kinds. */
export const isPaperChecksOnly = ({
  taxPayments,
  paperChecks,
  stateUnemployment,
}: MissingDocumentKinds): boolean => paperChecks && !taxPayments && !stateUnemployment;

/** True if the document can be signed now. The service agreement has to be signed first. */
export function canBeSigned(
  task: DocumentTask,
  allTasks: readonly DocumentTask[],
  justSigned?: SignedEnvelopeIds,
): boolean {
  if (signingStatusOf(task, justSigned) !== 'unsigned') return false;
  if (isAgreement(task)) return true;
  // The other documents have to wait until all signers have signed the agreement.
  return allTasks.filter(isAgreement).every((agreement) => statusOf(agreement) === completed);
}
