/**
 * Returns a function that runs tasks one after the other, in the order of the calls. If a task
 * fails, the next ones still run. A task must not wait for another task that it adds to the same
 * queue, because both would wait forever.
 */
export function oneByOne() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(work: () => T | PromiseLike<T>): Promise<T> => {
    const done = last.then(work);
    last = done.catch(() => undefined);
    return done;
  };
}
