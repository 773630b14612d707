import { userStorageKey } from '@vandrel/framework/local-storage';
import { useState } from 'react';
import { quon } from '../quon/quon';
import { useStableCallback } from './use-stable-callback';

/**
 * A state that is stored in the browser, so that it is still there when the view is shown again.
 */
export function usePersistentState(
  key: string,
  initial: string,
  storage: Storage = localStorage,
): [value: string, set: (value: string) => void] {
  // The key needs no user id in `sessionStorage`, because that is cleared when the user signs out.
  const storageKey = storage === localStorage ? userStorageKey(key) : key;
  const storedValue = () => storage.getItem(storageKey) ?? initial;
  const [state, setState] = useState(() => ({ storageKey, value: storedValue() }));
  const value = state.storageKey === storageKey ? state.value : storedValue();

  const set = useStableCallback((next: string) => {
    setState({ storageKey, value: next });
    try {
      storage.setItem(storageKey, next);
    } catch (failure) {
      // If the storage is full or blocked, the value isn't stored, but the view still works.
      quon.tracker.error(failure);
    }
  });
  return [value, set];
}
