import { statusOf } from '@vandrel/framework/errors';
import { isRefusal } from '@vandrel/framework/sent-once';
import { type UploadFault, uploadFault } from '@vandrel/framework/upload';
import type { ChatEventName } from '../records/chat';
import { companyNow } from './asker';

/** What the user has said or sent, until the service has it. */
export interface Outgoing {
  /** Sent again under the same id, it comes once. */
  readonly id: string;
  readonly text?: string;
  readonly eventName?: ChatEventName;
  readonly file?: File;
  /** Of the company that was chosen then. */
  readonly clientAccountId?: string;
  /** "refused": it would be again. */
  readonly state: 'waiting' | 'failed' | 'refused';
  /** What is wrong with the file. */
  readonly fault?: UploadFault;
}
export type Said = Pick<Outgoing, 'text' | 'eventName' | 'file'>;

export const outgoingOf = (said: Said): Outgoing => ({
  ...said,
  id: crypto.randomUUID(),
  clientAccountId: companyNow(),
  state: 'waiting',
});

/** The service no longer has the conversation, or takes nothing more in it. */
export const saysItIsOver = (error: unknown): boolean => [404, 410].includes(statusOf(error) ?? 0);
/** It may go through another time. */
const isPassing = (error: unknown) => saysItIsOver(error) || [401, 429].includes(statusOf(error) ?? 0) || !isRefusal(error);

/** After one of them could not be sent. What was written after it must not arrive before it, unless it never will. */
export function afterFailure(all: readonly Outgoing[], failed: Outgoing, error: unknown): readonly Outgoing[] {
  const fault = failed.file && uploadFault(error);
  if (fault || !isPassing(error)) return all.map((one) => (one.id === failed.id ? { ...one, state: 'refused', fault } : one));
  return all.map((one) => (one.state === 'waiting' ? { ...one, state: 'failed' } : one));
}

export function formOf(file: File): FormData {
  const form = new FormData();
  form.set('file', file);
  return form;
}
