import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { chunk } from 'es-toolkit';
import { isRefusal } from '../errors/errors';
import { isContentRefusal } from '../idempotent-save/idempotent-save';
import { observed } from '../observed/observed';
import { Tracker } from '../tracking/tracking';

export interface RowFault {
  /** The field of the form that shows the error. Without it, the error is about the whole row. */
  field?: string;
  /** A text key, or the text itself. */
  text: string;
  args?: readonly unknown[];
}

export interface RowImportOptions<Row> {
  key(row: Row): string;
  /**
   * Lets the service read the file. The signal cancels this when the user has closed the screen or
   * picked another file.
   */
  read(file: File, signal: AbortSignal): PromiseLike<readonly Row[]>;
  /**
   * Returns the errors in a row. `rows` contains all rows of the import that aren't left out,
   * including this one. It is the same array for every row until one of them changes.
   */
  check(row: Row, rows: readonly Row[]): readonly RowFault[];
  /**
   * Saves the rows, and resolves with the errors of those that the service has refused. The other
   * rows are saved.
   */
  save(rows: readonly Row[]): PromiseLike<ReadonlyMap<Row, readonly RowFault[]>>;
  /**
   * The number of rows in one request. Use 'file' if the service itself keeps the file, and `read`
   * only returns the rows with errors. A single request then saves the whole file, even if no row
   * has an error.
   */
  size?: number | 'file';
}

/** A row of the file, with the user's corrections. */
export class ImportedRow<Row> {
  /**
   * "sent" means that the row may have been saved, but the response was lost. Until that is known,
   * the user can't change it, as if it was saved.
   */
  state: 'open' | 'leftOut' | 'sent' | 'saved' = 'open';
  /** The errors that the service has reported for the last try. */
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
 * Rows that a service has read from a file. The user corrects them, and then saves them. A row that
 * is saved already isn't sent again, however often the user retries.
 *
 *     readonly hours = new RowImport<Hours>({ key: ({ line }) => line, read, check, save });
 *     connect() { return this.hours.end; }
 */
export class RowImport<Row> {
  /** The file that contains these rows. */
  file: File | undefined = undefined;
  state: 'none' | 'reading' | 'failed' | 'read' = 'none';
  error: unknown = undefined;
  retries = 0;
  rows: readonly ImportedRow<Row>[] = [];
  isSaving = false;
  /** True if the service has saved the part of the file that it keeps itself. */
  private hasStored = false;
  private pickedFile: File | undefined = undefined;
  private reading = new AbortController();
  private readonly reads = latestCallGuard();
  /** Replaced by each call of `end`, so that earlier saves notice that they have to stop. */
  private session = {};

  constructor(private readonly options: RowImportOptions<Row>) {
    observed(this);
  }

  /** The rows that will be saved or are saved already, without those that are left out. */
  get includedRows(): readonly ImportedRow<Row>[] {
    return this.rows.filter(({ state }) => state !== 'leftOut');
  }
  get unsaved(): readonly ImportedRow<Row>[] {
    return this.includedRows.filter(({ state }) => state !== 'saved');
  }
  /** Returns whether a part of the file still has to be saved. */
  get isUnsaved(): boolean {
    return (
      this.unsaved.length > 0 ||
      (this.options.size === 'file' && this.state === 'read' && !this.hasStored)
    );
  }
  get faulty(): readonly ImportedRow<Row>[] {
    return this.rows.filter(({ faults }) => faults.length > 0);
  }

  /** Reads a file. The rows of the earlier file stay until the new one is read. */
  read(file: File): Promise<void> {
    this.pickedFile = file;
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

  /** Returns the errors that a row would have with another value. */
  check(row: ImportedRow<Row>, value: Row): readonly RowFault[] {
    const others = this.includedRows.flatMap((one) => (one === row ? [] : one.value));
    return this.options.check(value, [...others, value]);
  }

  /**
   * Saves all unsaved rows, with one request after the other. Rows that the service refuses get
   * `refusals`. If a request fails, this rejects, and the next call continues with the rows that
   * are still unsaved.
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

  /** Called when the screen closes. A running request continues, but no other one is sent. */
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
    return this.includedRows.map(({ value }) => value);
  }
  private readonly faultsOf = ({ value }: ImportedRow<Row>) =>
    this.options.check(value, this.values);

  private async attempt() {
    this.reading.abort();
    this.reading = new AbortController();
    Object.assign(this, { state: 'reading', error: undefined });
    try {
      const rows = await this.reads.take(this.options.read(this.pickedFile!, this.reading.signal));
      if (rows !== OVERTAKEN) this.showRows(rows);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }

  private showRows(rows: readonly Row[]) {
    this.rows = rows.map((row) => new ImportedRow(this.options.key(row), row, this.faultsOf));
    this.file = this.pickedFile;
    this.state = 'read';
    this.hasStored = false;
  }
  private fail(error: unknown) {
    Object.assign(this, { state: 'failed', error });
  }

  private async send(rows: readonly ImportedRow<Row>[]) {
    const statesBefore = new Map(rows.map((row) => [row, row.state]));
    this.mark(rows, () => 'sent');
    try {
      const refused = await this.options.save(rows.map(({ value }) => value));
      this.mark(rows, ({ value }) => (refused.has(value) ? 'open' : 'saved'), refused);
      this.hasStored = true;
    } catch (error) {
      // After a refusal, this request has saved nothing. If the service has refused the content,
      // the user can correct the rows. After any other refusal, they keep their state, because an
      // earlier request may have saved them.
      if (isRefusal(error))
        this.mark(rows, (row) => (isContentRefusal(error) ? 'open' : statesBefore.get(row)!));
      throw error;
    }
  }

  private mark(
    rows: readonly ImportedRow<Row>[],
    stateOf: (row: ImportedRow<Row>) => ImportedRow<Row>['state'],
    refused: ReadonlyMap<Row, readonly RowFault[]> = new Map(),
  ) {
    for (const row of rows)
      Object.assign(row, { state: stateOf(row), refusals: refused.get(row.value) ?? [] });
  }
}
