import type { World } from '@vandrel/sandbox/world';
import { mapValues, remove } from 'es-toolkit';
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
  private lastId = 0;

  constructor(
    private readonly world: World,
    private readonly placeEditor: PlaceEditor,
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
    remove(this.uploads, (upload) => upload.id === id);
  }

  /** Starts the import, unless a required field has no column. */
  map(upload: Upload, mapping: FieldMapping, saveAs?: string): Refusal[] {
    const missing = required.filter(({ name }) => !upload.columns.includes(mapping[name] ?? ''));
    if (missing.length > 0) return missing.map(({ name }) => ({ id: 'ROW247', field: name }));
    upload.mapping = mapping;
    const name = saveAs?.trim();
    if (name) {
      const existing = this.mappings.find((saved) => saved.name === name);
      if (existing) existing.mapping = mapping;
      else this.mappings.push({ id: this.nextId('M'), name, mapping });
    }
    Object.assign(upload, { begunOn: this.world.now(), rows: undefined });
    return [];
  }

  /** Finishes the imports whose processing time is over. */
  finish(): void {
    for (const upload of this.uploads) {
      const { begunOn, rows, mapping = {}, columns, lines } = upload;
      if (!begunOn || rows) continue;
      if (this.world.now().getTime() < begunOn.getTime() + processingTime) continue;
      upload.rows = [];
      const columnIndexes = mapValues(mapping, (column) => columns.indexOf(column));
      for (const [index, cells] of lines.entries()) {
        const values = mapValues(columnIndexes, (columnIndex) => cells[columnIndex] ?? '');
        const faults = savePlaceOf(values, this.placeEditor);
        // Line 1 contains the titles.
        upload.rows.push({ rowId: index + 2, values, faults });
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
        return {
          id,
          caid,
          fileName: file.name,
          processDate: begunOn!.toISOString(),
          status: statusOf(errorCount),
          ...(rows && { rowCount: rows.length, errorCount }),
        };
      });
  }
  repair(row: Row, values: ImportRowValues): readonly Refusal[] {
    const corrected = { ...row.values, ...(values as Row['values']) };
    const faults = savePlaceOf(corrected, this.placeEditor);
    if (faults.length === 0) Object.assign(row, { values: corrected, faults });
    return faults;
  }

  private nextId(letter: string): string {
    this.lastId += 1;
    return `${letter}${this.lastId}`;
  }
}

/** `errorCount` is missing until the import has finished. */
function statusOf(errorCount: number | undefined): ImportFile['status'] {
  if (errorCount === undefined) return 'PROCESSING';
  return errorCount > 0 ? 'COMPLETED_WITH_ERRORS' : 'COMPLETED';
}

export const documentOf = ({ id, file, columns, mapping }: Upload): ImportDocument => ({
  id,
  fileName: file.name,
  columnHeaders: [...columns],
  ...(mapping && { mappingApplied: true }),
});
