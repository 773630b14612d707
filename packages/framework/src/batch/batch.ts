import { isRefusal } from '../errors/errors';
import { observed } from '../observed/observed';
import { Tracker } from '../tracking/tracking';

export interface BatchEntry<T, R = unknown> {
  readonly item: T;
  /** "unknown" means that the response was lost: the service may have processed the item. */
  readonly state: 'waiting' | 'sending' | 'done' | 'refused' | 'unknown';
  readonly answer?: R;
  readonly error?: unknown;
}

/**
 * Does the same for many items at once, each with its own request. If one fails, the others
 * continue:
 *
 *     const removal = new Batch(documents, (document) => this.service.remove(document));
 *     await removal.run();
 *     if (removal.failed.length > 0) … // `run` once more does only what is left
 */
export class Batch<T, R = unknown> {
  entries: readonly BatchEntry<T, R>[];

  constructor(
    items: readonly T[],
    private readonly work: (item: T) => PromiseLike<R>,
    private readonly onDone?: (item: T, answer: R) => void,
  ) {
    this.entries = items.map((item) => ({ item, state: 'waiting' }));
    observed(this);
  }

  get isRunning(): boolean {
    return this.entries.some(({ state }) => state === 'sending');
  }
  get done(): readonly BatchEntry<T, R>[] {
    return this.entries.filter(({ state }) => state === 'done');
  }
  get failed(): readonly BatchEntry<T, R>[] {
    return this.entries.filter(({ state }) => state === 'refused' || state === 'unknown');
  }

  add(items: readonly T[]): void {
    this.entries = [...this.entries, ...items.map((item) => ({ item, state: 'waiting' as const }))];
  }
  /** Removes an item, unless it is being sent or done already. */
  leaveOut(item: T): void {
    this.entries = this.entries.filter(
      (entry) => entry.item !== item || entry.state === 'sending' || entry.state === 'done',
    );
  }

  /** Sends all items that aren't done yet, or only the given ones. */
  async run(items?: readonly T[]): Promise<void> {
    const entriesToSend = this.entries.filter(
      ({ item, state }) =>
        state !== 'done' && state !== 'sending' && (items?.includes(item) ?? true),
    );
    await Promise.all(entriesToSend.map(({ item }) => this.send(item)));
  }

  private async send(item: T) {
    this.updateEntry({ item, state: 'sending' });
    let answer: R;
    try {
      answer = await this.work(item);
    } catch (error) {
      Tracker.errors.log(error);
      return this.updateEntry({ item, state: isRefusal(error) ? 'refused' : 'unknown', error });
    }
    this.updateEntry({ item, state: 'done', answer });
    this.onDone?.(item, answer);
  }
  private updateEntry(next: BatchEntry<T, R>) {
    this.entries = this.entries.map((entry) => (entry.item === next.item ? next : entry));
  }
}
