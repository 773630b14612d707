/** What `take` gives in place of an answer that came too late. */
export const OVERTAKEN = Symbol('overtaken');

/**
 * Guards a screen against answers that arrive late: only the latest call counts, and only while its screen and company last.
 * Of an overtaken call neither answer nor error reaches the caller.
 *
 *     private readonly loads = latest(() => this.company.id);
 *     connect() { return this.loads.end; }
 *     async load() {
 *       const tasks = await this.loads.take(this.service.open());
 *       if (tasks === OVERTAKEN) return;
 *       …
 *     }
 *
 * Work of several steps is one call: hand over the promise of the whole.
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
    /** Drops what is still out. Calls made later count again. */
    end: () => {
      calls += 1;
    },
  };
}
