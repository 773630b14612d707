import { createContext, type ReactNode, useContext, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useStableCallback } from '../hooks/use-stable-callback';
import { quon } from '../quon/quon';
import { LazyloadContext } from './lazyload-boundary';

/** Gives the question time to close before what was asked about happens. */
const ACTION_DELAY = 200;

interface DirtyPrompt {
  /** There is unsaved work. */
  shouldShowDirtyPrompt: boolean;
  markAsDirty(): void;
  markAsClean(): void;
  setIsDirty(dirty: boolean): void;
}

const DirtyPromptContext = createContext<DirtyPrompt | undefined>(undefined);

/** Keeps whether the views below hold unsaved work, and tells the boundary around them, which asks before the user leaves. */
export function DirtyPromptProvider({ children }: { children?: ReactNode }) {
  const [shouldShowDirtyPrompt, setShouldShow] = useState(false);
  const { setDirty } = useContext(LazyloadContext);
  const value = useMemo(() => {
    const setIsDirty = (dirty: boolean) => {
      setDirty?.(dirty);
      setShouldShow(dirty);
    };
    return { shouldShowDirtyPrompt, setIsDirty, markAsDirty: () => setIsDirty(true), markAsClean: () => setIsDirty(false) };
  }, [shouldShowDirtyPrompt, setDirty]);
  return <DirtyPromptContext value={value}>{children}</DirtyPromptContext>;
}

export function useDirtyPromptContext(): DirtyPrompt {
  const context = useContext(DirtyPromptContext);
  if (!context) throw new Error('useDirtyPromptContext must be used within a DirtyPromptProvider');
  return context;
}

/**
 * The unsaved work of a view. With `clearOnUnmount` it is gone when the view is.
 * What leads away from it inside the application goes through `runWithDirtyPrompt`, which asks as the boundary would.
 */
export function useDirtyPrompt(clearOnUnmount = false) {
  const { shouldShowDirtyPrompt: isDirty, setIsDirty } = useDirtyPromptContext();

  const isShown = useRef(false);
  const leave = useStableCallback(() => {
    if (clearOnUnmount && !isShown.current) setIsDirty(false);
  });
  useLayoutEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      // In development React takes every view away once and brings it back at once: that is no leave.
      queueMicrotask(leave);
    };
  }, [leave]);

  const runWithDirtyPrompt = async (action: () => unknown): Promise<void> => {
    if (isDirty) {
      const { dialogs } = quon.api;
      if ((await dialogs.launchDirtyPrompt()) === dialogs.SYSTEM_DIALOG_RESULTS.primary) return;
      setIsDirty(false);
    }
    setTimeout(action, ACTION_DELAY);
  };
  return { isDirty, setIsDirty, runWithDirtyPrompt };
}
