/**
 * Makes a function that runs work one after the other, in the order in which it is asked for. A failure concerns whoever asked,
 * and nobody behind them. Work must not wait for work that it asks for itself.
 */
export function oneByOne() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(work: () => T | PromiseLike<T>): Promise<T> => {
    const done = last.then(work);
    last = done.catch(() => undefined);
    return done;
  };
}
