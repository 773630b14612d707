import { useCallback, useInsertionEffect, useRef } from 'react';

/**
 * Returns the same function in each render, so that effects can depend on it. It calls the `run` of
 * the latest render.
 */
export function useStableCallback<A extends any[], R>(run: (...args: A) => R): (...args: A) => R {
  const latest = useRef(run);
  // Runs before all other effects, because these may call the function.
  useInsertionEffect(() => {
    latest.current = run;
  });
  return useCallback((...args: A) => latest.current(...args), []);
}
