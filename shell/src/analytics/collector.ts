import { withoutQueries } from '@vandrel/core/trackers';
import { pageVariables } from '@vandrel/framework/page';
import { Tracker, type TrackingRecord } from '@vandrel/framework/tracking';

/**
 * The highest size of a batch, in bytes. While a page is closing, browsers send at most 64 KB in
 * total, which allows two batches.
 */
const batchSize = 30_000;
const maxRecords = 1000;
const maxTextLength = 2000;
/** How long records are collected before they are sent together, in milliseconds. */
const sendDelay = 5000;
const maxRetryDelay = 300_000;
const requestTimeout = 30_000;

type Bytes = Uint8Array<ArrayBuffer>;

/**
 * Sends tracking records to the analytics service, as JSON lists. Failed batches are sent again, so
 * the service may get a record twice, with the same id and count. It uses no code that is tracked
 * itself.
 */
export class Collector {
  private records: Bytes[] = [];
  private timer?: ReturnType<typeof setTimeout>;
  private isSending = false;
  private failureCount = 0;

  constructor(private readonly address: string) {}

  readonly collect = (record: TrackingRecord): void => {
    const fullBytes = bytesOf(record);
    const bytes = fullBytes.length < batchSize ? fullBytes : bytesOf({ ...record, data: {} });
    this.keep([...this.records, bytes]);
    // Sends fatal errors immediately, because the user may already be calling support with the
    // error number.
    if (record['data'].severity === 'FATAL') void this.send();
    else this.timer ??= setTimeout(this.send, sendDelay);
  };

  readonly send = async (): Promise<void> => {
    if (this.isSending) return;
    this.isSending = true;
    clearTimeout(this.timer);
    while (this.records.length > 0) {
      const batch = this.takeBatch();
      const hasArrived = await this.post(batch);
      this.failureCount = hasArrived ? 0 : this.failureCount + 1;
      if (hasArrived) continue;
      this.keep([...batch, ...this.records]);
      break;
    }
    this.isSending = false;
    this.timer = undefined;
    if (this.records.length === 0) return;
    const retryPause = Math.min(sendDelay * 2 ** this.failureCount, maxRetryDelay);
    this.timer = setTimeout(this.send, retryPause);
  };

  /** Sends all records with `sendBeacon`, because the page is closing or may close at any time. */
  readonly sendBeforeLeaving = (): void => {
    Tracker.collectors.enable();
    while (this.records.length > 0) {
      const batch = this.takeBatch();
      if (navigator.sendBeacon(this.address, bodyOf(batch))) continue;
      this.keep([...batch, ...this.records]);
      return;
    }
  };

  /** Keeps only the newest records. After a long time offline, the oldest are lost. */
  private keep(records: Bytes[]) {
    this.records = records.slice(-maxRecords);
  }

  private takeBatch(): Bytes[] {
    let count = 0;
    let size = 0;
    for (const record of this.records) {
      size += record.length + 1;
      if (size > batchSize) break;
      count += 1;
    }
    return this.records.splice(0, Math.max(count, 1));
  }

  /**
   * Sends a batch, and returns false if it must be sent again. Responses of other hosts can't be
   * read, so any response counts as success. A batch that the service rejects isn't sent again.
   */
  private async post(batch: Bytes[]): Promise<boolean> {
    try {
      const signal = AbortSignal.timeout(requestTimeout);
      const { status } = await fetch(this.address, {
        method: 'POST',
        mode: 'no-cors',
        keepalive: true,
        body: bodyOf(batch),
        signal,
      });
      return status < 500 && status !== 429;
    } catch {
      return false;
    }
  }
}

/** Converts a record to JSON. Leaves out the queries of URLs, and cuts off long texts. */
function bytesOf(record: TrackingRecord): Bytes {
  const shorten = (_name: string, value: unknown) =>
    typeof value === 'string' ? withoutQueries(value).slice(0, maxTextLength) : value;
  return new TextEncoder().encode(JSON.stringify(record, shorten));
}

/** Uses the type `text/plain`, because other types need a preflight request to another host. */
const bodyOf = (batch: Bytes[]) =>
  new Blob(
    ['[', ...batch.flatMap((record, index) => (index > 0 ? [',', record] : [record])), ']'],
    { type: 'text/plain' },
  );

/** Logs errors to the console. Without an analytics service, nobody would see them. */
function logError({ type, label, data }: TrackingRecord): void {
  if (type !== 'error') return;
  const text = `[tracked] ${data.name}: ${label}\n${data.stack}`;
  if (data.severity === 'NONE') console.info(text, data);
  else console.error(text, data);
}

/** Connects the analytics service. Its URL comes from the server, or else from the build. */
export function connectCollector(
  address = pageVariables.get<string>('trackingAddress') ?? import.meta.env.VITE_TRACKING_ADDRESS,
): void {
  if (!address || import.meta.env.DEV) Tracker.collectors.add(logError);
  if (!address) return;
  const collector = new Collector(address);
  Tracker.collectors.add(collector.collect);
  addEventListener('online', collector.send);
  addEventListener('pagehide', collector.sendBeforeLeaving);
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) collector.sendBeforeLeaving();
  });
}
