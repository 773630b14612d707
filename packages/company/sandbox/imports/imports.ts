import type { World } from '@vandrel/sandbox/world';
import type {
  FieldMapping,
  ImportDocument,
  ImportFile,
  SavedMapping,
} from '../../src/imports/imports';
import type { Refusal } from '../messages';
import type { PlaceEditor } from '../places/changes';
import { addressFields, type ImportRowValues, savePlaceOf } from './rows';

/** How long an import takes, in milliseconds. It doesn't depend on the file. */
const processingTime = 6000;
const required = addressFields('en').filter(({ isRequired }) => isRequired);

interface Row {
  rowId: number;
  values: Record<string, string>;
  faults: readonly Refusal[];
}
interface Upload {
  id: string;
  file: File;
  columns: readonly string[];
  lines: readonly (readonly string[])[];
  mapping?: FieldMapping;
  begunOn?: Date;
  /** Missing until the import has finished. */
  rows?: Row[];
}

/**
 * Imports files with addresses. Correct rows are saved at once, the others wait until the user
 * corrects them.
 */
export class Imports {
  readonly mappings: SavedMapping[] = [];
  private readonly uploads: Upload[] = [];
  private last = 0;

  constructor(
    private readonly world: World,
    private readonly changes: PlaceEditor,
  ) {}

  find = (id: string | undefined): Upload | undefined => this.uploads.find((one) => one.id === id);
  /** Adds a file. It gets the columns of the latest saved mapping that fits. */
  add(file: File, [columns = [], ...lines]: readonly string[][]): Upload {
    const fitting = this.mappings.findLast(({ mapping }) =>
      Object.values(mapping).every((column) => columns.includes(column)),
    );
    const upload = { id: this.nextId('F'), file, columns, lines, mapping: fitting?.mapping };
    this.uploads.push(upload);
    return upload;
  }
  remove(id: string): void {
    const at = this.uploads.findIndex((one) => one.id === id);
    if (at >= 0) this.uploads.splice(at, 1);
  }

  /** Starts the import, unless a required field has no column. */
  map(upload: Upload, mapping: FieldMapping, saveAs?: string): Refusal[] {
    const faults = required.filter(({ name }) => !upload.columns.includes(mapping[name] ?? ''));
    if (faults.length > 0) return faults.map(({ name }) => ({ id: 'ROW247', field: name }));
    upload.mapping = mapping;
    const name = saveAs?.trim();
    if (name) {
      const known = this.mappings.find((one) => one.name === name);
      if (known) known.mapping = mapping;
      else this.mappings.push({ id: this.nextId('M'), name, mapping });
    }
    Object.assign(upload, { begunOn: this.world.now(), rows: undefined });
    return [];
  }

  /** Finishes the imports whose processing time is over. */
  finish(): void {
    for (const upload of this.uploads) {
      const { begunOn, rows, mapping = {}, columns, lines } = upload;
      if (!begunOn || rows || this.world.now().getTime() < begunOn.getTime() + processingTime)
        continue;
      upload.rows = [];
      const places = Object.entries(mapping).map(
        ([field, column]) => [field, columns.indexOf(column)] as const,
      );
      for (const [at, cells] of lines.entries()) {
        const values = Object.fromEntries(
          places.map(([field, place]) => [field, cells[place] ?? '']),
        );
        upload.rows.push({ rowId: at + 2, values, faults: savePlaceOf(values, this.changes) });
      }
    }
  }
  /** Returns the imported files, the latest first. */
  files(caid: string): ImportFile[] {
    return this.uploads
      .filter(({ begunOn }) => begunOn)
      .toReversed()
      .map(({ id, file, begunOn, rows }) => {
        const errorCount = rows?.filter(({ faults }) => faults.length > 0).length;
        const status =
          errorCount === undefined
            ? 'PROCESSING'
            : errorCount > 0
              ? 'COMPLETED_WITH_ERRORS'
              : 'COMPLETED';
        return {
          id,
          caid,
          fileName: file.name,
          processDate: begunOn!.toISOString(),
          status,
          ...(rows && { rowCount: rows.length, errorCount }),
        };
      });
  }
  repair(row: Row, values: ImportRowValues): readonly Refusal[] {
    const wished = { ...row.values, ...(values as Row['values']) };
    const faults = savePlaceOf(wished, this.changes);
    if (faults.length === 0) Object.assign(row, { values: wished, faults });
    return faults;
  }

  private nextId(letter: string): string {
    this.last += 1;
    return `${letter}${this.last}`;
  }
}

export const documentOf = ({ id, file, columns, mapping }: Upload): ImportDocument => ({
  id,
  fileName: file.name,
  columnHeaders: [...columns],
  ...(mapping && { mappingApplied: true }),
});
