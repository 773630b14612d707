import { type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { QuonClientAccountContext, QuonUserContext } from '@vandrel/framework/user';
import { useEffect, useState } from 'react';
import { quon } from '../quon/quon';
import { useDataCall } from './use-data-call';

/** Loads the context, and logs an error. The view then continues without the context. */
function useLoadedContext<T>(loadContext: () => Promise<T>): { context?: T; busy: boolean } {
  const [load, busy, error, context] = useDataCall(loadContext);
  useEffect(() => load(), [load]);
  useEffect(() => {
    if (error) quon.tracker.error(error);
  }, [error]);
  return { context: context ?? undefined, busy };
}

export function useQuonUserContext(): { quonUserContext?: QuonUserContext; busy: boolean } {
  const { context, busy } = useLoadedContext(() => quon.getUserInfoService().quonUserContext);
  return { quonUserContext: context, busy };
}

export function useQuonClientAccountContext(): {
  quonClientAccountContext?: QuonClientAccountContext;
  busy: boolean;
} {
  const { context, busy } = useLoadedContext(
    () => quon.getUserInfoService().quonClientAccountContext,
  );
  return { quonClientAccountContext: context, busy };
}

/**
 * Returns the current application, companies and mode, and updates when they change. Busy until the
 * first state is known.
 */
export function useQuonNavigationContext(): { quonNavigationContext?: GlobalState; busy: boolean } {
  const [state, setState] = useState<GlobalState>();
  useEffect(() => inject(GlobalStateService).subscribe(setState), []);
  return { quonNavigationContext: state, busy: state === undefined };
}
