import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { chunk } from 'es-toolkit';
import { isRefusal } from '../errors/errors';
import { isContentRefusal } from '../idempotent-save/idempotent-save';
import { observed } from '../observed/observed';
import { Tracker } from '../tracking/tracking';

/** What speaks against a row. */
export interface RowFault {
  /** Where its form says it. Left out, it is about the whole row. */
  field?: string;
  /** A key or a ready text. */
  text: string;
  args?: readonly unknown[];
}

export interface RowImportOptions<Row> {
  key(row: Row): string;
  /** Has the service read the file. The signal ends it when nobody wants it any more. */
  read(file: File, signal: AbortSignal): PromiseLike<readonly Row[]>;
  /** `rows` are all that the import is going to save or has saved, this one among them: the same list for each, until one changes. */
  check(row: Row, rows: readonly Row[]): readonly RowFault[];
  /** Resolves with what the service has against some of them; it has saved the others. */
  save(rows: readonly Row[]): PromiseLike<ReadonlyMap<Row, readonly RowFault[]>>;
  /**
   * How many are saved with one request. 'file' is for a service that keeps the file, where `read` gives only the rows with faults:
   * a single request saves everything, also when there are no such rows.
   */
  size?: number | 'file';
}

/** One row of the file, as somebody has corrected it. */
export class ImportedRow<Row> {
  /** - sent: it may have been saved, but the answer was lost. Like one that is saved, it stays as it is until that is known. */
  state: 'open' | 'leftOut' | 'sent' | 'saved' = 'open';
  /** What the service had against it the last time. */
  refusals: readonly RowFault[] = [];

  constructor(
    readonly key: string,
    public value: Row,
    private readonly faultsOf: (row: ImportedRow<Row>) => readonly RowFault[],
  ) {
    observed(this);
  }

  get canChange(): boolean {
    return this.state === 'open' || this.state === 'leftOut';
  }
  get faults(): readonly RowFault[] {
    return this.state === 'open' ? [...this.faultsOf(this), ...this.refusals] : [];
  }

  change(value: Row): void {
    if (this.canChange) Object.assign(this, { value, state: 'open', refusals: [] });
  }
  leaveOut(isOut = true): void {
    if (this.canChange) this.state = isOut ? 'leftOut' : 'open';
  }
}

/**
 * Rows that a service reads out of a file, and that are corrected before they are saved. What is saved is not sent again, however
 * often somebody tries.
 *
 *     readonly hours = new RowImport<Hours>({ key: ({ line }) => line, read, check, save });
 *     connect() { return this.hours.end; }
 */
export class RowImport<Row> {
  /** That the rows are from. */
  file: File | undefined = undefined;
  state: 'none' | 'reading' | 'failed' | 'read' = 'none';
  /** Why the file could not be read. */
  error: unknown = undefined;
  /** How often the present file was tried again. */
  retries = 0;
  rows: readonly ImportedRow<Row>[] = [];
  isSaving = false;
  /** The service has saved what it keeps of the file itself. */
  private hasStored = false;
  private chosen: File | undefined = undefined;
  private reading = new AbortController();
  private readonly reads = latestCallGuard();
  /** Another one after each `end`. */
  private session = {};

  constructor(private readonly options: RowImportOptions<Row>) {
    observed(this);
  }

  /** Those that the payroll, list or whatever it is for gets by this import. */
  get wanted(): readonly ImportedRow<Row>[] {
    return this.rows.filter(({ state }) => state !== 'leftOut');
  }
  get unsaved(): readonly ImportedRow<Row>[] {
    return this.wanted.filter(({ state }) => state !== 'saved');
  }
  /** Something of the file is still to be saved. */
  get isUnsaved(): boolean {
    return this.unsaved.length > 0 || (this.options.size === 'file' && this.state === 'read' && !this.hasStored);
  }
  get faulty(): readonly ImportedRow<Row>[] {
    return this.rows.filter(({ faults }) => faults.length > 0);
  }

  /** Rows of an earlier file stay until the new one is read. */
  read(file: File): Promise<void> {
    this.chosen = file;
    this.retries = 0;
    return this.attempt();
  }
  retry(): Promise<void> {
    this.retries += 1;
    return this.attempt();
  }
  cancel(): void {
    this.reading.abort();
    this.reads.end();
    Object.assign(this, { state: this.rows.length > 0 ? 'read' : 'none', error: undefined });
  }

  /** What would speak against a row with this value. */
  check(row: ImportedRow<Row>, value: Row): readonly RowFault[] {
    const others = this.wanted.flatMap((one) => (one === row ? [] : one.value));
    return this.options.check(value, [...others, value]);
  }

  /**
   * Saves whatever is not saved yet, one request after the other. What the service refuses says so in its `refusals`; when it is
   * not reached, this rejects, and the next try goes on where it stopped.
   */
  async save(): Promise<void> {
    if (this.isSaving) return;
    this.isSaving = true;
    const { session } = this;
    try {
      for (const rows of this.requests) {
        if (session === this.session) await this.send(rows);
      }
    } finally {
      this.isSaving = false;
    }
  }

  /** The screen goes: a request that is out ends by itself, and no other one follows. */
  end(): void {
    this.session = {};
    this.reading.abort();
    this.reads.end();
  }

  private get requests(): readonly (readonly ImportedRow<Row>[])[] {
    const { size = 100 } = this.options;
    if (size === 'file') return this.isUnsaved ? [this.unsaved] : [];
    return chunk(this.unsaved, size);
  }
  private get values(): readonly Row[] {
    return this.wanted.map(({ value }) => value);
  }
  private readonly faultsOf = ({ value }: ImportedRow<Row>) => this.options.check(value, this.values);

  private async attempt() {
    this.reading.abort();
    this.reading = new AbortController();
    Object.assign(this, { state: 'reading', error: undefined });
    try {
      const rows = await this.reads.take(this.options.read(this.chosen!, this.reading.signal));
      if (rows !== OVERTAKEN) this.take(rows);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }

  private take(rows: readonly Row[]) {
    this.rows = rows.map((row) => new ImportedRow(this.options.key(row), row, this.faultsOf));
    this.file = this.chosen;
    this.state = 'read';
    this.hasStored = false;
  }
  private fail(error: unknown) {
    Object.assign(this, { state: 'failed', error });
  }

  private async send(rows: readonly ImportedRow<Row>[]) {
    const before = new Map(rows.map((row) => [row, row.state]));
    this.mark(rows, () => 'sent');
    try {
      const refused = await this.options.save(rows.map(({ value }) => value));
      this.mark(rows, ({ value }) => (refused.has(value) ? 'open' : 'saved'), refused);
      this.hasStored = true;
    } catch (error) {
      // Then nothing has happened, and everything can be corrected. Whoever may only not save now may have done so earlier.
      if (isRefusal(error)) this.mark(rows, (row) => (isContentRefusal(error) ? 'open' : before.get(row)!));
      throw error;
    }
  }

  private mark(
    rows: readonly ImportedRow<Row>[],
    stateOf: (row: ImportedRow<Row>) => ImportedRow<Row>['state'],
    refused: ReadonlyMap<Row, readonly RowFault[]> = new Map(),
  ) {
    for (const row of rows) Object.assign(row, { state: stateOf(row), refusals: refused.get(row.value) ?? [] });
  }
}
