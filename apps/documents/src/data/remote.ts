import { inLanguage, withoutNulls } from '@vandrel/framework/answers';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { DataError, type RestOperationError } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import { restService, type ServiceOptions } from '@vandrel/framework/rest-service';
import { isPlainObject, mapValues } from 'es-toolkit';
import type { Answer, DocumentRecord } from './records';

export const entry = 'quon.docmanagement.remote.url';

/** It can say what went wrong with a status that says that all went well, also where a file was asked for: no document is of such a type. */
function read({ data, metadata }: OperationResponse<Answer<unknown> | Blob | undefined>): unknown {
  const type = metadata['content-type'] ?? '';
  // A sign-in, say: somebody else has answered, and nothing has been found or done.
  if (/^text\/html\b/i.test(type)) throw new DataError('A page has come in place of an answer.');
  if (data instanceof Blob) {
    if (/^application\/json\b/i.test(type)) throw new DataError('No file has come.', { type });
    return data;
  }
  if (data?.errors?.length) throw new DataError('The documents service refused.', { errors: data.errors });
  // Some answer with the one record, and no list.
  return data && withTextIds(withoutNulls({ ...data, content: [data.content ?? []].flat() }));
}

const isId = (name: string) => /^id$|Id$|^(caid|weid|category|reqParent|sharedGroups|sharedWorkers)$/.test(name);
/** Some services number what they keep. Here every id is a text, as choices hand it back. */
export function withTextIds(value: any, name = ''): any {
  if (Array.isArray(value)) return value.map((one) => withTextIds(one, name));
  if (isPlainObject(value)) return mapValues(value, (one, key) => withTextIds(one, String(key)));
  return typeof value === 'number' && isId(name) ? `${value}` : value;
}

export const documentAnswers: ServiceOptions = { ...inLanguage, read };
/** The firm watches how long each call takes. */
export const watched = { category: 'Critical Transaction' };

/** Some calls of the documents service, or of another one that answers alike. */
export function documentsRemote<Rows extends Parameters<typeof restService>[1]>(rows: Rows, at = entry) {
  const service = restService(at, rows, documentAnswers);
  return mapValues(
    service as Record<string, any>,
    (call, name) =>
      (...given: unknown[]) =>
        measured(`Documents: ${name}`, watched, () => call(...given)),
  ) as typeof service;
}

/** What a record lacks may come as null, and a moment as a number. */
export function recordIn<R extends object>(sent: R): R {
  const isMoment = (name: string, value: unknown) => typeof value === 'number' && /(Date|On)$/.test(name);
  const known = Object.entries(sent).filter(([, value]) => value !== null);
  return Object.fromEntries(known.map(([name, value]) => [name, isMoment(name, value) ? new Date(value).toISOString() : value])) as R;
}

/** What it is called, with its extension and without: either may be left out. A request goes by its title, which has two names. */
export function documentIn<D extends DocumentRecord>({ requestTitle, ...document }: D & { requestTitle?: string | null }): D {
  const sent = { ...document, ...(requestTitle && { reqTitle: requestTitle }) } as unknown as D;
  const record: Partial<D> = recordIn(sent);
  const fullName = record.fullName ?? record.baseName ?? record.fileName ?? record.reqTitle ?? record.id;
  const extension = `.${record.fileExtension}`;
  const baseName = record.baseName ?? (fullName?.endsWith(extension) ? fullName.slice(0, -extension.length) : fullName);
  return { ...sent, ...record, fullName, baseName };
}

/** Of what is always a PDF, whatever the service calls it. */
export const asPdf = (file: Blob): Blob => file.slice(0, file.size, 'application/pdf');

/** Each part as JSON of its own. */
export function formOf(parts: Record<string, unknown>): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(parts)) form.set(name, new Blob([JSON.stringify(value)], { type: 'application/json' }));
  return form;
}

/** The answer to what the service has done although nobody could be told of it. Any other failure is thrown again. */
export function doneUntold(error: unknown): any {
  const { status, data, headers } = (error as RestOperationError).causedBy ?? {};
  if (status !== 424 || headers?.['x-virus-scan'] || !data?.content?.[0]) throw error;
  return withTextIds(data);
}
