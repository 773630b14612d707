import { done, idsAsStrings, inLanguage, page, record, rows } from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { PLACES_CHANGED } from '../places/places';

export interface ImportFile {
  id: string;
  caid: string;
  fileName: string;
  processDate: string;
  status: 'PROCESSING' | 'COMPLETED' | 'COMPLETED_WITH_ERRORS' | (string & {});
  /** Only where "COUNTS" were asked for. */
  rowCount?: number;
  errorCount?: number;
}
/** What was uploaded, before it is imported. */
export interface ImportDocument {
  id: string;
  fileName: string;
  columnHeaders: string[];
  /** A saved mapping fits: it can be imported at once. */
  mappingApplied?: boolean;
}
export interface ImportField {
  name: string;
  label: string;
  isRequired?: boolean;
}
/** Which column holds which field: `{ city: 'Town' }`. */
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
/** A refused upload: `errors` with one whose `code` is "ValidationErrors". */
export interface UploadRejection {
  errors?: { code: string; detail?: { failedValidations?: { code: string; fieldName?: string; value?: string }[] } }[];
}
/** On the framework’s bus, once a row was mended. */
export const IMPORT_ERROR_RESOLVED = 'importPlat.errorResolved';

const imports = '/import-platform-rem/companies/:caid/:importType';
const file = `${imports}/files/:fileId` as const;
const document = `${imports}/documents/:documentId` as const;

/** The firm’s import platform: a file is uploaded, its columns are matched, its good rows are saved at once and the others wait to be mended. */
export const importService = restService(
  ['quon.import.remote.url', ''],
  {
    getImportedFiles: page(
      get<ImportFile>()(`${imports}/files?statuses=:statuses?&limit=:limit?&offset=:offset?&sort=:sort?&include=:include?`),
    ),
    fields: rows(get<ImportField>()(`${imports}/fields`), 'fields'),
    /** One file, called "file". */
    upload: record(post<ImportDocument, FormData>()(`${imports}/documents`)),
    removeFile: done(del()(document)),
    /** Begins the import, as `publishImport` does. Its file has the id of the document. */
    mapFields: done(put<unknown, { mapping: FieldMapping; saveAs?: string }>()(`${document}/mapping`)),
    publishImport: done(post()(`${document}/publish`)),
    savedMappings: rows(get<SavedMapping>()(`${imports}/mappings`)),
    deleteSavedMapping: done(del()(`${imports}/mappings/:mappingId`)),
    rows: page(get<ImportRow>()(`${file}/rows?errorsOnly=:errorsOnly?&offset=:offset?&limit=:limit?`)),
    /** Refused with 422 and messages, about a field by its `entityKey`, while something is still wrong. */
    repairRow: done(put<unknown, { values: Record<string, string> }>()(`${file}/rows/:rowId`, { tells: PLACES_CHANGED })),
    downloadImportFile: get<Blob>()(`${file}/contents`, { responseType: 'blob' }),
  },
  { ...inLanguage, ...idsAsStrings },
);
