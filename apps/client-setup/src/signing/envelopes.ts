import { hasJustSigned, type SignedEnvelopeIds } from '@vandrel/company/envelopes';
import { mapValues } from 'es-toolkit';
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
 * Returns how far the signing of a document is. `back` contains the envelopes that the signer has
 * just signed, which the service may not know yet.
 */
export function signingStatusOf(
  task: DocumentTask,
  back: SignedEnvelopeIds | undefined,
): SigningStatus {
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
/** The service agreement is always selected. */
export const isSelected = (task: DocumentTask): boolean =>
  isAgreement(task) || task.details?.isEnvelopeSelected === true;

const optional = { taxPayments: undefined, paperChecks: undefined, stateUnemployment: undefined };
export type MissingDocumentKinds = Readonly<Record<keyof typeof optional, boolean>>;
/** Returns for each kind whether a selected document still has to be signed. */
export const unsignedByKind = (tasks: readonly DocumentTask[]): MissingDocumentKinds =>
  mapValues(optional, (_, kind) =>
    tasks.some(
      (task) => kindOf(task) === kind && isSelected(task) && !finished.includes(statusOf(task)),
    ),
  );
/** Returns for each kind whether at least one document wasn't chosen. */
export const unchosenByKind = (
  tasks: readonly DocumentTask[],
  chosen: readonly string[],
): MissingDocumentKinds =>
  mapValues(optional, (_, kind) =>
    tasks.some(
      (task) =>
        kindOf(task) === kind && !chosen.includes(task.id) && !finished.includes(statusOf(task)),
    ),
  );
/** True if only paper checks are missing. The text then doesn't mention the other kinds. */
export const isPaperChecksOnly = ({
  taxPayments,
  paperChecks,
  stateUnemployment,
}: MissingDocumentKinds): boolean => paperChecks && !taxPayments && !stateUnemployment;

/** True if the document can be signed now. The service agreement has to be signed first. */
export function canBeSigned(
  task: DocumentTask,
  tasks: readonly DocumentTask[],
  back: SignedEnvelopeIds | undefined,
): boolean {
  if (signingStatusOf(task, back) !== 'unsigned') return false;
  // The other documents have to wait until all signers have signed the agreement.
  return isAgreement(task) || tasks.filter(isAgreement).every((one) => statusOf(one) === completed);
}
