import {
  createContext,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useStableCallback } from '../hooks/use-stable-callback';
import { quon } from '../quon/quon';
import { LazyloadContext } from './lazyload-boundary';

/** The time that the dialog needs to close before the action starts, in milliseconds. */
const ACTION_DELAY = 200;

interface DirtyPrompt {
  shouldShowDirtyPrompt: boolean;
  markAsDirty(): void;
  markAsClean(): void;
  setIsDirty(dirty: boolean): void;
}

const DirtyPromptContext = createContext<DirtyPrompt | undefined>(undefined);

/**
 * Stores whether child views have unsaved changes, and passes this on to the surrounding boundary.
 * The boundary asks before the user leaves.
 */
export function DirtyPromptProvider({ children }: { children?: ReactNode }) {
  const [shouldShowDirtyPrompt, setShouldShow] = useState(false);
  const { setDirty } = useContext(LazyloadContext);
  const value = useMemo(() => {
    const setIsDirty = (dirty: boolean) => {
      setDirty?.(dirty);
      setShouldShow(dirty);
    };
    return {
      shouldShowDirtyPrompt,
      setIsDirty,
      markAsDirty: () => setIsDirty(true),
      markAsClean: () => setIsDirty(false),
    };
  }, [shouldShowDirtyPrompt, setDirty]);
  return <DirtyPromptContext value={value}>{children}</DirtyPromptContext>;
}

export function useDirtyPromptContext(): DirtyPrompt {
  const context = useContext(DirtyPromptContext);
  if (!context) throw new Error('useDirtyPromptContext must be used within a DirtyPromptProvider');
  return context;
}

/**
 * Tells whether the view has unsaved changes. With `clearOnUnmount`, they are forgotten when the
 * view unmounts. Use `runWithDirtyPrompt` for actions that leave the view: it asks the user first.
 */
export function useDirtyPrompt(clearOnUnmount = false) {
  const { shouldShowDirtyPrompt: isDirty, setIsDirty } = useDirtyPromptContext();

  const isShown = useRef(false);
  const forgetChanges = useStableCallback(() => {
    if (clearOnUnmount && !isShown.current) setIsDirty(false);
  });
  useLayoutEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      // In development, React unmounts and remounts each view once. This must not clear the unsaved
      // changes.
      queueMicrotask(forgetChanges);
    };
  }, [forgetChanges]);

  const runWithDirtyPrompt = async (action: () => unknown): Promise<void> => {
    if (isDirty) {
      const { dialogs } = quon.api;
      const answer = await dialogs.launchDirtyPrompt();
      const stays = answer === dialogs.SYSTEM_DIALOG_RESULTS.primary;
      if (stays) return;
      setIsDirty(false);
    }
    setTimeout(action, ACTION_DELAY);
  };
  return { isDirty, setIsDirty, runWithDirtyPrompt };
}
