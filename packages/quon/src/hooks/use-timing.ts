import { useEffect, useState } from 'react';
import { useStableCallback } from './use-stable-callback';

export interface PendingCall {
  /** Runs at once what is still waiting. */
  flush(): void;
  /** Drops what is still waiting. */
  cancel(): void;
}
export type Timed<A extends any[]> = [call: (...args: A) => void, pending: PendingCall];

/** The call that waits for its time. A later one takes its place. */
function waitingCall() {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let waiting: (() => void) | undefined;
  const cancel = () => {
    clearTimeout(timer);
    waiting = undefined;
  };
  const flush = () => {
    const due = waiting;
    cancel();
    due?.();
  };
  const put = (run: () => void, ms: number) => {
    cancel();
    waiting = run;
    timer = setTimeout(flush, ms);
  };
  return { put, flush, cancel };
}

/** Runs the function once its callers have paused for so many milliseconds, with the last arguments. The view takes it along when it goes. */
export function useDebounce<A extends any[]>(run: (...args: A) => unknown, wait = 300): Timed<A> {
  const [pending] = useState(waitingCall);
  useEffect(() => pending.cancel, [pending]);
  const call = useStableCallback((...args: A) => pending.put(() => run(...args), wait));
  return [call, pending];
}

/** Runs the function at once, then at most once in so many milliseconds; the last call of the time between is made up for at its end. */
export function useThrottle<A extends any[]>(run: (...args: A) => unknown, wait = 300): Timed<A> {
  const [throttle] = useState(() => {
    const trailing = waitingCall();
    let last = Number.NEGATIVE_INFINITY;
    const cancel = () => {
      trailing.cancel();
      last = Number.NEGATIVE_INFINITY;
    };
    const flush = () => {
      trailing.flush();
      cancel();
    };
    const put = (due: () => void, ms: number) => {
      const left = last + ms - performance.now();
      if (left > 0) return trailing.put(due, left);
      trailing.cancel();
      last = performance.now();
      due();
    };
    return { put, pending: { flush, cancel } };
  });
  useEffect(() => throttle.pending.cancel, [throttle]);
  const call = useStableCallback((...args: A) => throttle.put(() => run(...args), wait));
  return [call, throttle.pending];
}
