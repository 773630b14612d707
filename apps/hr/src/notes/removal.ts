import { agreedToDelete } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { refusalTextIn } from './files';
import type { Key } from './texts/en';

interface Removal {
  /** For tests and automation. */
  id: string;
  header: Key;
  /** What goes with it. */
  text: Key;
  title: string;
  remove(): Promise<unknown>;
}

/** Asks first, and again after each failure: somebody may try as often as they like. Says whether it is gone. */
export async function removeOnceAgreed({ id, header, text, title, remove }: Removal): Promise<boolean> {
  let words: string = text;
  for (let failures = 1; await agreedToDelete({ header, text: words, args: title, id }); failures += 1) {
    try {
      await remove();
      return true;
    } catch (error) {
      Tracker.errors.log(error);
      words = refusalTextIn(error) ?? ((failures > 3 ? 'notes.delete.failed' : 'notes.delete.retry') satisfies Key);
    }
  }
  return false;
}
