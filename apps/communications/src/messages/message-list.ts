import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import type { Communication } from '../inbox/communication';
import { OwnChanges } from '../inbox/own-changes';
import type { MessagePage } from '../inbox/own-communications';

const pageSize = 50;

interface Found extends MessagePage {
  /**
   * True if the response contains nothing new. Otherwise a service with a wrong total would be
   * asked again and again.
   */
  isLast: boolean;
}

interface LoadOptions {
  /** True for a refresh that the user hasn't asked for. */
  inBackground?: boolean;
}

/**
 * A list of messages that loads page after page while messages arrive and disappear. The service
 * counts from the newest message. If the total changes or a message comes twice, the positions have
 * moved, and the list loads everything again.
 */
export class MessageList {
  total: number | undefined = undefined;
  hasMore = true;
  state: 'idle' | 'loading' | 'loaded' | 'failed' = 'idle';
  error: unknown = undefined;
  /** True until the first page is loaded. */
  isNew = true;
  private loadedMessages: readonly Communication[] = [];
  private readonly changes = new OwnChanges();
  private readonly answers = latestCallGuard();

  constructor(
    private readonly loadPart: (
      part: { offset: number; limit: number },
      options?: LoadOptions,
    ) => PromiseLike<MessagePage>,
  ) {
    observed(this);
  }

  get rows(): readonly Communication[] {
    return this.changes.applyTo(this.loadedMessages).filter(({ isArchived }) => !isArchived);
  }
  get isEmpty(): boolean {
    return !this.isNew && this.rows.length === 0 && !this.hasMore;
  }

  /** Loads the next page. Also loads the first page, and retries a page that failed. */
  async more(): Promise<void> {
    if (this.state !== 'loading' && this.hasMore) await this.load(this.loadNext());
  }
  /**
   * Loads all messages of the list again, together with new ones. This runs in the background, so
   * after a failure the old messages stay.
   */
  async refresh(): Promise<void> {
    if (this.state === 'loading' || this.isNew) return;
    try {
      const limit = Math.max(this.rows.length, pageSize);
      await this.take(this.loadFromTop(limit, { inBackground: true }));
    } catch (error) {
      Tracker.errors.log(error);
    }
  }

  markAsRead(message: Communication): void {
    this.changes.add([message], { readDate: new Date().toISOString() });
  }
  remove(message: Communication): void {
    this.changes.add([message], { isArchived: true });
    if (this.total) this.total -= 1;
  }
  /**
   * Removes the given messages from the list after they were deleted. Messages that arrived later
   * stay.
   */
  async removeAll(messages: readonly Communication[]): Promise<void> {
    this.changes.add(messages, { isArchived: true });
    await this.load(this.loadFromTop(pageSize));
  }

  end(): void {
    this.answers.end();
  }

  private async loadNext(): Promise<Found> {
    const { rows } = this;
    if (rows.length === 0) return this.loadFromTop(pageSize);
    const { rows: page, total } = await this.loadPart({ offset: rows.length, limit: pageSize });
    const loadedIds = new Set(rows.map(({ id }) => id));
    const hasMoved = total !== this.total || page.some(({ id }) => loadedIds.has(id));
    if (hasMoved) return this.loadFromTop(rows.length + pageSize);
    return { rows: [...rows, ...page], total, isLast: page.length === 0 };
  }
  private async loadFromTop(limit: number, options?: LoadOptions): Promise<Found> {
    const { rows, total } = await this.loadPart({ offset: 0, limit }, options);
    return { rows, total, isLast: rows.length === 0 };
  }

  private async load(loading: Promise<Found>) {
    this.state = 'loading';
    this.error = undefined;
    try {
      await this.take(loading);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }
  private async take(loading: Promise<Found>) {
    const found = await this.answers.take(loading);
    if (found !== OVERTAKEN) this.show(found);
  }
  private show({ rows, total, isLast }: Found) {
    this.loadedMessages = rows;
    this.total = total;
    this.hasMore = !isLast && rows.length < (total ?? Number.POSITIVE_INFINITY);
    this.isNew = false;
    this.state = 'loaded';
  }
  private fail(error: unknown) {
    this.state = 'failed';
    this.error = error;
  }
}
