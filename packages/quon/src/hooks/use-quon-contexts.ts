import { type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { QuonClientAccountContext, QuonUserContext } from '@vandrel/framework/user';
import { useEffect, useState } from 'react';
import { quon } from '../quon/quon';
import { useDataCall } from './use-data-call';

/** Loads the data, and logs an error. The view then continues without the data. */
function useKnown<T>(ask: () => Promise<T>): { known?: T; busy: boolean } {
  const [load, busy, error, known] = useDataCall(ask);
  useEffect(() => load(), [load]);
  useEffect(() => {
    if (error) quon.tracker.error(error);
  }, [error]);
  return { known: known ?? undefined, busy };
}

export function useQuonUserContext(): { quonUserContext?: QuonUserContext; busy: boolean } {
  const { known, busy } = useKnown(() => quon.getUserInfoService().quonUserContext);
  return { quonUserContext: known, busy };
}

export function useQuonClientAccountContext(): {
  quonClientAccountContext?: QuonClientAccountContext;
  busy: boolean;
} {
  const { known, busy } = useKnown(() => quon.getUserInfoService().quonClientAccountContext);
  return { quonClientAccountContext: known, busy };
}

/**
 * Returns the current application, companies and mode, and updates when they change. Busy until the
 * first state is known.
 */
export function useQuonNavigationContext(): { quonNavigationContext?: GlobalState; busy: boolean } {
  const [state, follow] = useState<GlobalState>();
  useEffect(() => inject(GlobalStateService).subscribe(follow), []);
  return { quonNavigationContext: state, busy: state === undefined };
}
