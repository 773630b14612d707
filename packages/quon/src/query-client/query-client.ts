import { QueryClient } from '@tanstack/react-query';

/** The page's one cache of remote reads. Requests retry by their own rules, so the cache does not. */
export const queryClient = new QueryClient({ defaultOptions: { queries: { retry: false, refetchOnWindowFocus: false } } });
