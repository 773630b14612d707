import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { Tracker } from '@vandrel/framework/tracking';
import { copyStatuses } from '@vandrel/people/copying';

const unfinishedStatuses: readonly (string | undefined)[] = [
  copyStatuses.WAITING,
  copyStatuses.IN_PROGRESS,
];
const pollIntervalMs = 10_000;

interface Options<Row, Args extends unknown[]> {
  load(...args: Args): PromiseLike<{ rows: readonly Row[]; total: number }>;
  /** Returns the current state of the rows with these keys. */
  loadAgain(keys: readonly string[], ...args: Args): PromiseLike<readonly Row[]>;
  keyOf(row: Row): string;
  statusOf(row: Row): string | undefined;
  /** Called when at least one row is no longer in progress. */
  onFinished?(): void;
}

/**
 * Rows that a service processes in the background. While the page is visible, the rows in progress
 * are loaded again regularly.
 */
export class PolledRows<Row, Args extends unknown[]> {
  readonly load: Load<{ rows: readonly Row[]; total: number }, Args>;
  private args: Args | undefined = undefined;
  private newerRows: ReadonlyMap<string, Row> = new Map();
  private readonly answers = latestCallGuard();

  constructor(private readonly options: Options<Row, Args>) {
    this.load = new Load(options.load);
    observed(this);
  }

  connect() {
    return [
      this.load.end,
      this.answers.end,
      repeatWhileVisible(() => void this.poll(), pollIntervalMs),
    ];
  }

  run(...args: Args): void {
    this.args = args;
    this.newerRows = new Map();
    this.answers.end();
    void this.load.clearAndLoad(...args);
  }

  /** Loads all rows again after another change. The old rows stay visible in the meantime. */
  async reload(): Promise<void> {
    this.answers.end();
    await this.load.reload();
    if (this.load.state === 'loaded') this.newerRows = new Map();
  }

  get rows(): readonly Row[] {
    return (
      this.load.value?.rows.map((row) => this.newerRows.get(this.options.keyOf(row)) ?? row) ?? []
    );
  }

  private async poll(): Promise<void> {
    const { loadAgain, keyOf, statusOf, onFinished } = this.options;
    const isUnfinished = (row: Row) => unfinishedStatuses.includes(statusOf(row));
    const unfinishedKeys = this.rows.filter(isUnfinished).map(keyOf);
    if (!this.args || unfinishedKeys.length === 0 || this.load.state !== 'loaded') return;
    try {
      const updatedRows = await this.answers.take(loadAgain(unfinishedKeys, ...this.args));
      if (updatedRows === OVERTAKEN) return;
      this.newerRows = new Map([
        ...this.newerRows,
        ...updatedRows.map((row) => [keyOf(row), row] as const),
      ]);
      if (updatedRows.some((row) => !isUnfinished(row))) onFinished?.();
    } catch (error) {
      // No message is shown, because the user didn't start this request and the next one follows
      // soon.
      Tracker.errors.log(error);
    }
  }
}
