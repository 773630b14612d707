import { isFile } from '@vandrel/core/browser-file';
import { mustBeTold, type RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import { messageTextOf, VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { RecordForm } from '@vandrel/framework/transfer';
import { faultMessagesOf, uploadFault } from '@vandrel/framework/upload';
import type { NoteFile } from '../data/notes';
import type { Key } from './texts/en';

/** A file that somebody has just chosen, or one that is stored. */
export type AttachedFile = File | NoteFile;

export const isNewFile = (file: AttachedFile | undefined): file is File => isFile(file);
/** Of a stored one: nobody gets it, and it has to go before anything else is saved. */
export const hasVirus = (file: AttachedFile): boolean => !isNewFile(file) && file.hasVirus === true;

/** A record as JSON, and the file that goes with it. */
export function recordFormData(part: string, record: object, file?: AttachedFile): FormData {
  const form = new RecordForm({ [part]: record });
  if (isNewFile(file)) form.set('attachment', file);
  return form;
}

/** What the service has found wrong with the file is said in words. It never takes that one. */
export class FileFault extends ValidationError {}

export async function explainFileFaults<T>(sending: Promise<T>): Promise<T> {
  try {
    return await sending;
  } catch (error) {
    const fault = uploadFault(error);
    if (!fault) throw error;
    throw new FileFault('The file was not taken.', { severity: 'NONE', fault, messageGroup: faultMessagesOf(fault) });
  }
}

/** Why the service has refused something, in its own words. */
export function refusalTextIn(error: unknown): string | undefined {
  const [said] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  return said && messageTextOf(said);
}

/** What opens at a press: a file, a page to print, another site. Nothing depends on it, so a failure is only told. */
export async function openOrShowError(open: () => unknown): Promise<void> {
  try {
    await open();
  } catch (error) {
    if (!mustBeTold(error)) return;
    Tracker.errors.log(error);
    const words = refusalTextIn(error) ?? ('notes.notOpened.text' satisfies Key);
    await showMessage(new VandrelMessage(undefined, words, 'ERROR', [], 'notes.notOpened.title' satisfies Key));
  }
}
