import { type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { tableRowsIn } from '@vandrel/sandbox/tables';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import { remove, uniq } from 'es-toolkit';
import type { ImportRow, UploadRejection } from '../../src/imports/imports';
import { message, type Refusal, throwRefusal } from '../messages';
import { type AreaRequest, forViewers, withRight } from '../requests';
import { documentOf, type Imports } from './imports';
import { addressFields } from './rows';

type Upload = NonNullable<ReturnType<Imports['find']>>;
type Row = NonNullable<Upload['rows']>[number];
/**
 * Needs only the right. The import platform is a separate service, for which the user doesn't need
 * to have the company open.
 */
const forImporters = (handle: (asked: AreaRequest) => unknown) =>
  withRight('places', 'enabled', handle);

const maxRows = 1000;
function reject(code: string, value?: string): never {
  const rejection: UploadRejection = {
    errors: [{ code: 'ValidationErrors', detail: { failedValidations: [{ code, value }] } }],
  };
  throw Response.json(rejection, { status: 422 });
}
async function upload({ request, book }: AreaRequest) {
  const file = (await request.formData()).get('file');
  if (!(file instanceof File)) return refuse(400, { reason: 'Send the file as “file”.' });
  refuseInfectedFile(file);
  const table = (await tableRowsIn(file)) ?? reject('FILE_TYPE', file.name);
  const [columns = [], ...lines] = table;
  if (lines.length === 0) return reject('NO_ROWS');
  if (lines.length > maxRows) return reject('TOO_MANY_ROWS', `${maxRows}`);
  const duplicate = columns.find((column, index) => columns.indexOf(column) !== index);
  if (duplicate !== undefined || columns.includes('')) return reject('COLUMN_NAMES', duplicate);
  return documentOf(book.imports.add(file, table));
}

function paged<T>(all: readonly T[], { offset = '0', limit }: AreaRequest['parameters']) {
  const from = Number(offset) || 0;
  return {
    content: all.slice(from, limit ? from + Number(limit) : undefined),
    metadata: { pagination: { total: all.length } },
  };
}
const rowRecord = ({ rowId, values, faults }: Row, language: 'en' | 'es'): ImportRow => ({
  rowId,
  values,
  ...(faults.length > 0 && {
    errors: faults.map((fault: Refusal) => ({
      ...(fault.field && { fieldName: fault.field }),
      message: message(fault, language).messageText,
    })),
  }),
});

/** `name` is the parameter with the id of the upload. */
const withUpload =
  (name: 'fileId' | 'documentId', handle: (asked: AreaRequest, upload: Upload) => unknown) =>
  (asked: AreaRequest) =>
    handle(asked, asked.book.imports.find(asked.parameters[name]) ?? refuse(404));

const base = '/import-platform-rem/companies/:caid/addresses';

export const importRoutes: Routes<'company'> = {
  [`GET ${base}/fields`]: forViewers('places', ({ language }) => ({
    fields: addressFields(language),
  })),
  [`POST ${base}/documents`]: forImporters(upload),
  [`DELETE ${base}/documents/:documentId`]: forImporters(({ book, parameters }) =>
    book.imports.remove(parameters['documentId']!),
  ),
  [`PUT ${base}/documents/:documentId/mapping`]: forImporters(
    withUpload('documentId', (asked, document) => {
      const faults = asked.book.imports.map(
        document,
        asked.body?.mapping ?? {},
        asked.body?.saveAs,
      );
      return faults.length > 0 ? throwRefusal(faults, asked) : documentOf(document);
    }),
  ),
  [`POST ${base}/documents/:documentId/publish`]: forImporters(
    withUpload('documentId', (asked, document) => {
      const faults = asked.book.imports.map(document, document.mapping ?? {});
      return faults.length > 0 ? throwRefusal(faults, asked) : undefined;
    }),
  ),
  [`GET ${base}/mappings`]: forViewers('places', ({ book, parameters }) =>
    paged(book.imports.mappings, parameters),
  ),
  [`DELETE ${base}/mappings/:mappingId`]: forImporters(({ book: { imports }, parameters }) => {
    remove(imports.mappings, ({ id }) => id === parameters['mappingId']);
  }),

  [`GET ${base}/files`]: forViewers('places', ({ book, company: { caid }, parameters }) => {
    const { statuses = '', include = '' } = parameters;
    const wantedStatuses = uniq(statuses.split(',').filter(Boolean));
    const files = book.imports
      .files(caid)
      .filter(({ status }) => wantedStatuses.length === 0 || wantedStatuses.includes(status));
    return paged(
      files.map(({ rowCount, errorCount, ...file }) =>
        include.includes('COUNTS') ? { ...file, rowCount, errorCount } : file,
      ),
      parameters,
    );
  }),
  [`GET ${base}/files/:fileId/rows`]: forViewers(
    'places',
    withUpload('fileId', ({ parameters, language }, { rows = [] }) => {
      const isErrorsOnly = parameters['errorsOnly'] === 'true';
      const records = rows
        .filter(({ faults }) => !isErrorsOnly || faults.length > 0)
        .map((row) => rowRecord(row, language));
      return paged(records, parameters);
    }),
  ),
  [`PUT ${base}/files/:fileId/rows/:rowId`]: forImporters(
    withUpload('fileId', (asked, { rows = [] }) => {
      const row = rows.find(({ rowId }) => `${rowId}` === asked.parameters['rowId']) ?? refuse(404);
      const faults = asked.book.imports.repair(row, asked.body?.values ?? {});
      return faults.length > 0 ? throwRefusal(faults, asked) : rowRecord(row, asked.language);
    }),
  ),
  [`GET ${base}/files/:fileId/contents`]: forViewers(
    'places',
    withUpload('fileId', async (_, { file }) =>
      fileAnswer(
        new Uint8Array(await file.arrayBuffer()),
        file.type || 'text/csv',
        'attachment',
        file.name,
      ),
    ),
  ),
};
