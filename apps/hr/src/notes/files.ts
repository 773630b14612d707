import { isFile } from '@vandrel/core/browser-file';
import { mustBeShown, type RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import { messageTextOf, VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { RecordForm } from '@vandrel/framework/transfer';
import { faultMessagesOf, uploadFault } from '@vandrel/framework/upload';
import type { NoteFile } from '../data/notes';
import type { Key } from './texts/en';

/** A file that the user has just chosen, or one that is saved. */
export type AttachedFile = File | NoteFile;

export const isNewFile = (file: AttachedFile | undefined): file is File => isFile(file);
/**
 * True for a saved file with a virus. It can't be downloaded, and must be removed before anything
 * else can be saved.
 */
export const hasVirus = (file: AttachedFile): boolean => !isNewFile(file) && file.hasVirus === true;

/** Returns a form with the record as JSON, and with the file if it is new. */
export function recordFormData(part: string, record: object, file?: AttachedFile): FormData {
  const form = new RecordForm({ [part]: record });
  if (isNewFile(file)) form.set('attachment', file);
  return form;
}

/** An error in the file, with a message for the user. A retry with the same file fails again. */
export class FileFault extends ValidationError {}

export async function explainFileFaults<T>(sending: Promise<T>): Promise<T> {
  try {
    return await sending;
  } catch (error) {
    const fault = uploadFault(error);
    if (!fault) throw error;
    throw new FileFault('The file was not taken.', {
      severity: 'NONE',
      fault,
      messageGroup: faultMessagesOf(fault),
    });
  }
}

/** Returns the service's own message about why it refused a request. */
export function refusalTextIn(error: unknown): string | undefined {
  const [message] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  return message && messageTextOf(message);
}

/**
 * Opens what the user pressed, such as a file, a page to print or another website. Nothing else
 * depends on it, so an error is only shown.
 */
export async function openOrShowError(open: () => unknown): Promise<void> {
  try {
    await open();
  } catch (error) {
    if (!mustBeShown(error)) return;
    Tracker.errors.log(error);
    const message = refusalTextIn(error) ?? ('notes.notOpened.text' satisfies Key);
    await showMessage(
      new VandrelMessage(undefined, message, 'ERROR', [], 'notes.notOpened.title' satisfies Key),
    );
  }
}
