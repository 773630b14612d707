import { type Remover, remover } from '../remover/remover';

/**
 * Whoever wants to hear of something, in the order in which they came. A walk over them may change them: who goes meanwhile
 * hears nothing more, who comes waits for the next time.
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
