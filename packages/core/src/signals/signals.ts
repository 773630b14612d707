/**
 * Signals let asynchronous code wait. `ready` returns a promise that resolves when it is the
 * caller's turn. Callers continue in the order in which they came, and the promise never rejects.
 */
export interface Signal {
  ready(): Promise<void>;
  set(): void;
  reset(): void;
}

/** A signal that lets all callers pass while it is set. */
export function manualReset(signaled = false): Signal {
  const waiting = queue();
  return {
    ready: () => (signaled ? Promise.resolve() : waiting.join()),
    set() {
      signaled = true;
      waiting.release(waiting.length);
    },
    reset() {
      signaled = false;
    },
  };
}

/**
 * A signal that lets one caller pass for each `set`. If it starts set, it works as a lock for one
 * caller at a time.
 */
export function autoReset(signaled = false): Signal {
  const waiting = queue();
  return {
    ready() {
      if (!signaled) return waiting.join();
      signaled = false;
      return Promise.resolve();
    },
    set() {
      if (waiting.length > 0) waiting.release(1);
      else signaled = true;
    },
    reset() {
      signaled = false;
    },
  };
}

export interface Countdown {
  ready(): Promise<void>;
  increment(amount?: number): void;
  decrement(amount?: number): void;
}

/** A signal that lets callers pass while its count is 0. */
export function countdown(initial = 0): Countdown {
  let outstanding = Math.max(0, Math.floor(initial));
  const none = manualReset(outstanding === 0);
  return {
    ready: none.ready,
    increment(amount = 1) {
      outstanding += atLeastOne(amount);
      none.reset();
    },
    decrement(amount = 1) {
      outstanding = Math.max(0, outstanding - atLeastOne(amount));
      if (outstanding === 0) none.set();
    },
  };
}

export interface Semaphore {
  ready(): Promise<void>;
  release(count?: number): void;
  readonly queued: number;
  readonly running: number;
  readonly available: number;
}

/**
 * Lets at most `maxConcurrency` callers run at once. Each must call `release` when it is done, even
 * after a failure.
 */
export function semaphore(maxConcurrency = 5): Semaphore {
  const waiting = queue();
  let callerCount = 0;
  const running = () => callerCount - waiting.length;
  return {
    ready() {
      callerCount += 1;
      return callerCount <= maxConcurrency ? Promise.resolve() : waiting.join();
    },
    release(count = 1) {
      const done = Math.min(atLeastOne(count), running());
      waiting.release(done);
      callerCount -= done;
    },
    get queued() {
      return waiting.length;
    },
    get running() {
      return running();
    },
    get available() {
      return Math.max(0, maxConcurrency - callerCount);
    },
  };
}

const atLeastOne = (amount: number) => Math.max(1, Math.floor(amount));

function queue() {
  const resolvers: (() => void)[] = [];
  return {
    get length() {
      return resolvers.length;
    },
    join: () => new Promise<void>((resolve) => resolvers.push(resolve)),
    release(count: number) {
      for (const resolve of resolvers.splice(0, count)) resolve();
    },
  };
}
