/**
 * Signals let callers wait for one another: each `ready` is a promise that resolves when it is the caller's turn.
 * Callers are always released in the order in which they came, and none is ever rejected.
 */
export interface Signal {
  ready(): Promise<void>;
  set(): void;
  reset(): void;
}

/** A gate: while it is set, everyone passes. */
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

/** A turnstile: each `set` lets one caller through. Made set, it guards a section that one caller at a time may enter. */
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

/** A gate that is open while nothing is outstanding. */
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

/** Lets so many callers run at once; each calls `release` when it is done, whatever the outcome. */
export function semaphore(maxConcurrency = 5): Semaphore {
  const waiting = queue();
  let asked = 0;
  const running = () => asked - waiting.length;
  return {
    ready() {
      asked += 1;
      return asked <= maxConcurrency ? Promise.resolve() : waiting.join();
    },
    release(count = 1) {
      const done = Math.min(atLeastOne(count), running());
      waiting.release(done);
      asked -= done;
    },
    get queued() {
      return waiting.length;
    },
    get running() {
      return running();
    },
    get available() {
      return Math.max(0, maxConcurrency - asked);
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
