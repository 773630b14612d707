import { newFile } from '@vandrel/core/browser-file';
import { httpStatusOf, isRefusal, ValidationError } from '@vandrel/framework/errors';
import { type UploadFault, uploadFault } from '@vandrel/framework/upload';
import type { ChatEventName } from '../records/chat';
import { currentCaid } from './asker';

/** A message, file or event of the user that the service hasn't confirmed yet. */
export interface OutgoingActivity {
  /** The service ignores a second request with the same id. */
  readonly id: string;
  readonly text?: string;
  readonly eventName?: ChatEventName;
  readonly file?: File;
  /** The company that was selected when the user wrote the message. */
  readonly clientAccountId?: string;
  /** `refused` means that the service would reject it again, so there is no retry. */
  readonly state: 'waiting' | 'failed' | 'refused';
  readonly fault?: UploadFault | 'unreadable';
}
export type OutgoingContent = Pick<OutgoingActivity, 'text' | 'eventName' | 'file'>;

export const outgoingActivityOf = (content: OutgoingContent): OutgoingActivity => ({
  ...content,
  id: crypto.randomUUID(),
  clientAccountId: currentCaid(),
  state: 'waiting',
});

/** True if the conversation no longer exists or accepts no more messages. */
export const isConversationOverError = (error: unknown): boolean =>
  [404, 410].includes(httpStatusOf(error) ?? 0);
/**
 * True if sending may succeed later: in a new conversation, after the user has signed in again
 * (401), when the service is less busy (429), or if no response came.
 */
const canRetryAfter = (error: unknown) =>
  isConversationOverError(error) ||
  [401, 429].includes(httpStatusOf(error) ?? 0) ||
  !isRefusal(error);

/**
 * Returns the messages after one of them has failed. If a retry may help, all later messages fail
 * too, so that they don't arrive first. If the message was refused, the later ones are still sent.
 */
export function afterFailure(
  all: readonly OutgoingActivity[],
  failed: OutgoingActivity,
  error: unknown,
): readonly OutgoingActivity[] {
  const fault = error instanceof FileUnreadable ? 'unreadable' : failed.file && uploadFault(error);
  if (fault || !canRetryAfter(error))
    return all.map((one) => (one.id === failed.id ? { ...one, state: 'refused', fault } : one));
  return all.map((one) => (one.state === 'waiting' ? { ...one, state: 'failed' } : one));
}

class FileUnreadable extends ValidationError {}

/**
 * Reads the file before it is sent. Browsers can't send a file that was changed or moved after the
 * user picked it, so a retry wouldn't help.
 */
export async function uploadFormOf(file: File): Promise<FormData> {
  const content = await file.arrayBuffer().catch((cause) => {
    throw new FileUnreadable('The file is no longer what was picked.', { cause });
  });
  const form = new FormData();
  form.set('file', newFile([content], file.name, { type: file.type }));
  return form;
}
