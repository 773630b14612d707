import {
  type AnswerPage,
  done,
  emptyIn,
  failureDataOf,
  inLanguage,
  mapAnswer,
  optionalRecord,
  page,
  record,
  recordWithEnvelope,
  rows,
} from '@vandrel/framework/answers';
import { recordIn, withoutContracts } from '@vandrel/framework/contracts';
import { dataOperationFactory, type OperationResponse, type OperationSettings, withMessages } from '@vandrel/framework/data-operations';
import { DataError } from '@vandrel/framework/errors';
import { fileIn } from '@vandrel/framework/file-answer';
import { VandrelMessage } from '@vandrel/framework/messages';
import { serviceBase } from '@vandrel/framework/page';
import { type CallDefinition, restService } from '@vandrel/framework/rest-service';
import { compact, isPlainObject, omit } from 'es-toolkit';
import { rels } from './codes';
import { type HiddenData, withoutHiddenData } from './pay-figures';
import type { Link, Linked } from './records';

const linkOf = (of: Linked | undefined, rel: string): Link | undefined => of?.links?.find((link) => link.rel === rel && link.href);

/** Whether a button is offered: the service gives no link to whoever may not. */
export const can = (of: Linked | undefined, rel: string): boolean => linkOf(of, rel) !== undefined;

type Method = 'GET' | 'POST' | 'PATCH';
interface LinkCall extends Pick<OperationSettings, 'tells'> {
  /** Begins with "/". */
  suffix?: string;
  method?: Method;
  params?: Record<string, unknown>;
  body?: unknown;
  headers?: Record<string, string>;
}
type Asked = [of: Linked | undefined, rel: string, call?: LinkCall];

/** Never at the host that an answer names. */
function placeOf({ href }: Link, suffix = '') {
  const { pathname, search } = new URL(href, location.origin);
  // Whom a company can ask, another service knows: its own path begins with its name.
  const ofOther = pathname.indexOf('/retirementquon-rem/');
  const url = pathname.slice(Math.max(0, ofOther)).replace(/\/$/, '') + suffix + search;
  return { baseUrl: serviceBase(ofOther < 0 ? 'retirement' : 'retirementquon'), url };
}

/** How the file behind a link is asked for, where the link says so. */
export const methodOf = ({ operations }: Link): Method | undefined => operations?.[0]?.operation.toUpperCase() as Method | undefined;

/** Of a site that isn’t the service’s, such as that of a fund’s own company. */
export const isElsewhere = ({ href }: Link): boolean => !/\/retirement(quon)?-rem\//.test(href);

/** For whoever fetches it without us, as a phone does. */
export function addressOf(link: Link, suffix?: string): string {
  const { baseUrl, url } = placeOf(link, suffix);
  return baseUrl + url;
}

interface Reason {
  code?: string;
  description?: string;
}
/** A refusal names them, and so does an answer that brings nothing else. */
const errorsIn = (error: any): Reason[] => [failureDataOf<{ errors: Reason[] }>(error).errors ?? error?.errors ?? []].flat();

/** Why the service has refused it, where it says so in words. */
function withReasons(error: unknown): Error {
  const said = compact(errorsIn(error).map(({ description }) => description));
  return withMessages(
    error as Error,
    said.map((words) => new VandrelMessage(undefined, words, 'ERROR')),
  );
}
/** By what the service calls its reasons for a refusal. */
export const codesIn = (error: unknown): string[] => compact(errorsIn(error).map(({ code }) => code));

/** Without such a link the call fails, and nothing is sent. */
async function send<T>(
  [of, rel, call = {}]: Asked,
  read: (response: OperationResponse) => T,
  responseType?: OperationSettings['responseType'],
): Promise<T> {
  const link = linkOf(of, rel);
  if (!link) throw new DataError(`There is no link “${rel}”.`);
  const { suffix = '', method = 'GET', params, body, headers, tells } = call;
  const all = { ...inLanguage.headers?.(), ...headers };
  const run = dataOperationFactory({ tells, responseType, callType: 'rest', method, ...placeOf(link, suffix) });
  try {
    return read(await run(params, body, all));
  } catch (error) {
    throw withReasons(error);
  }
}

/** Both at once is normal: the recordkeeper reports what it could not do beside what it could. */
export interface PlanAnswer<T> {
  content: T | undefined;
  errors: Reason[];
}

/** Not every service leaves out what somebody may not see. Whoever sends a payroll to the plan has entered what is in it. */
const hiddenIn = ([of, rel]: Asked): readonly HiddenData[] => (of?.hidden ?? []).filter((one) => one !== 'pay' || rel !== rels.import);

const behindLink: CallDefinition<(...asked: Asked) => Promise<any>> =
  ({ read }) =>
  (...asked) =>
    send(asked, (response) => {
      const answer = read!(response);
      // Those of a record may stand beside it.
      const links = recordIn(response.data)?.['links'];
      return withoutHiddenData(links && isPlainObject(answer) ? { links: withoutContracts(links), ...answer } : answer, hiddenIn(asked));
    });

const withErrors: typeof behindLink = ({ read, ...service }) =>
  behindLink({
    ...service,
    read(response): PlanAnswer<unknown> {
      const answer = recordIn(response.data);
      const errors = withoutContracts<Reason[] | undefined>(answer?.['errors']) ?? [];
      return { content: read!(answer ? { ...response, data: omit(answer, ['errors']) } : response) ?? emptyIn(response), errors };
    },
  });

interface Ask {
  record<T>(...asked: Asked): Promise<T>;
  maybe<T>(...asked: Asked): Promise<T | undefined>;
  rows<T>(...asked: Asked): Promise<T[]>;
  page<T>(...asked: Asked): Promise<AnswerPage<T>>;
  done(...asked: Asked): Promise<unknown>;
  withErrors<T>(...asked: Asked): Promise<PlanAnswer<T>>;
  /** What a change has brought, if the service tells. What it confirms, such as a `confirmationNumber`, may stand beside the record. */
  saved<T>(...asked: Asked): Promise<Partial<T>>;
}
/** Asks the service behind a link, as `answers` reads others: `ask.rows<Loan>(company, rels.loans)`. */
export const ask: Ask = restService('retirement', {
  record: record(behindLink),
  maybe: optionalRecord(behindLink),
  rows: rows(behindLink),
  page: page(behindLink),
  done: done(behindLink),
  withErrors: optionalRecord(withErrors),
  saved: mapAnswer(recordWithEnvelope(behindLink), ({ metadata, ...stored }) => ({ ...metadata, ...stored })),
});

/** With the name that the service gives it, if it does. */
export const askForFile = (...asked: Asked): Promise<ReturnType<typeof fileIn>> =>
  send(
    asked,
    (response) => {
      const file = fileIn(response);
      if (file.blob.size === 0) throw new DataError('The file is empty.');
      return file;
    },
    'blob',
  );
