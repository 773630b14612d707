/** Returns a promise together with the functions that settle it. */
export function promiseWithResolvers<T = void>() {
  let settle!: { resolve(value: T | PromiseLike<T>): void; reject(reason: unknown): void };
  const promise = new Promise<T>((resolve, reject) => {
    settle = { resolve, reject };
  });
  return { promise, ...settle };
}
