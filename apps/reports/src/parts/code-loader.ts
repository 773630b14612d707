import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';

/** Code that comes once somebody needs it. Resolves with nothing for a second press meanwhile, or where it doesn’t come: that is told. */
export function codeLoader<T>(load: () => Promise<T>): () => Promise<T | undefined> {
  let isComing = false;
  return async () => {
    if (isComing) return undefined;
    isComing = true;
    try {
      return await load();
    } catch (error) {
      Tracker.errors.log(error);
      void toast('qel.core.error.notLoaded');
      return undefined;
    } finally {
      isComing = false;
    }
  };
}
