import { type Remover, remover } from '../remover/remover';

/**
 * A list of listeners, in the order in which they were added. Listeners can be added and removed
 * during a loop over the list. A removed one isn't called any more, and a new one isn't called
 * until the next loop.
 */
export class Listeners<T> {
  private readonly all = new Set<{ listener: T }>();

  add(listener: T): Remover {
    const entry = { listener };
    this.all.add(entry);
    return remover(() => this.all.delete(entry));
  }

  clear(): void {
    this.all.clear();
  }

  get isEmpty(): boolean {
    return this.all.size === 0;
  }

  *[Symbol.iterator](): Generator<T> {
    for (const entry of [...this.all]) if (this.all.has(entry)) yield entry.listener;
  }
}
