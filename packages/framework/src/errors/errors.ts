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
 * The base class of all errors of the portal. It has a name that callers can compare, a severity,
 * and details that help to understand the error. The members of `meta` become its fields. Errors
 * are logged, so `meta` must not contain anything secret.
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
  /**
   * True if the request was about a single record or a part of it. Such a record may have been
   * deleted, unlike a list or a screen.
   */
  isOfRecord?: boolean;
}

// The names are set explicitly, because callers compare them and the build shortens the names of
// classes.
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
  /**
   * True if the service refused because of the user's role. Not every service uses the status 403
   * for that.
   */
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
/** The user has cancelled an action. The error stops what was running, and is never shown. */
export class UserCancellationError extends PortalError {
  override name = 'UserCancellationError';
  constructor(message?: string, meta?: ErrorMeta) {
    super(message, { severity: 'NONE', ...meta });
  }
}

/**
 * Creates the error for invalid input or a refused action. It is shown above the fields, and isn't
 * logged. Pass a translation key or a text with the values for its placeholders, or existing
 * messages.
 *
 *     if (end < start) throw objection('payroll.payees.period.order');
 */
export function objection(
  content: string | AnyMessage | readonly (string | AnyMessage)[],
  ...args: (string | number)[]
): ValidationError {
  const messageWith = (text: string) =>
    new VandrelMessage(undefined, text, 'ERROR', [], undefined, args.map(String));
  const messages = [content]
    .flat()
    .map((one) => (typeof one === 'string' ? messageWith(one) : one));
  return new ValidationError('Something else has to be entered.', {
    severity: 'NONE',
    messageGroup: { messages },
  });
}

export const namedError = (name: string, message: string, meta?: ErrorMeta) =>
  new PortalError(message, { ...meta, name });

export type ErrorType<E extends PortalError = PortalError> = new (
  message?: string,
  meta?: ErrorMeta,
) => E;

/**
 * Creates a rejection handler for one kind of error, given by its class or name. Other errors are
 * rethrown.
 */
export function onError<E extends PortalError, R>(
  type: ErrorType<E>,
  handle: (error: E) => R | PromiseLike<R>,
): (reason: unknown) => Promise<R>;
export function onError<R>(
  name: string,
  handle: (error: PortalError) => R | PromiseLike<R>,
): (reason: unknown) => Promise<R>;
export function onError(kind: ErrorType | string, handle: (error: any) => unknown) {
  return async (reason: unknown) => {
    const fits =
      typeof kind === 'string'
        ? (reason as Error | undefined)?.name === kind
        : reason instanceof kind;
    if (!fits) throw reason;
    return handle(reason);
  };
}

/**
 * Creates a rejection handler that wraps the error in a new one. The severity stays the same,
 * unless `meta` sets another.
 */
export function rethrowAs(
  kind: ErrorType | string,
  message: string,
  meta?: ErrorMeta,
): (reason: unknown) => never {
  return (reason) => {
    const severity = (reason as PortalError | undefined)?.severity;
    const details = { cause: reason, ...(severity && { severity }), ...meta };
    throw typeof kind === 'string'
      ? namedError(kind, message, details)
      : new kind(message, details);
  };
}

const logger = Logger.get('vandrel.errors');

/**
 * Creates a rejection handler that only logs the error. Use it for failures that don't matter to
 * the caller.
 */
export function logAndSwallow(message: string): (reason: unknown) => undefined {
  return (reason) => void logger.warn(message, reason);
}

/** Rejects if `work` takes longer than `ms` milliseconds. The work itself continues. */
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

/** Returns the response behind an error, even if the error was wrapped in others. */
function answerOf(error: unknown): HttpFailure | undefined {
  if (!(error instanceof RestOperationError || error instanceof RemoteOperationError))
    return undefined;
  return error.causedBy?.status === undefined ? answerOf(error.causedBy) : error.causedBy;
}

export const httpStatusOf = (error: unknown): number | undefined => answerOf(error)?.status;

/** Returns whether the missing record may have existed before, and was deleted. */
export const mayBeDeleted = (error: unknown): boolean => answerOf(error)?.isOfRecord === true;

/**
 * Returns whether the service itself has refused the request, by its status or with a message.
 * After any other failure, such as a lost connection or a gateway timeout, the service may have
 * processed the request all the same.
 */
export const isRefusal = (error: unknown): boolean => {
  const { status = 0 } = (error as RemoteOperationError).causedBy ?? {};
  return error instanceof ValidationError || (status >= 400 && status < 500 && status !== 408);
};

/**
 * Returns whether the service or the requested record doesn't exist. The status doesn't tell which
 * of them. A retry would have the same result.
 */
export const isMissing = (error: unknown): boolean =>
  [404, 405, 410, 501].includes(httpStatusOf(error) ?? 0);

/**
 * Returns the reason for a refusal without a message. `qel.core.error.` has a header and a text for
 * each reason.
 */
export function refusalReasonOf(error: unknown): 'missing' | 'notAllowed' | 'refused' | undefined {
  if (isMissing(error)) return 'missing';
  const status = httpStatusOf(error) ?? 0;
  if (status === 403 || (error instanceof ValidationError && error.isNotAllowed))
    return 'notAllowed';
  return [400, 422].includes(status) ? 'refused' : undefined;
}

/**
 * Returns whether an error is only a cancellation, such as a refusal by the user or a search that
 * was given up.
 */
export const isQuiet = (reason: unknown) =>
  (reason as PortalError | undefined)?.severity === 'NONE';

/**
 * Returns whether to show an error to the user. Cancellations aren't shown. Errors made with
 * `objection` have the same severity as cancellations, but contain a message to show.
 */
export const mustBeShown = (reason: unknown) =>
  !isQuiet(reason) || Boolean((reason as RemoteOperationError).messageGroup);
