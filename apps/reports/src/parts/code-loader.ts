import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';

/**
 * Returns a function that loads code when it is first needed. It resolves with `undefined` if the
 * code is already loading, or if loading fails, which shows a message.
 */
export function codeLoader<T>(load: () => Promise<T>): () => Promise<T | undefined> {
  let isLoading = false;
  return async () => {
    if (isLoading) return undefined;
    isLoading = true;
    try {
      return await load();
    } catch (error) {
      Tracker.errors.log(error);
      void toast('qel.core.error.notLoaded');
      return undefined;
    } finally {
      isLoading = false;
    }
  };
}
