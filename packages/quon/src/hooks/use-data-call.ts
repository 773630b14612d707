import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { useState } from 'react';
import { useStableCallback } from './use-stable-callback';

export type DataCall<A extends any[], T> = [
  call: (...args: A) => void,
  loading: boolean,
  error: any,
  data: T | null,
];

/**
 * Calls a service, and returns the state of the request. Only the latest call counts. Its error
 * stays until a later call succeeds, and the data stays after an error. `call` is the same function
 * in each render:
 *
 *     const [load, loading, error, dates] = useDataCall(getUpcomingDates);
 *     useEffect(() => load(caid), [load, caid]);
 *
 * `loading` is true from the start. Set `initialLoading` to false if the call waits for a user
 * action.
 */
export function useDataCall<A extends any[], T>(
  run: (...args: A) => Promise<T>,
  { initialLoading }: { initialLoading?: boolean | null } = {},
): DataCall<A, T> {
  const [{ loading, error, data }, setState] = useState<{
    loading: boolean;
    error: any;
    data: T | null;
  }>({
    loading: initialLoading ?? true,
    error: null,
    data: null,
  });
  const [calls] = useState(() => latestCallGuard());

  const load = async (args: A) => {
    setState((before) => ({ ...before, loading: true }));
    // The async function turns an error that is thrown immediately into a rejection.
    const running = async () => run(...args);
    try {
      const answer = await calls.take(running());
      if (answer !== OVERTAKEN) setState({ loading: false, error: null, data: answer });
    } catch (failure) {
      setState((before) => ({ ...before, loading: false, error: failure }));
    }
  };
  // Returns nothing, because an effect would use a returned value as its cleanup function.
  const call = useStableCallback((...args: A) => void load(args));
  return [call, loading, error, data];
}
