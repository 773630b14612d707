import {
  done,
  idsAsStrings,
  page,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { PLACES_CHANGED } from '../places/places';

export interface ImportFile {
  id: string;
  caid: string;
  fileName: string;
  processDate: string;
  status: 'PROCESSING' | 'COMPLETED' | 'COMPLETED_WITH_ERRORS' | (string & {});
  /** Only sent if the request includes "COUNTS". */
  rowCount?: number;
  errorCount?: number;
}
/** An uploaded file that wasn't imported yet. */
export interface ImportDocument {
  id: string;
  fileName: string;
  columnHeaders: string[];
  /** True if a saved mapping fits. The file can then be imported at once. */
  mappingApplied?: boolean;
}
export interface ImportField {
  name: string;
  label: string;
  isRequired?: boolean;
}
/** The column for each field: `{ city: 'Town' }`. */
export type FieldMapping = Record<string, string>;
export interface SavedMapping {
  id: string;
  name: string;
  mapping: FieldMapping;
}
export interface ImportRow {
  rowId: number;
  values: Record<string, string>;
  errors?: { fieldName?: string; message: string }[];
}
/** The response to a refused upload. One of the `errors` has the `code` "ValidationErrors". */
export interface UploadRejection {
  errors?: {
    code: string;
    detail?: { failedValidations?: { code: string; fieldName?: string; value?: string }[] };
  }[];
}
/** An event that is sent after the user has corrected a row. */
export const IMPORT_ERROR_RESOLVED = 'importPlat.errorResolved';

const imports = '/import-platform-rem/companies/:caid/:importType';
const file = `${imports}/files/:fileId` as const;
const document = `${imports}/documents/:documentId` as const;

/**
 * The firm's import platform. The user uploads a file and assigns its columns to fields. Correct
 * rows are saved at once, the others wait until the user corrects them.
 */
export const importService = restService(
  ['quon.import.remote.url', ''],
  {
    getImportedFiles: page(
      get<ImportFile>()(
        `${imports}/files?statuses=:statuses?&limit=:limit?&offset=:offset?&sort=:sort?&include=:include?`,
      ),
    ),
    fields: rows(get<ImportField>()(`${imports}/fields`), 'fields'),
    /** Uploads a single file, in the form field "file". */
    upload: record(post<ImportDocument, FormData>()(`${imports}/documents`)),
    removeFile: done(del()(document)),
    /**
     * Starts the import, as `publishImport` does. The imported file has the same id as the
     * document.
     */
    mapFields: done(
      put<unknown, { mapping: FieldMapping; saveAs?: string }>()(`${document}/mapping`),
    ),
    publishImport: done(post()(`${document}/publish`)),
    savedMappings: rows(get<SavedMapping>()(`${imports}/mappings`)),
    deleteSavedMapping: done(del()(`${imports}/mappings/:mappingId`)),
    rows: page(
      get<ImportRow>()(`${file}/rows?errorsOnly=:errorsOnly?&offset=:offset?&limit=:limit?`),
    ),
    /**
     * Saves a corrected row. If it still has errors, the service sends the status 422, and messages
     * whose `entityKey` is the field.
     */
    repairRow: done(
      put<unknown, { values: Record<string, string> }>()(`${file}/rows/:rowId`, {
        tells: PLACES_CHANGED,
      }),
    ),
    downloadImportFile: get<Blob>()(`${file}/contents`, { responseType: 'blob' }),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
