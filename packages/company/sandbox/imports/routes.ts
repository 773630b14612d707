import { type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { tableRowsIn } from '@vandrel/sandbox/tables';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import { uniq } from 'es-toolkit';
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
const changing = (handle: (asked: AreaRequest) => unknown) =>
  withRight('places', 'enabled', handle);

const mostRows = 1000;
function reject(code: string, value?: string): never {
  const rejection: UploadRejection = {
    errors: [{ code: 'ValidationErrors', detail: { failedValidations: [{ code, value }] } }],
  };
  throw Response.json(rejection, { status: 422 });
}
async function upload({ request, book }: AreaRequest) {
  const file = (await request.formData()).get('file');
  if (!(file instanceof File)) return refuse(400, [], 'Send the file as “file”.');
  refuseInfectedFile(file);
  const table = (await tableRowsIn(file)) ?? reject('FILE_TYPE', file.name);
  const [columns = [], ...lines] = table;
  if (lines.length === 0) return reject('NO_ROWS');
  if (lines.length > mostRows) return reject('TOO_MANY_ROWS', `${mostRows}`);
  const twice = columns.find((column, index) => columns.indexOf(column) !== index);
  if (twice !== undefined || columns.includes('')) return reject('COLUMN_NAMES', twice);
  return documentOf(book.imports.add(file, table));
}

function paged<T>(all: readonly T[], { offset = '0', limit }: AreaRequest['parameters']) {
  const from = Number(offset) || 0;
  return {
    content: all.slice(from, limit ? from + Number(limit) : undefined),
    metadata: { pagination: { total: all.length } },
  };
}
const rowOf = ({ rowId, values, faults }: Row, language: 'en' | 'es'): ImportRow => ({
  rowId,
  values,
  ...(faults.length > 0 && {
    errors: faults.map((fault: Refusal) => ({
      ...(fault.field && { fieldName: fault.field }),
      message: message(fault, language).messageText,
    })),
  }),
});

const about =
  (name: 'fileId' | 'documentId', handle: (asked: AreaRequest, upload: Upload) => unknown) =>
  (asked: AreaRequest) =>
    handle(asked, asked.book.imports.find(asked.parameters[name]) ?? refuse(404));

const base = '/import-platform-rem/companies/:caid/addresses';

export const importRoutes: Routes<'company'> = {
  [`GET ${base}/fields`]: forViewers('places', ({ language }) => ({
    fields: addressFields(language),
  })),
  [`POST ${base}/documents`]: changing(upload),
  [`DELETE ${base}/documents/:documentId`]: changing(({ book, parameters }) =>
    book.imports.remove(parameters['documentId']!),
  ),
  [`PUT ${base}/documents/:documentId/mapping`]: changing(
    about('documentId', (asked, document) => {
      const faults = asked.book.imports.map(
        document,
        asked.body?.mapping ?? {},
        asked.body?.saveAs,
      );
      return faults.length > 0 ? throwRefusal(faults, asked) : documentOf(document);
    }),
  ),
  [`POST ${base}/documents/:documentId/publish`]: changing(
    about('documentId', (asked, document) => {
      const faults = asked.book.imports.map(document, document.mapping ?? {});
      return faults.length > 0 ? throwRefusal(faults, asked) : undefined;
    }),
  ),
  [`GET ${base}/mappings`]: forViewers('places', ({ book, parameters }) =>
    paged(book.imports.mappings, parameters),
  ),
  [`DELETE ${base}/mappings/:mappingId`]: changing(({ book: { imports }, parameters }) => {
    const at = imports.mappings.findIndex(({ id }) => id === parameters['mappingId']);
    if (at >= 0) imports.mappings.splice(at, 1);
  }),

  [`GET ${base}/files`]: forViewers('places', ({ book, company: { caid }, parameters }) => {
    const { statuses = '', include = '' } = parameters;
    const asked = uniq(statuses.split(',').filter(Boolean));
    const files = book.imports
      .files(caid)
      .filter(({ status }) => asked.length === 0 || asked.includes(status));
    return paged(
      files.map(({ rowCount, errorCount, ...file }) =>
        include.includes('COUNTS') ? { ...file, rowCount, errorCount } : file,
      ),
      parameters,
    );
  }),
  [`GET ${base}/files/:fileId/rows`]: forViewers(
    'places',
    about('fileId', ({ parameters, language }, { rows = [] }) => {
      const asked = rows.filter(
        ({ faults }) => parameters['errorsOnly'] !== 'true' || faults.length > 0,
      );
      return paged(
        asked.map((row) => rowOf(row, language)),
        parameters,
      );
    }),
  ),
  [`PUT ${base}/files/:fileId/rows/:rowId`]: changing(
    about('fileId', (asked, { rows = [] }) => {
      const row = rows.find(({ rowId }) => `${rowId}` === asked.parameters['rowId']) ?? refuse(404);
      const faults = asked.book.imports.repair(row, asked.body?.values ?? {});
      return faults.length > 0 ? throwRefusal(faults, asked) : rowOf(row, asked.language);
    }),
  ),
  [`GET ${base}/files/:fileId/contents`]: forViewers(
    'places',
    about('fileId', async (_, { file }) =>
      fileAnswer(
        new Uint8Array(await file.arrayBuffer()),
        file.type || 'text/csv',
        'attachment',
        file.name,
      ),
    ),
  ),
};
