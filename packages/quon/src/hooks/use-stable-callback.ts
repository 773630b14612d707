import { useCallback, useInsertionEffect, useRef } from 'react';

/**
 * One function for the life of the view, safe in the dependencies of an effect. It does what the
 * last drawing would have it do.
 */
export function useStableCallback<A extends any[], R>(run: (...args: A) => R): (...args: A) => R {
  const latest = useRef(run);
  // Before all other effects, which may call it.
  useInsertionEffect(() => {
    latest.current = run;
  });
  return useCallback((...args: A) => latest.current(...args), []);
}
