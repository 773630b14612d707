import { inLanguage, withoutNulls } from '@vandrel/framework/answers';
import { dataOperationFactory, type OperationSettings, withMessages } from '@vandrel/framework/data-operations';
import { DataError, type RestOperationError } from '@vandrel/framework/errors';
import { fileIn } from '@vandrel/framework/file-answer';
import { VandrelMessage } from '@vandrel/framework/messages';
import { serviceBase } from '@vandrel/framework/page';
import { compact } from 'es-toolkit';
import type { Link, Linked } from './records';

const linkOf = (of: Linked | undefined, rel: string): Link | undefined => of?.links?.find((link) => link.rel === rel && link.href);

/** Whether a button is offered: the service gives no link to whoever may not. */
export const can = (of: Linked | undefined, rel: string): boolean => linkOf(of, rel) !== undefined;

/** Some answers come in an envelope, others as they are. */
export const unwrapped = <T extends object>(answer: T | { content: T }): T => ('content' in answer ? answer.content : answer);

interface LinkCall extends Pick<OperationSettings, 'tells'> {
  /** Begins with "/". */
  suffix?: string;
  method?: 'GET' | 'POST' | 'PATCH';
  params?: Record<string, unknown>;
  body?: unknown;
  headers?: Record<string, string>;
}
/** Both content and errors at once is normal: the recordkeeper reports what it could not do beside what it could. */
export interface PlanAnswer<T> {
  status: number;
  content: T | undefined;
  errors: { code: string; description?: string }[];
  links: Link[];
  /** Of the envelope, such as `confirmationNumber`. */
  metadata: Record<string, any>;
  headers: Record<string, string>;
}

/** Never at the host that an answer names. */
function placeOf({ href }: Link, suffix = '') {
  const { pathname, search } = new URL(href, location.origin);
  // Whom a company can ask, another service knows: its own path begins with its name.
  const ofOther = pathname.indexOf('/retirementquon-rem/');
  const url = pathname.slice(Math.max(0, ofOther)).replace(/\/$/, '') + suffix + search;
  return { baseUrl: serviceBase(ofOther < 0 ? 'retirement' : 'retirementquon'), url };
}

/** For whoever fetches it without us, as a phone does. */
export function addressOf(link: Link, suffix?: string): string {
  const { baseUrl, url } = placeOf(link, suffix);
  return baseUrl + url;
}

/** Without such a link the call fails, and nothing is sent. */
async function send(of: Linked | undefined, rel: string, call: LinkCall, responseType?: OperationSettings['responseType']) {
  const link = linkOf(of, rel);
  if (!link) throw new DataError(`There is no link “${rel}”.`);
  const { suffix = '', method = 'GET', params, body, headers, tells } = call;
  const all = { ...inLanguage.headers?.(), ...headers };
  try {
    return await dataOperationFactory({ tells, responseType, callType: 'rest', method, ...placeOf(link, suffix) })(params, body, all);
  } catch (error) {
    throw withReasons(error);
  }
}

const errorsIn = (error: unknown): readonly { code?: string; description?: string }[] => {
  const { errors } = ((error as RestOperationError | undefined)?.causedBy?.data ?? {}) as { errors?: unknown };
  return Array.isArray(errors) ? compact(errors) : [];
};

/** Why the service has refused it, where it says so in words. */
function withReasons(error: unknown): Error {
  const said = compact(errorsIn(error).map(({ description }) => description));
  return withMessages(
    error as Error,
    said.map((words) => new VandrelMessage(undefined, words, 'ERROR')),
  );
}

export async function ask<T>(of: Linked | undefined, rel: string, call: LinkCall = {}): Promise<PlanAnswer<T>> {
  const response = await send(of, rel, call);
  if (typeof response.data !== 'object' || response.data === null) throw new DataError('The service has not answered with a record.');
  const { content, errors = [], links = [], metadata = {} } = withoutNulls(response.data) as Partial<PlanAnswer<T>>;
  return { status: response.status, content, errors, links, metadata, headers: response.metadata as Record<string, string> };
}

/** Of the addresses that may answer with the record itself, in no envelope. */
export async function askForRecord<T extends object>(of: Linked | undefined, rel: string, call: LinkCall = {}): Promise<T> {
  const { data } = await send(of, rel, call);
  if (typeof data !== 'object' || data === null) throw new DataError('The service has not answered with a record.');
  return unwrapped(withoutNulls(data) as T);
}

/** With the name that the service gives it, if it does. */
export async function askForFile(of: Linked | undefined, rel: string, call: LinkCall = {}): Promise<ReturnType<typeof fileIn>> {
  const file = fileIn(await send(of, rel, call, 'blob'));
  if (file.blob.size === 0) throw new DataError('The file is empty.');
  return file;
}

/** By what the service calls its reasons for a refusal. */
export const codesIn = (error: unknown): string[] => compact(errorsIn(error).map(({ code }) => code));
