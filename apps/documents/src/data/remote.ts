import { withoutBidiControls } from '@vandrel/core/fill';
import { inLanguage } from '@vandrel/framework/answers';
import { recordIn, withoutContracts } from '@vandrel/framework/contracts';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { DataError, type RestOperationError } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import { type CallDefinition, type IdToString, restService, type ServiceOptions } from '@vandrel/framework/rest-service';
import type { MarkRecord } from '@vandrel/framework/tracking';
import { RecordForm } from '@vandrel/framework/transfer';
import { isEqual, isNotNil, isPlainObject, mapValues, pickBy } from 'es-toolkit';
import type { DocumentRecord } from './records';

export const documentsServiceAddress = 'quon.docmanagement.remote.url';

/** It can say what went wrong with a status that says that all went well, also where a file was asked for: no document is of such a type. */
function check({ data, metadata }: OperationResponse): void {
  const type = metadata['content-type'] ?? '';
  // A sign-in, say: somebody else has answered, and nothing has been found or done.
  if (/^text\/html\b/i.test(type)) throw new DataError('A page has come in place of an answer.');
  if (data instanceof Blob && /^application\/json\b/i.test(type)) throw new DataError('No file has come.', { type });
  if (errorsIn(data)?.length) throw refusal(data);
}
const errorsIn = (data: unknown) => recordIn(data)?.['errors'] as unknown[] | undefined;
const refusal = (data: unknown) => new DataError('The documents service refused.', { errors: errorsIn(data) });

const checking =
  (look: (data: unknown) => void) =>
  <Call>(row: CallDefinition<Call>): CallDefinition<Call> =>
  (service) =>
    row({
      ...service,
      check(response) {
        check(response);
        look(response.data);
      },
    });
/** For calls whose answer is a refusal as soon as it has `errors`, even with nothing in them. */
export const requireNoErrors = checking((data) => {
  if (errorsIn(data)) throw refusal(data);
});
/** For what is added: an answer like `{}` says nothing, not even that it is there. */
export const requireStoredRecord = checking((data) => {
  if (isEqual(data, {})) throw new DataError('The documents service has not said that it is stored.');
});

const isId = (name: string) => /^id$|Id$|[eE]ntityKey$|^(caid|weid|category|reqParent|sharedGroups|sharedWorkers)$/.test(name);
const isMoment = (name: string) => /(Date|On)$/.test(name);
function inTexts(value: unknown, textOf: IdToString, name = ''): unknown {
  if (Array.isArray(value)) return value.map((one) => inTexts(one, textOf, name));
  if (isPlainObject(value)) return mapValues(value, (one, key) => inTexts(one, textOf, String(key)));
  if (typeof value === 'number' && isMoment(name)) return new Date(value).toISOString();
  return (typeof value === 'number' || typeof value === 'string') && isId(name) ? textOf(name, value) : value;
}
/** Some services number what they keep, and count moments. Here both are texts: ids as choices hand them back. */
export const recordsWithStrings = (data: unknown, textOf: IdToString = (_, value) => `${value}`): any =>
  inTexts(withoutContracts(data), textOf);

export const documentsServiceOptions: ServiceOptions = { ...inLanguage, check, records: recordsWithStrings };
/** The firm watches how long things take. Its statistics tell those of documents apart by `variable`. */
export const timing = (name: string) => ({ category: 'Critical Transaction', label: 'Performance', variable: name });

/** Reports how long the work took; `figures`: how much there was to do. */
export const timed = <T>(name: string, work: () => PromiseLike<T> | T, figures?: (answer?: T) => MarkRecord): Promise<T> =>
  measured(name, (answer) => ({ ...timing(name), ...figures?.(answer) }), work);

type Figures<Rows> = { [Name in keyof Rows]?: (answer: any, sent: any) => MarkRecord };

/**
 * Some calls of the documents service, or of another one that answers alike. With the time of each goes 80, 140: about which document, of
 * which company; 93: how many have come, or how many bytes. `figures` has what else counts.
 */
export function documentsRemote<Rows extends Parameters<typeof restService>[1]>(
  rows: Rows,
  at = documentsServiceAddress,
  figures: Figures<Rows> = {},
) {
  const service = restService(at, rows, documentsServiceOptions);
  return mapValues(service as Record<string, any>, (call, name) => (...given: any[]) => {
    const [asked, sent] = given;
    const figuresOf = (answer?: any) => ({
      dimension80: asked?.id,
      dimension93: answer instanceof Blob ? answer.size : (answer?.rows ?? answer)?.length,
      dimension140: asked?.caid,
      ...figures[name]?.(answer, sent),
    });
    return timed(`Documents: ${name}`, () => call(...given), figuresOf);
  }) as typeof service;
}

/** By which names some answers know a request, and what it is called. */
interface OtherNames {
  request?: boolean;
  requestTitle?: string;
}
/** What it is called, with its extension and without: either may be left out. A request goes by its title. */
export function normalizedDocument<D extends DocumentRecord>({ request, requestTitle, ...document }: D & OtherNames): D {
  const { isRequest = request, reqTitle, fileName, fileExtension, id, ...sent }: Partial<DocumentRecord> = document;
  const title = requestTitle || reqTitle;
  const fullName = sent.fullName ?? sent.baseName ?? fileName ?? title ?? id;
  const extension = `.${fileExtension}`;
  const baseName = sent.baseName ?? (fullName?.endsWith(extension) ? fullName.slice(0, -extension.length) : fullName);
  const names = mapValues({ reqTitle: title, fullName, baseName }, (name) => name && withoutBidiControls(name));
  return { ...document, ...pickBy({ isRequest, ...names }, isNotNil) } as unknown as D;
}

/** Of what is always a PDF, whatever the service calls it. */
export const asPdf = (file: Blob): Blob => file.slice(0, file.size, 'application/pdf');

/** Each part as JSON of its own. */
export const formDataOf = (parts: Record<string, unknown>): FormData => new RecordForm(parts);

/** The answer to what the service has done although nobody could be told of it. Any other failure is thrown again. */
export function answerDespiteUntold(error: unknown): { content: any[] } {
  const { status, data, headers } = (error as RestOperationError).causedBy ?? {};
  const told = recordsWithStrings(data);
  const content = [told?.content ?? []].flat();
  if (status !== 424 || headers?.['x-virus-scan'] || content.length === 0) throw error;
  return { ...told, content };
}
