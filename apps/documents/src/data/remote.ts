import { withoutBidiControls } from '@vandrel/core/fill';
import { textsInUserLanguage } from '@vandrel/framework/answers';
import { asRecord, withoutContracts } from '@vandrel/framework/contracts';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { DataError, type RestOperationError } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import {
  type CallDefinition,
  type IdToString,
  restService,
  type ServiceOptions,
} from '@vandrel/framework/rest-service';
import type { MarkRecord } from '@vandrel/framework/tracking';
import { RecordForm } from '@vandrel/framework/transfer';
import { isEqual, isNotNil, isPlainObject, mapValues, pickBy } from 'es-toolkit';
import type { DocumentRecord } from './records';

export const documentsServiceAddress = 'quon.docmanagement.remote.url';

/**
 * Throws if a successful response contains an error. That includes JSON in place of a file, as no
 * document has this type.
 */
function check({ data, metadata }: OperationResponse): void {
  const type = metadata['content-type'] ?? '';
  // An HTML page is probably a sign-in page, so the request hasn't reached the service.
  if (/^text\/html\b/i.test(type)) throw new DataError('A page has come in place of an answer.');
  if (data instanceof Blob && /^application\/json\b/i.test(type))
    throw new DataError('No file has come.', { type });
  if (errorsIn(data)?.length) throw refusal(data);
}
const errorsIn = (data: unknown) => asRecord(data)?.['errors'] as unknown[] | undefined;
const refusal = (data: unknown) =>
  new DataError('The documents service refused.', { errors: errorsIn(data) });

/** Returns a function that adds a check of the response's data to a call. */
const withDataCheck =
  (checkData: (data: unknown) => void) =>
  <Call>(row: CallDefinition<Call>): CallDefinition<Call> =>
  (service) =>
    row({
      ...service,
      check(response) {
        check(response);
        checkData(response.data);
      },
    });
/** For calls where the member `errors` means a refusal, even if it is empty. */
export const requireNoErrors = withDataCheck((data) => {
  if (errorsIn(data)) throw refusal(data);
});
/**
 * For calls that store something. An empty record as response doesn't confirm that it was stored.
 */
export const requireStoredRecord = withDataCheck((data) => {
  if (isEqual(data, {}))
    throw new DataError('The documents service has not said that it is stored.');
});

const isId = (name: string) =>
  /^id$|Id$|[eE]ntityKey$|^(caid|weid|category|reqParent|sharedGroups|sharedWorkers)$/.test(name);
const isMoment = (name: string) => /(Date|On)$/.test(name);
/** `name` is the name of the member that contains the value. */
function withStrings(value: unknown, idToString: IdToString, name = ''): unknown {
  if (Array.isArray(value)) return value.map((entry) => withStrings(entry, idToString, name));
  if (isPlainObject(value))
    return mapValues(value, (member, key) => withStrings(member, idToString, String(key)));
  if (typeof value === 'number' && isMoment(name)) return new Date(value).toISOString();
  const canBeId = typeof value === 'number' || typeof value === 'string';
  return canBeId && isId(name) ? idToString(name, value) : value;
}
/**
 * Converts numeric ids and timestamps to strings, as some versions of the service send numbers. Ids
 * have to be strings, because the values of choices are strings.
 */
export const recordsWithStrings = (
  data: unknown,
  idToString: IdToString = (_, value) => `${value}`,
): any => withStrings(withoutContracts(data), idToString);

export const documentsServiceOptions: ServiceOptions = {
  ...textsInUserLanguage,
  check,
  records: recordsWithStrings,
};
/** The dimensions for measured durations. `variable` tells the durations of documents apart. */
export const measureDimensions = (name: string) => ({
  category: 'Critical Transaction',
  label: 'Performance',
  variable: name,
});

/**
 * Measures how long the work takes, and sends that to analytics. `figures` returns the amount of
 * data.
 */
export const timed = <T>(
  name: string,
  work: () => PromiseLike<T> | T,
  figures?: (answer?: T) => MarkRecord,
): Promise<T> =>
  measured(name, (answer) => ({ ...measureDimensions(name), ...figures?.(answer) }), work);

type Figures<Calls> = { [Name in keyof Calls]?: (answer: any, body: any) => MarkRecord };

/**
 * Defines calls of the documents service, or of another service with the same response format. The
 * duration of each call is sent to analytics, with the document's id (80), the company (140), and
 * the number of rows or bytes (93). `figures` adds more dimensions.
 */
export function documentsRemote<Calls extends Parameters<typeof restService>[1]>(
  calls: Calls,
  serviceAddress = documentsServiceAddress,
  figures: Figures<Calls> = {},
) {
  const service = restService(serviceAddress, calls, documentsServiceOptions);
  return mapValues(service as Record<string, any>, (call, name) => (...args: any[]) => {
    const [params, body] = args;
    const figuresOf = (answer?: any) => ({
      dimension80: params?.id,
      dimension93: answer instanceof Blob ? answer.size : (answer?.rows ?? answer)?.length,
      dimension140: params?.caid,
      ...figures[name]?.(answer, body),
    });
    return timed(`Documents: ${name}`, () => call(...args), figuresOf);
  }) as typeof service;
}

/** Other member names that some responses use for a request and its title. */
interface OtherNames {
  request?: boolean;
  requestTitle?: string;
}
/**
 * Returns the document with the same members for all versions of the service. It always has a name
 * with the extension and one without, as the service may leave out either. A request is named by
 * its title.
 */
export function normalizedDocument<D extends DocumentRecord>({
  request,
  requestTitle,
  ...document
}: D & OtherNames): D {
  const {
    isRequest = request,
    reqTitle,
    fileName,
    fileExtension,
    id,
    ...sent
  }: Partial<DocumentRecord> = document;
  const title = requestTitle || reqTitle;
  const fullName = sent.fullName ?? sent.baseName ?? fileName ?? title ?? id;
  const extension = `.${fileExtension}`;
  const baseName =
    sent.baseName ??
    (fullName?.endsWith(extension) ? fullName.slice(0, -extension.length) : fullName);
  const names = mapValues(
    { reqTitle: title, fullName, baseName },
    (name) => name && withoutBidiControls(name),
  );
  return { ...document, ...pickBy({ isRequest, ...names }, isNotNil) } as unknown as D;
}

/** Returns the file with the type of a PDF. The service may send another type. */
export const asPdf = (file: Blob): Blob => file.slice(0, file.size, 'application/pdf');

/** Returns form data in which each part is JSON. */
export const formDataOf = (parts: Record<string, unknown>): FormData => new RecordForm(parts);

const savedButNobodyNotified = 424;

/**
 * Returns the response if the change was saved, but nobody could be notified. Throws all other
 * errors again.
 */
export function answerIfOnlyNotificationFailed(error: unknown): { content: any[] } {
  const { status, data, headers } = (error as RestOperationError).causedBy ?? {};
  const answer = recordsWithStrings(data);
  const content = [answer?.content ?? []].flat();
  const isSaved = status === savedButNobodyNotified && content.length > 0;
  if (!isSaved || headers?.['x-virus-scan']) throw error;
  return { ...answer, content };
}
