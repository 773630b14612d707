import { addDays } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import { omit } from 'es-toolkit';
import { noReminder } from '../src/data/codes';
import { dayIn } from '../src/data/days';
import type { DocumentRecord, WorkerDocumentRecord } from '../src/data/records';
import type { FileSource } from './files';
import { hasSigned, isSecondSigner } from './signers';

type ComputedMember = 'fullName' | 'status' | 'isNeedsAttn' | 'weId';

/**
 * A document as the sample service stores it. Members that depend on the current day or on the user
 * are computed for each response.
 */
export interface KeptDocument extends Omit<WorkerDocumentRecord, ComputedMember> {
  /** The uploaded file, or the sample file to create for it. */
  file?: FileSource;
  /** The `weid` of the person who owns the document. Missing for company documents. */
  weId?: string;
  sharedWorkers: string[];
}

/** Returns today's date in UTC, which all parts of the documents service use. */
export const todayOf = (world: World) => world.now().toISOString().slice(0, 10);

/** False for a contractor that is a company, as such a contractor can't sign in. */
export const hasAccount = ({ companyName }: Person) => companyName === undefined;

export const sharingMembers = [
  'sharedGroups',
  'sharedWorkers',
  'notificationOverrides',
  'myDocumentsHide',
] as const;

export function recordOf(
  { file: _file, weId: _weId, ...document }: KeptDocument,
  today: string,
): DocumentRecord {
  return {
    ...document,
    fullName: fullNameOf(document),
    status: statusOf(document, today),
    isNeedsAttn: false,
  };
}

/**
 * Returns a document as one of a person's own. It doesn't contain with whom else the document is
 * shared.
 */
export function workerRecordOf(
  document: KeptDocument,
  weId: string,
  today: string,
): WorkerDocumentRecord {
  const record = omit(recordOf(document, today), sharingMembers);
  const mustAct = isSecondSigner(document, weId)
    ? !hasSigned(document, 2)
    : isActionRequired(document) && !document.ackDate;
  return { ...record, weId: document.weId ?? weId, isNeedsAttn: document.reqPending ?? mustAct };
}

/** `groups` are the ids of the person's groups. */
export function isDocumentFor(
  { weId, sharedGroups = [], sharedWorkers }: KeptDocument,
  { weid }: Person,
  groups: ReadonlySet<string>,
): boolean {
  if (weId) return weid === weId;
  return sharedWorkers.includes(weid) || sharedGroups.some((group) => groups.has(group));
}

/** True if the owner may see the document. Without a day, they see it at once. */
export const isVisible = ({ workerVisible, workerVisibleDate }: KeptDocument, today: string) =>
  workerVisible !== false && (dayIn(workerVisibleDate) ?? '') <= today;

/** Returns the day on which the owner is asked for a successor of the expiring document. */
export function reminderDayOf({
  expirationDate,
  expirationReminderDays: days = noReminder,
  reqPending,
}: KeptDocument): string | undefined {
  return expirationDate && days !== noReminder && !reqPending
    ? addDays(expirationDate.slice(0, 10), -days)
    : undefined;
}

export const isActionRequired = ({
  eSign,
  isFillable,
  acknowledge,
  companyDocumentRequest,
}: Partial<KeptDocument>) => Boolean(eSign || isFillable || acknowledge || companyDocumentRequest);

/** True if the reader has done what the document asks for. */
export const isDone = ({ ackDate, isRequest, reqPending }: KeptDocument) =>
  ackDate !== undefined || Boolean(isRequest && !reqPending);

export const fullNameOf = ({
  baseName,
  fileExtension,
}: Pick<KeptDocument, 'baseName' | 'fileExtension'>) =>
  fileExtension ? `${baseName}.${fileExtension}` : baseName;

export function statusOf(
  { type, startDate, endDate, expirationDate }: Partial<KeptDocument>,
  today: string,
): DocumentRecord['status'] {
  const isOver = (last?: string | null) => Boolean(last && last.slice(0, 10) < today);
  if (type === 'WORKER') return isOver(expirationDate) ? 'EXPIRED' : 'ACTIVE';
  if (startDate && startDate.slice(0, 10) > today) return 'UPCOMING';
  return isOver(endDate) ? 'ENDED' : 'ACTIVE';
}
