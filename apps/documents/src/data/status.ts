import { addDays, type Day, dayOf, daysBetween } from '@vandrel/core/day';
import { actionOf, isSignature } from './asked-action';
import { dayIn } from './days';
import type { DocumentRecord, WorkerDocumentRecord } from './records';

/**
 * A document in the user's own list. It can be a company document that is shared with them, which
 * lacks some members.
 */
type Personal = DocumentRecord & Partial<WorkerDocumentRecord>;

export interface DocumentStatus {
  text?:
    | 'expired'
    | 'signed'
    | 'completed'
    | 'acknowledged'
    | 'due'
    | 'overdue'
    | 'expiring'
    | 'shared'
    | 'added';
  day?: Day;
  /** How soon the day is. Undefined if there is still enough time. */
  urgency?: 'imminent' | 'soon';
}

/** `now` is in milliseconds. */
export function documentStatusOf(document: Personal, now = Date.now()): DocumentStatus {
  const { ackDate, isNeedsAttn, type, createdOn, startDate } = document;
  const today = dayOf(now);
  const expires = dayIn(document.expirationDate);
  const due = dueDayOf(document);
  if (document.status === 'EXPIRED' || (expires && expires < today))
    return { text: 'expired', day: expires };
  if (ackDate) return { text: whatIsDone(document), day: dayOf(ackDate) };
  if (due)
    return due < today
      ? { text: 'overdue', day: due }
      : { text: 'due', day: due, urgency: urgencyOf(daysBetween(today, due)) };
  if (expires)
    return { text: 'expiring', day: expires, urgency: urgencyOf(daysBetween(today, expires)) };
  if (isNeedsAttn) return {};
  if (type === 'COMPANY') return { text: 'shared', day: dayIn(startDate) ?? dayOf(createdOn) };
  return { text: 'added', day: dayOf(createdOn) };
}

/** Returns what the reader has done, for documents that are done. */
export function whatIsDone(document: DocumentRecord): 'signed' | 'completed' | 'acknowledged' {
  const action = actionOf(document);
  if (isSignature(action)) return 'signed';
  return action === 'FILLABLE_FORM' ? 'completed' : 'acknowledged';
}

function dueDayOf(document: Personal): Day | undefined {
  const { isRequest, reqPending, reqDueDate, ackRequestDate, ackDaysUntilDue } = document;
  // A request is no longer due when the file was sent.
  if (isRequest) return reqPending ? dayIn(reqDueDate) : undefined;
  const requested = actionOf(document) !== 'NONE' && dayIn(ackRequestDate);
  return requested && ackDaysUntilDue ? addDays(requested, ackDaysUntilDue) : undefined;
}

function urgencyOf(days: number): DocumentStatus['urgency'] {
  if (days > 7) return undefined;
  return days > 2 ? 'soon' : 'imminent';
}
