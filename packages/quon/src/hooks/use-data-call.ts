import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { useState } from 'react';
import { useStableCallback } from './use-stable-callback';

export type DataCall<A extends any[], T> = [call: (...args: A) => void, loading: boolean, error: any, data: T | null];

/**
 * A request with what became of it. Only the latest call counts; its error stays until a later one succeeds, and its data
 * stays through an error. `call` is the same function at every drawing:
 *
 *     const [load, loading, error, dates] = useDataCall(getUpcomingDates);
 *     useEffect(() => load(caid), [load, caid]);
 *
 * `loading` is on from the start unless `initialLoading` is false, for calls that wait for the user.
 */
export function useDataCall<A extends any[], T>(
  run: (...args: A) => Promise<T>,
  { initialLoading }: { initialLoading?: boolean | null } = {},
): DataCall<A, T> {
  const [{ loading, error, data }, setState] = useState<{ loading: boolean; error: any; data: T | null }>({
    loading: initialLoading ?? true,
    error: null,
    data: null,
  });
  const [calls] = useState(() => latestCallGuard());

  const load = async (args: A) => {
    setState((before) => ({ ...before, loading: true }));
    // In a function of its own, so that what it throws at once is a failure like any other.
    const running = async () => run(...args);
    try {
      const answer = await calls.take(running());
      if (answer !== OVERTAKEN) setState({ loading: false, error: null, data: answer });
    } catch (failure) {
      setState((before) => ({ ...before, loading: false, error: failure }));
    }
  };
  // Nothing to return, or an effect that only calls would take it for its end.
  const call = useStableCallback((...args: A) => void load(args));
  return [call, loading, error, data];
}
