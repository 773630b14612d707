import { type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { QuonClientAccountContext, QuonUserContext } from '@vandrel/framework/user';
import { useEffect, useState } from 'react';
import { quon } from '../quon/quon';
import { useDataCall } from './use-data-call';

/** Whoever cannot be known is nobody, but the view goes on. */
function useKnown<T>(ask: () => Promise<T>): { known?: T; busy: boolean } {
  const [load, busy, error, known] = useDataCall(ask);
  useEffect(() => load(), [load]);
  useEffect(() => {
    if (error) quon.tracker.error(error);
  }, [error]);
  return { known: known ?? undefined, busy };
}

/** The signed-in user. */
export function useQuonUserContext(): { quonUserContext?: QuonUserContext; busy: boolean } {
  const { known, busy } = useKnown(() => quon.getUserInfoService().quonUserContext);
  return { quonUserContext: known, busy };
}

/** The user's companies. */
export function useQuonClientAccountContext(): { quonClientAccountContext?: QuonClientAccountContext; busy: boolean } {
  const { known, busy } = useKnown(() => quon.getUserInfoService().quonClientAccountContext);
  return { quonClientAccountContext: known, busy };
}

/** Application, companies and mode, as they change. Busy until the first state has settled. */
export function useQuonNavigationContext(): { quonNavigationContext?: GlobalState; busy: boolean } {
  const [state, follow] = useState<GlobalState>();
  useEffect(() => inject(GlobalStateService).subscribe(follow), []);
  return { quonNavigationContext: state, busy: state === undefined };
}
