import type { Severity } from '@vandrel/core/errors';
import { Logger } from '../logger/logger';
import { type AnyMessage, VandrelMessage, type VandrelMessageGroup } from '../messages/messages';

export type { Severity };

export interface ErrorMeta {
  severity?: Severity;
  cause?: unknown;
  [field: string]: unknown;
}

/**
 * An error with a name that callers compare, a severity, and whatever helps the person who reads it.
 * Members of `meta` become its fields, and errors are tracked: nothing secret goes in.
 */
export class PortalError extends Error {
  override name = 'PortalError';
  severity: Severity = 'ERROR';
  causedBy?: unknown;
  [field: string]: unknown;

  constructor(message = '', { cause, ...meta }: ErrorMeta = {}) {
    super(message);
    if (cause !== undefined) this.causedBy = cause;
    Object.assign(this, meta);
  }
}

export interface HttpFailure {
  status: number;
  data: any;
  headers: Record<string, string>;
  xhrStatus: 'complete' | 'error' | 'timeout' | 'abort';
  /** It was about a single record, or what belongs to one: that may have been deleted, which no list and no screen ever is. */
  isOfRecord?: boolean;
}

// Names are stated: the build shortens class names, and callers compare them.
export class RestOperationError extends PortalError {
  override name = 'RestOperationError';
  declare causedBy: HttpFailure;
}
export class RemoteOperationError extends PortalError {
  override name = 'RemoteOperationError';
  declare causedBy?: HttpFailure;
  declare messageGroup?: VandrelMessageGroup;
}
export class ValidationError extends PortalError {
  override name = 'ValidationError';
  declare messageGroup?: VandrelMessageGroup;
  /** The user’s role is why. Not every service says so by its status. */
  declare isNotAllowed?: boolean;
}
export class NativeError extends PortalError {
  override name = 'NativeError';
  declare code: string;
}
export class IllegalArgumentError extends PortalError {
  override name = 'IllegalArgumentError';
}
export class DataError extends PortalError {
  override name = 'DataError';
}
export class TimeoutError extends PortalError {
  override name = 'TimeoutError';
}
export class InvocationError extends PortalError {
  override name = 'InvocationError';
}
export class HttpError extends PortalError {
  override name = 'HttpError';
}
/** The user said no: cancels whatever was going on, and is never shown. */
export class UserCancellationError extends PortalError {
  override name = 'UserCancellationError';
  constructor(message?: string, meta?: ErrorMeta) {
    super(message, { severity: 'NONE', ...meta });
  }
}

/**
 * What there is against something that was entered or asked for: thrown by whatever saves it, it shows above the fields, and is not
 * tracked. As a key or a ready text with what stands in its placeholders, or as messages that are there already.
 *
 *     if (end < start) throw objection('payroll.payees.period.order');
 */
export function objection(said: string | AnyMessage | readonly (string | AnyMessage)[], ...args: (string | number)[]): ValidationError {
  const say = (text: string) => new VandrelMessage(undefined, text, 'ERROR', [], undefined, args.map(String));
  const messages = [said].flat().map((one) => (typeof one === 'string' ? say(one) : one));
  return new ValidationError('Something else has to be entered.', { severity: 'NONE', messageGroup: { messages } });
}

export const namedError = (name: string, message: string, meta?: ErrorMeta) => new PortalError(message, { ...meta, name });

export type ErrorType<E extends PortalError = PortalError> = new (message?: string, meta?: ErrorMeta) => E;

/** A rejection handler for one kind of error, by type or name; any other is thrown on. */
export function onError<E extends PortalError, R>(
  type: ErrorType<E>,
  handle: (error: E) => R | PromiseLike<R>,
): (reason: unknown) => Promise<R>;
export function onError<R>(name: string, handle: (error: PortalError) => R | PromiseLike<R>): (reason: unknown) => Promise<R>;
export function onError(kind: ErrorType | string, handle: (error: any) => unknown) {
  return async (reason: unknown) => {
    const fits = typeof kind === 'string' ? (reason as Error | undefined)?.name === kind : reason instanceof kind;
    if (!fits) throw reason;
    return handle(reason);
  };
}

/** A rejection handler that wraps what it caught. The severity stays, unless `meta` gives another. */
export function rethrowAs(kind: ErrorType | string, message: string, meta?: ErrorMeta): (reason: unknown) => never {
  return (reason) => {
    const severity = (reason as PortalError | undefined)?.severity;
    const all = { cause: reason, ...(severity && { severity }), ...meta };
    throw typeof kind === 'string' ? namedError(kind, message, all) : new kind(message, all);
  };
}

const logger = Logger.get('vandrel.errors');

/** A rejection handler for what does not matter to whoever asked for it. */
export function logAndSwallow(message: string): (reason: unknown) => undefined {
  return (reason) => void logger.warn(message, reason);
}

/** Rejects when `work` takes longer than `ms`. The work itself goes on. */
export function withTimeout<T>(
  work: PromiseLike<T>,
  ms: number,
  error: Error = new TimeoutError(`No answer within ${ms} ms.`),
): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(reject, ms, error);
    work.then(resolve, reject).then(() => clearTimeout(timer));
  });
}

/** What a service has answered, also behind what a failure has been rethrown as. */
function answerOf(error: unknown): HttpFailure | undefined {
  if (!(error instanceof RestOperationError || error instanceof RemoteOperationError)) return undefined;
  return error.causedBy?.status === undefined ? answerOf(error.causedBy) : error.causedBy;
}

/** The HTTP status with which a service has failed or refused, if it was that. */
export const httpStatusOf = (error: unknown): number | undefined => answerOf(error)?.status;

/** Whether what is missing may have been there once. */
export const mayBeDeleted = (error: unknown): boolean => answerOf(error)?.isOfRecord === true;

/**
 * The service itself has refused it, by its status or with a message in an answer. After a lost connection or a gateway's timeout
 * it may have arrived all the same.
 */
export const isRefusal = (error: unknown): boolean => {
  const { status = 0 } = (error as RemoteOperationError).causedBy ?? {};
  return error instanceof ValidationError || (status >= 400 && status < 500 && status !== 408);
};

/** The firm has no such service, or what it was asked about has gone: which of them, nobody can tell. Another try brings the same. */
export const isMissing = (error: unknown): boolean => [404, 405, 410, 501].includes(httpStatusOf(error) ?? 0);

/** Why a service that has not said a word has refused: `qel.core.error.` has a header and a text for each. */
export function refusalReasonOf(error: unknown): 'missing' | 'notAllowed' | 'refused' | undefined {
  if (isMissing(error)) return 'missing';
  const status = httpStatusOf(error) ?? 0;
  if (status === 403 || (error instanceof ValidationError && error.isNotAllowed)) return 'notAllowed';
  return [400, 422].includes(status) ? 'refused' : undefined;
}

/** True for what cancels quietly: a refusal, a search that was given up. */
export const isQuiet = (reason: unknown) => (reason as PortalError | undefined)?.severity === 'NONE';

/** Whether the user has to hear of it: not of what they have cancelled. A refusal of our own is quiet, too, but has something to say. */
export const mustBeTold = (reason: unknown) => !isQuiet(reason) || Boolean((reason as RemoteOperationError).messageGroup);
