import { withoutQueries } from '@vandrel/core/trackers';
import { pageVariables } from '@vandrel/framework/page';
import { Tracker, type TrackingRecord } from '@vandrel/framework/tracking';

/** In bytes. Of a page that is being left, browsers send 64 KB in all: one batch may still be on its way, with another after it. */
const batchSize = 30_000;
const recordsKept = 1000;
const longestText = 2000;
/** In milliseconds: what happens together goes together. */
const pause = 5000;
const longestPause = 300_000;
const answerLimit = 30_000;

type Bytes = Uint8Array<ArrayBuffer>;

/**
 * Sends what is tracked to whoever evaluates it, as lists of records in JSON. What could not be sent is tried again, so that a record may
 * arrive twice, with the same id and count. It leans on nothing that is tracked itself, and nobody waits for it.
 */
export class Collector {
  private records: Bytes[] = [];
  private timer?: ReturnType<typeof setTimeout>;
  private isSending = false;
  private failures = 0;

  constructor(private readonly address: string) {}

  readonly collect = (record: TrackingRecord): void => {
    const told = (_: string, value: unknown) => (typeof value === 'string' ? withoutQueries(value).slice(0, longestText) : value);
    const bytesOf = (written: TrackingRecord) => new TextEncoder().encode(JSON.stringify(written, told));
    const bytes = bytesOf(record);
    this.keep([...this.records, bytes.length < batchSize ? bytes : bytesOf({ ...record, data: {} })]);
    // Somebody may be reading its number to us already.
    if (record['data'].severity === 'FATAL') void this.send();
    else this.timer ??= setTimeout(this.send, pause);
  };

  readonly send = async (): Promise<void> => {
    if (this.isSending) return;
    this.isSending = true;
    clearTimeout(this.timer);
    while (this.records.length > 0) {
      const batch = this.take();
      const hasArrived = await this.post(batch);
      this.failures = hasArrived ? 0 : this.failures + 1;
      if (hasArrived) continue;
      this.keep([...batch, ...this.records]);
      break;
    }
    this.isSending = false;
    this.timer = this.records.length > 0 ? setTimeout(this.send, Math.min(pause * 2 ** this.failures, longestPause)) : undefined;
  };

  /** The page is being left, or may be without another word. */
  readonly sendBeforeLeaving = (): void => {
    Tracker.collectors.enable();
    while (this.records.length > 0) {
      const batch = this.take();
      if (navigator.sendBeacon(this.address, bodyOf(batch))) continue;
      this.keep([...batch, ...this.records]);
      return;
    }
  };

  /** Without a connection for long, the oldest go. */
  private keep(records: Bytes[]) {
    this.records = records.slice(-recordsKept);
  }

  private take(): Bytes[] {
    let count = 0;
    let size = 0;
    for (const record of this.records) {
      size += record.length + 1;
      if (size > batchSize) break;
      count += 1;
    }
    return this.records.splice(0, Math.max(count, 1));
  }

  /** Of an outside host the answer can't be read: there it is enough that it has been reached. One that refuses a batch gets no other try. */
  private async post(batch: Bytes[]): Promise<boolean> {
    try {
      const signal = AbortSignal.timeout(answerLimit);
      const { status } = await fetch(this.address, { method: 'POST', mode: 'no-cors', keepalive: true, body: bodyOf(batch), signal });
      return status < 500 && status !== 429;
    } catch {
      return false;
    }
  }
}

/** Of the type that needs no permission of another host first. */
const bodyOf = (batch: Bytes[]) =>
  new Blob(['[', ...batch.flatMap((record, index) => (index > 0 ? [',', record] : [record])), ']'], { type: 'text/plain' });

/** Nobody else would hear of errors. */
function logError({ type, label, data }: TrackingRecord): void {
  if (type === 'error') console[data.severity === 'NONE' ? 'info' : 'error'](`[tracked] ${data.name}: ${label}\n${data.stack}`, data);
}

/** The address is the server's to say, or the build's. */
export function connectCollector(address = pageVariables.get<string>('trackingAddress') ?? import.meta.env.VITE_TRACKING_ADDRESS): void {
  if (!address || import.meta.env.DEV) Tracker.collectors.add(logError);
  if (!address) return;
  const collector = new Collector(address);
  Tracker.collectors.add(collector.collect);
  addEventListener('online', collector.send);
  addEventListener('pagehide', collector.sendBeforeLeaving);
  document.addEventListener('visibilitychange', () => document.hidden && collector.sendBeforeLeaving());
}
