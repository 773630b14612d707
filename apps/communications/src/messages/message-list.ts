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
  private found: readonly Communication[] = [];
  private readonly changes = new OwnChanges();
  private readonly answers = latestCallGuard();

  /** `isUnasked` is true for refreshes in the background. */
  constructor(
    private readonly ask: (
      part: { offset: number; limit: number },
      isUnasked?: boolean,
    ) => PromiseLike<MessagePage>,
  ) {
    observed(this);
  }

  get rows(): readonly Communication[] {
    return this.changes.applyTo(this.found).filter(({ isArchived }) => !isArchived);
  }
  get isEmpty(): boolean {
    return !this.isNew && this.rows.length === 0 && !this.hasMore;
  }

  /** Loads the next page. Also loads the first page, and retries a page that failed. */
  async more(): Promise<void> {
    if (this.state !== 'loading' && this.hasMore) await this.load(this.next());
  }
  /**
   * Loads all messages of the list again, together with new ones. This runs in the background, so
   * after a failure the old messages stay.
   */
  async refresh(): Promise<void> {
    if (this.state === 'loading' || this.isNew) return;
    try {
      await this.take(this.fromTop(Math.max(this.rows.length, pageSize), true));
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
    await this.load(this.fromTop(pageSize));
  }

  end(): void {
    this.answers.end();
  }

  private async next(): Promise<Found> {
    const { rows } = this;
    if (rows.length === 0) return this.fromTop(pageSize);
    const { rows: page, total } = await this.ask({ offset: rows.length, limit: pageSize });
    const known = new Set(rows.map(({ id }) => id));
    const hasMoved = total !== this.total || page.some(({ id }) => known.has(id));
    if (hasMoved) return this.fromTop(rows.length + pageSize);
    return { rows: [...rows, ...page], total, isLast: page.length === 0 };
  }
  private async fromTop(limit: number, isUnasked = false): Promise<Found> {
    const { rows, total } = await this.ask({ offset: 0, limit }, isUnasked);
    return { rows, total, isLast: rows.length === 0 };
  }

  private async load(asked: Promise<Found>) {
    this.state = 'loading';
    this.error = undefined;
    try {
      await this.take(asked);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }
  private async take(asked: Promise<Found>) {
    const found = await this.answers.take(asked);
    if (found !== OVERTAKEN) this.show(found);
  }
  private show({ rows, total, isLast }: Found) {
    this.found = rows;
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
