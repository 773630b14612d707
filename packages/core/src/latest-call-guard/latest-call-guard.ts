/** The result of `take` for a response that arrived too late. */
export const OVERTAKEN = Symbol('overtaken');

/**
 * Protects a screen from responses that arrive late. Only the latest call counts, and only while
 * the screen is open for the same company. For an earlier call, the caller gets `OVERTAKEN` instead
 * of its result or its error.
 *
 *     private readonly loads = latestCallGuard(() => this.company.id);
 *     connect() { return this.loads.end; }
 *     async load() {
 *       const tasks = await this.loads.take(this.service.open());
 *       if (tasks === OVERTAKEN) return;
 *       …
 *     }
 *
 * If the work has several requests, pass the promise for all of it.
 */
export function latestCallGuard(key: () => unknown = () => undefined) {
  let calls = 0;
  return {
    async take<T>(answer: PromiseLike<T>): Promise<T | typeof OVERTAKEN> {
      calls += 1;
      const call = calls;
      const madeFor = key();
      const overtaken = () => call !== calls || key() !== madeFor;
      try {
        const value = await answer;
        return overtaken() ? OVERTAKEN : value;
      } catch (failure) {
        if (overtaken()) return OVERTAKEN;
        throw failure;
      }
    },
    /** Drops the results of running calls. Later calls count again. */
    end: () => {
      calls += 1;
    },
  };
}
