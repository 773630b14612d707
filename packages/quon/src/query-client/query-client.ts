import { QueryClient } from '@tanstack/react-query';
import { onBroadcast } from '@vandrel/framework/eventing';

/** The page's cache for loaded data. It doesn't retry, because the requests do that themselves. */
export const queryClient = new QueryClient({
  defaultOptions: { queries: { retry: false, refetchOnWindowFocus: false } },
});

// Removes the data of the previous user.
onBroadcast('VANDREL_USER_LEFT', () => queryClient.clear());
