import { addDays } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import { omit } from 'es-toolkit';
import { noReminder } from '../src/data/codes';
import { dayIn } from '../src/data/days';
import type { DocumentRecord, WorkerDocumentRecord } from '../src/data/records';
import type { FileSource } from './files';
import { hasSigned, isSecondSigner } from './signers';

type Reckoned = 'fullName' | 'status' | 'isNeedsAttn' | 'weId';

/** A document as it is kept. What follows from the day, or from who asks, is worked out for each answer. */
export interface KeptDocument extends Omit<WorkerDocumentRecord, Reckoned> {
  /** What somebody has sent, or what to make for it. */
  file?: FileSource;
  /** Whose it is; the company's own are nobody's. */
  weId?: string;
  sharedWorkers: string[];
}

/** As everybody reckons who deals with documents: in UTC. */
export const todayOf = (world: World) => world.now().toISOString().slice(0, 10);

/** A company that works for another signs in nowhere. */
export const hasAccount = ({ companyName }: Person) => companyName === undefined;

export const ofSharing = ['sharedGroups', 'sharedWorkers', 'notificationOverrides', 'myDocumentsHide'] as const;

export function recordOf({ file: _file, weId: _weId, ...document }: KeptDocument, today: string): DocumentRecord {
  return { ...document, fullName: fullNameOf(document), status: statusOf(document, today), isNeedsAttn: false };
}

/** The same as one of a person's documents. With whom else it is shared is none of their business. */
export function workerRecordOf(document: KeptDocument, weId: string, today: string): WorkerDocumentRecord {
  const record = omit(recordOf(document, today), ofSharing);
  const isSecond = isSecondSigner(document, weId);
  const isLeft = isSecond ? !hasSigned(document, 2) : isActionRequired(document) && !document.ackDate;
  return { ...record, weId: document.weId ?? weId, isNeedsAttn: document.reqPending ?? isLeft };
}

export const isFor = ({ weId, sharedGroups = [], sharedWorkers }: KeptDocument, { weid }: Person, groups: ReadonlySet<string>) =>
  weId ? weid === weId : sharedWorkers.includes(weid) || sharedGroups.some((group) => groups.has(group));

/** To the person whose it is. Where the day has been taken away, at once. */
export const isVisible = ({ workerVisible, workerVisibleDate }: KeptDocument, today: string) =>
  workerVisible !== false && (dayIn(workerVisibleDate) ?? '') <= today;

/** By then somebody has to be asked for what takes its place. */
export function reminderDayOf({ expirationDate, expirationReminderDays: days = noReminder, reqPending }: KeptDocument): string | undefined {
  return expirationDate && days !== noReminder && !reqPending ? addDays(expirationDate.slice(0, 10), -days) : undefined;
}

export const isActionRequired = ({ eSign, isFillable, acknowledge, companyDocumentRequest }: Partial<KeptDocument>) =>
  Boolean(eSign || isFillable || acknowledge || companyDocumentRequest);

/** Whether its reader has done what it asks for. */
export const isDone = ({ ackDate, isRequest, reqPending }: KeptDocument) => ackDate !== undefined || Boolean(isRequest && !reqPending);

export const fullNameOf = ({ baseName, fileExtension }: Pick<KeptDocument, 'baseName' | 'fileExtension'>) =>
  fileExtension ? `${baseName}.${fileExtension}` : baseName;

export function statusOf({ type, startDate, endDate, expirationDate }: Partial<KeptDocument>, today: string): DocumentRecord['status'] {
  const isOver = (last?: string | null) => Boolean(last && last.slice(0, 10) < today);
  if (type === 'WORKER') return isOver(expirationDate) ? 'EXPIRED' : 'ACTIVE';
  if (startDate && startDate.slice(0, 10) > today) return 'UPCOMING';
  return isOver(endDate) ? 'ENDED' : 'ACTIVE';
}
