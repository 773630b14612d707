import { newFile } from '@vandrel/core/browser-file';
import { httpStatusOf, isRefusal, ValidationError } from '@vandrel/framework/errors';
import { type UploadFault, uploadFault } from '@vandrel/framework/upload';
import type { ChatEventName } from '../records/chat';
import { currentCaid } from './asker';

/** What the user has said or sent, until the service has it. */
export interface OutgoingActivity {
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
  readonly fault?: UploadFault | 'unreadable';
}
export type OutgoingContent = Pick<OutgoingActivity, 'text' | 'eventName' | 'file'>;

export const outgoingActivityOf = (said: OutgoingContent): OutgoingActivity => ({
  ...said,
  id: crypto.randomUUID(),
  clientAccountId: currentCaid(),
  state: 'waiting',
});

/** The service no longer has the conversation, or takes nothing more in it. */
export const isConversationOverError = (error: unknown): boolean => [404, 410].includes(httpStatusOf(error) ?? 0);
/** It may go through another time. */
const isPassing = (error: unknown) => isConversationOverError(error) || [401, 429].includes(httpStatusOf(error) ?? 0) || !isRefusal(error);

/** After one of them could not be sent. What was written after it must not arrive before it, unless it never will. */
export function afterFailure(all: readonly OutgoingActivity[], failed: OutgoingActivity, error: unknown): readonly OutgoingActivity[] {
  const fault = error instanceof FileUnreadable ? 'unreadable' : failed.file && uploadFault(error);
  if (fault || !isPassing(error)) return all.map((one) => (one.id === failed.id ? { ...one, state: 'refused', fault } : one));
  return all.map((one) => (one.state === 'waiting' ? { ...one, state: 'failed' } : one));
}

class FileUnreadable extends ValidationError {}

/** Browsers send no file that has been changed or moved since it was picked, however often somebody tries. */
export async function formOf(file: File): Promise<FormData> {
  const content = await file.arrayBuffer().catch((cause) => {
    throw new FileUnreadable('The file is no longer what was picked.', { cause });
  });
  const form = new FormData();
  form.set('file', newFile([content], file.name, { type: file.type }));
  return form;
}
