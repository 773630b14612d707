import {
  type AnswerPage,
  done,
  emptyIn,
  failureDataOf,
  mapAnswer,
  optionalRecord,
  page,
  record,
  recordWithEnvelope,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { asRecord, withoutContracts } from '@vandrel/framework/contracts';
import {
  dataOperationFactory,
  type OperationResponse,
  type OperationSettings,
  withMessages,
} from '@vandrel/framework/data-operations';
import { DataError } from '@vandrel/framework/errors';
import { fileIn } from '@vandrel/framework/file-answer';
import { VandrelMessage } from '@vandrel/framework/messages';
import { serviceBase } from '@vandrel/framework/page';
import { type CallDefinition, restService } from '@vandrel/framework/rest-service';
import { compact, isPlainObject, omit } from 'es-toolkit';
import { rels } from './codes';
import { type HiddenData, withoutHiddenData } from './pay-figures';
import type { Link, Linked } from './records';

const linkOf = (record: Linked | undefined, rel: string): Link | undefined =>
  record?.links?.find((link) => link.rel === rel && link.href);

/**
 * Returns true if the record has this link. The service only sends links for what the user may do.
 */
export const can = (record: Linked | undefined, rel: string): boolean =>
  linkOf(record, rel) !== undefined;

type Method = 'GET' | 'POST' | 'PATCH';
interface LinkCall extends Pick<OperationSettings, 'tells'> {
  /** Starts with "/". */
  suffix?: string;
  method?: Method;
  params?: Record<string, unknown>;
  body?: unknown;
  headers?: Record<string, string>;
}
/** The record with the link, the name of the link, and what to send. */
type LinkRequest = [record: Linked | undefined, rel: string, call?: LinkCall];

/**
 * Returns the address behind a link. The host in the link is ignored, so that requests only go to
 * the portal's own services.
 */
function requestAddressOf({ href }: Link, suffix = '') {
  const { pathname, search } = new URL(href, location.origin);
  // Contacts come from another service. The path in its links has the name of that service.
  const contactsStart = pathname.indexOf('/retirementquon-rem/');
  const isContacts = contactsStart >= 0;
  const path = isContacts ? pathname.slice(contactsStart) : pathname;
  return {
    baseUrl: serviceBase(isContacts ? 'retirementquon' : 'retirement'),
    url: path.replace(/\/$/, '') + suffix + search,
  };
}

/** Returns the HTTP method of a link. Undefined if the link doesn't name one. */
export const methodOf = ({ operations }: Link): Method | undefined =>
  operations?.[0]?.operation.toUpperCase() as Method | undefined;

/** True if the link leads to another website, such as that of a fund's company. */
export const isElsewhere = ({ href }: Link): boolean => !/\/retirement(quon)?-rem\//.test(href);

/** Returns the full address of a link. The mobile app needs it to download files itself. */
export function addressOf(link: Link, suffix?: string): string {
  const { baseUrl, url } = requestAddressOf(link, suffix);
  return baseUrl + url;
}

interface Reason {
  code?: string;
  description?: string;
}
/**
 * Returns the service's errors. They are in the response of a failed request, or in a successful
 * response without content.
 */
const errorsIn = (error: any): Reason[] =>
  [failureDataOf<{ errors: Reason[] }>(error).errors ?? error?.errors ?? []].flat();

/** Adds the service's explanations to the error, if there are any. */
function withReasons(error: unknown): Error {
  const descriptions = compact(errorsIn(error).map(({ description }) => description));
  const messages = descriptions.map(
    (description) => new VandrelMessage(undefined, description, 'ERROR'),
  );
  return withMessages(error as Error, messages);
}
/** Returns the service's codes for an error. */
export const codesIn = (error: unknown): string[] =>
  compact(errorsIn(error).map(({ code }) => code));

/**
 * Sends a request to the address behind a link. Rejects without sending anything if there is no
 * such link.
 */
async function send<T>(
  [record, rel, call = {}]: LinkRequest,
  read: (response: OperationResponse) => T,
  responseType?: OperationSettings['responseType'],
): Promise<T> {
  const link = linkOf(record, rel);
  if (!link) throw new DataError(`There is no link “${rel}”.`);
  const { suffix = '', method = 'GET', params, body, headers, tells } = call;
  const run = dataOperationFactory({
    tells,
    responseType,
    callType: 'rest',
    method,
    ...requestAddressOf(link, suffix),
  });
  try {
    const response = await run(params, body, { ...textsInUserLanguage.headers?.(), ...headers });
    return read(response);
  } catch (error) {
    throw withReasons(error);
  }
}

/**
 * A response can have both content and errors. The recordkeeper returns what it has, and reports
 * what is missing.
 */
export interface PlanAnswer<T> {
  content: T | undefined;
  errors: Reason[];
}

/**
 * Returns the kinds of data to remove from a response, as some services don't hide them. Pay stays
 * visible in payroll imports, as the user has entered it.
 */
function hiddenDataFor([record, rel]: LinkRequest): readonly HiddenData[] {
  const { hidden = [] } = record ?? {};
  return rel === rels.import ? hidden.filter((kind) => kind !== 'pay') : hidden;
}

/** A call to the address behind a link, instead of a fixed address. */
const behindLink: CallDefinition<(...request: LinkRequest) => Promise<any>> =
  ({ read }) =>
  (...request) =>
    send(request, (response) => {
      const answer = read!(response);
      // In some responses, the links are next to the record instead of in it.
      const links = asRecord(response.data)?.['links'];
      const answerWithLinks =
        links && isPlainObject(answer) ? { links: withoutContracts(links), ...answer } : answer;
      return withoutHiddenData(answerWithLinks, hiddenDataFor(request));
    });

const withErrors: typeof behindLink = ({ read, ...service }) =>
  behindLink({
    ...service,
    read(response): PlanAnswer<unknown> {
      const data = asRecord(response.data);
      const errors = withoutContracts<Reason[] | undefined>(data?.['errors']) ?? [];
      const withoutErrors = data ? { ...response, data: omit(data, ['errors']) } : response;
      return { content: read!(withoutErrors) ?? emptyIn(response), errors };
    },
  });

interface Ask {
  record<T>(...request: LinkRequest): Promise<T>;
  maybe<T>(...request: LinkRequest): Promise<T | undefined>;
  rows<T>(...request: LinkRequest): Promise<T[]>;
  page<T>(...request: LinkRequest): Promise<AnswerPage<T>>;
  done(...request: LinkRequest): Promise<unknown>;
  withErrors<T>(...request: LinkRequest): Promise<PlanAnswer<T>>;
  /**
   * Returns the saved record, if the service sends it. Values from `metadata`, such as a
   * `confirmationNumber`, are added to it.
   */
  saved<T>(...request: LinkRequest): Promise<Partial<T>>;
}
/**
 * Sends requests to the addresses behind links. For example, `ask.rows<Loan>(company, rels.loans)`
 * loads a list.
 */
export const ask: Ask = restService('retirement', {
  record: record(behindLink),
  maybe: optionalRecord(behindLink),
  rows: rows(behindLink),
  page: page(behindLink),
  done: done(behindLink),
  withErrors: optionalRecord(withErrors),
  saved: mapAnswer(recordWithEnvelope(behindLink), ({ metadata, ...record }) => ({
    ...metadata,
    ...record,
  })),
});

/** Loads a file, with the name from the service if there is one. */
export const askForFile = (...request: LinkRequest): Promise<ReturnType<typeof fileIn>> =>
  send(
    request,
    (response) => {
      const file = fileIn(response);
      if (file.blob.size === 0) throw new DataError('The file is empty.');
      return file;
    },
    'blob',
  );
