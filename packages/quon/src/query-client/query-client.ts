import { QueryClient } from '@tanstack/react-query';
import { onBroadcast } from '@vandrel/framework/eventing';

/** The page's one cache of remote reads. Requests retry by their own rules, so the cache does not. */
export const queryClient = new QueryClient({ defaultOptions: { queries: { retry: false, refetchOnWindowFocus: false } } });

// What was read for one user is not there for the next.
onBroadcast('VANDREL_USER_LEFT', () => queryClient.clear());
