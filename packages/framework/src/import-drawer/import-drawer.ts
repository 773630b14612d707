import { Action } from '../action/action';
import { DrawerBase } from '../drawer-base/drawer-base';
import { objection } from '../errors/errors';
import { FormManager } from '../forms/forms';
import type { ClientSelectionItem } from '../global-state/types';
import { inject } from '../injector/injector';
import type { Place } from '../place/place';
import { type ImportedRow, RowImport, type RowImportOptions } from '../row-import/row-import';
import { toast } from '../toasts/toasts';

export interface FileRow {
  line: number;
}

export interface ImportDrawerOptions<Row>
  extends Pick<RowImportOptions<Row>, 'read' | 'check' | 'save'> {
  /** The translation key of the message after all rows are saved. */
  toast: string;
}

let count = 0;

/**
 * A drawer for importing records from a file. The user checks, corrects or leaves out rows, and
 * then saves them. `ImportDrawerFrame` draws it:
 *
 *     const jobs = () => new ImportDrawer<JobRow>({ read: readJobs, check: ({ faults }) => faults, save: saveJobs, toast: 'jobs.imported' });
 */
export class ImportDrawer<Row extends FileRow, C = any> {
  /** The id of the drawer's unsaved changes and of its message area. */
  readonly formId = `import-${++count}`;
  readonly drawer = new DrawerBase<C>({ forms: this.formId, isSaving: () => this.rows.isSaving });
  readonly rows: RowImport<Row>;
  readonly saving = new Action(() => this.finish(), this.formId);
  company!: ClientSelectionItem;
  private sending: Promise<unknown> | undefined = undefined;
  private isLeft = false;

  constructor(private readonly options: ImportDrawerOptions<Row>) {
    this.rows = new RowImport<Row>({ ...options, key: ({ line }) => `${line}` });
  }

  connect(place: Place) {
    this.isLeft = false;
    this.company = place.company!;
    this.drawer.connect(place);
    const { rows, formId } = this;
    const guard = {
      isDirty: () => rows.unsaved.length > 0,
      saving: () => this.sending,
      savesAlone: true,
    };
    const leave = () => {
      this.isLeft = true;
      // Rows that are being saved continue, because the user was told that all of them will be
      // saved.
      if (!rows.isSaving) rows.end();
    };
    return [inject(FormManager).registerGuard(formId, guard), leave];
  }

  get savedRows(): readonly ImportedRow<Row>[] {
    return this.rows.rows.filter(({ state }) => state === 'saved');
  }
  leaveOutFaulty(): void {
    for (const row of this.rows.faulty) row.leaveOut();
    // If all other rows are saved already, the import is finished.
    if (this.savedRows.length > 0 && this.rows.unsaved.length === 0) void this.saving.run();
  }

  private async finish() {
    this.sending = this.rows.save().finally(() => {
      this.sending = undefined;
    });
    await this.sending;
    const { unsaved, file } = this.rows;
    if (unsaved.length > 0 && this.isLeft)
      throw objection('qel.core.import.refused', file!.name, unsaved.length);
    if (unsaved.length > 0) return;
    await this.drawer.goBack(undefined, 'saved');
    await toast(this.options.toast);
  }
}
