import { useEffect, useState } from 'react';
import { useStableCallback } from './use-stable-callback';

export interface PendingCall {
  flush(): void;
  cancel(): void;
}
export type Timed<A extends any[]> = [call: (...args: A) => void, pending: PendingCall];

/** A delayed call. A later call replaces it. */
function delayedCall() {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let waiting: (() => void) | undefined;
  const cancel = () => {
    clearTimeout(timer);
    waiting = undefined;
  };
  const flush = () => {
    const run = waiting;
    cancel();
    run?.();
  };
  const schedule = (run: () => void, ms: number) => {
    cancel();
    waiting = run;
    timer = setTimeout(flush, ms);
  };
  return { schedule, flush, cancel };
}

/**
 * Delays a function until it hasn't been called for `wait` milliseconds, and then runs it with the
 * last arguments. The call is cancelled when the view unmounts.
 */
export function useDebounce<A extends any[]>(run: (...args: A) => unknown, wait = 300): Timed<A> {
  const [pending] = useState(delayedCall);
  useEffect(() => pending.cancel, [pending]);
  const call = useStableCallback((...args: A) => pending.schedule(() => run(...args), wait));
  return [call, pending];
}

/**
 * Runs a function immediately, and then at most once every `wait` milliseconds. The last call
 * within that time runs at its end.
 */
export function useThrottle<A extends any[]>(run: (...args: A) => unknown, wait = 300): Timed<A> {
  const [throttle] = useState(() => {
    const trailing = delayedCall();
    let lastRun = Number.NEGATIVE_INFINITY;
    const cancel = () => {
      trailing.cancel();
      lastRun = Number.NEGATIVE_INFINITY;
    };
    const flush = () => {
      trailing.flush();
      cancel();
    };
    const schedule = (run: () => void, ms: number) => {
      const waitingTime = lastRun + ms - performance.now();
      if (waitingTime > 0) return trailing.schedule(run, waitingTime);
      trailing.cancel();
      lastRun = performance.now();
      run();
    };
    return { schedule, pending: { flush, cancel } };
  });
  useEffect(() => throttle.pending.cancel, [throttle]);
  const call = useStableCallback((...args: A) => throttle.schedule(() => run(...args), wait));
  return [call, throttle.pending];
}
