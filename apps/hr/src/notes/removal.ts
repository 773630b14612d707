import { agreedToDelete } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { refusalTextIn } from './files';
import type { Key } from './texts/en';

interface Removal {
  /** The ID that tests and automation use. */
  id: string;
  header: Key;
  /** Tells what else is deleted. */
  text: Key;
  title: string;
  remove(): Promise<unknown>;
}

/**
 * Deletes something after the user confirms it. After each failure, asks again. Resolves with false
 * if the user cancels.
 */
export async function removeOnceAgreed({
  id,
  header,
  text,
  title,
  remove,
}: Removal): Promise<boolean> {
  let question: string = text;
  let failures = 0;
  while (true) {
    const isConfirmed = await agreedToDelete({ header, text: question, args: title, id });
    if (!isConfirmed) return false;
    try {
      await remove();
      return true;
    } catch (error) {
      Tracker.errors.log(error);
      failures += 1;
      const retryText: Key = failures > 3 ? 'notes.delete.failed' : 'notes.delete.retry';
      question = refusalTextIn(error) ?? retryText;
    }
  }
}
