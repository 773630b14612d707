import type { DataError } from '@vandrel/core/data';
import {
  type ErrorType,
  type HttpFailure,
  RemoteOperationError,
  ValidationError,
} from '../errors/errors';
import type { ServerMessage, VandrelMessageGroup } from '../messages/messages';
import type { OperationResponse } from './definitions';

export interface RemoteReply {
  data?: unknown;
  messages?: ServerMessage[];
}

/**
 * Makes a property readable, but not enumerable. Errors are logged with all enumerable fields, and
 * responses contain names and pay.
 */
const notEnumerable = (value: unknown) => ({ value, writable: true, configurable: true });

const httpFailure = (
  status: number,
  data: unknown,
  headers: Record<string, string>,
  xhrStatus = 'complete',
) =>
  Object.defineProperties(
    { status, xhrStatus },
    { data: notEnumerable(data), headers: notEnumerable(headers) },
  ) as HttpFailure;

const messagesIn = (reply: RemoteReply | undefined): ServerMessage[] =>
  Array.isArray(reply?.messages) ? reply.messages.filter(Boolean) : [];
const statusesOf = ({ status, messageStatus }: ServerMessage) => [status, messageStatus];
const isCritical = (message: ServerMessage) => statusesOf(message).includes('CRITICAL_ERROR');
/**
 * Returns whether a message is an error. If one of its two status fields says "WARNING", it is only
 * a warning.
 */
const isError = (message: ServerMessage) =>
  !statusesOf(message).includes('WARNING') &&
  (statusesOf(message).includes('ERROR') || isCritical(message));

/** Adds the service's messages to an error, so that they are shown together with it. */
export const withMessages = (error: Error, messages: VandrelMessageGroup['messages']): Error =>
  messages.length > 0
    ? Object.defineProperty(error, 'messageGroup', notEnumerable({ messages }))
    : error;

/**
 * Returns a `ValidationError` if all errors are about the input, which the user can correct.
 * Otherwise returns a `RemoteOperationError`.
 */
function remoteError(text: string, answer: HttpFailure) {
  const messages = messagesIn(answer.data);
  const isAboutInput =
    [200, 400, 422].includes(answer.status) && messages.some(isError) && !messages.some(isCritical);
  return withMessages(
    new (isAboutInput ? ValidationError : RemoteOperationError)(text, { cause: answer }),
    messages,
  );
}

/**
 * Returns whether a response contains an error message. Services may refuse a request this way with
 * any HTTP status.
 */
export const refusesIn = (data: unknown): boolean =>
  messagesIn(data as RemoteReply | undefined).some(isError);

export function checkReply({ status, data, metadata }: OperationResponse): RemoteReply {
  if (typeof data !== 'object' || data === null)
    throw remoteError('The reply is not readable.', httpFailure(status, data, metadata));
  if (refusesIn(data))
    throw remoteError(
      'The service has refused the operation.',
      httpFailure(status, data, metadata),
    );
  return data;
}

/**
 * Creates a rejection handler that converts a failed response to an error. Other errors are
 * rethrown.
 */
const onAnswer = (errorOf: (text: string, answer: HttpFailure) => Error) => (reason: unknown) => {
  const { response, message = '' } = (reason ?? {}) as Partial<DataError>;
  if (!response) throw reason;
  throw errorOf(
    message,
    httpFailure(response.status, response.data, response.meta.headers, response.meta['failure']),
  );
};

export const failAsRemote = onAnswer(remoteError);

/**
 * Finds an address with the id of a record that may be deleted. Companies and people also have ids,
 * but are never deleted.
 */
const idOfRecord = /\/:(?!client|worker|employee|user)(\w+I|i)d\b/;

export const failAs = (Type: ErrorType, address = '') =>
  onAnswer((text, answer) => {
    Object.defineProperty(
      answer,
      'isOfRecord' satisfies keyof HttpFailure,
      notEnumerable(idOfRecord.test(address)),
    );
    return withMessages(new Type(text, { cause: answer }), messagesIn(answer.data));
  });
