import type { DataError } from '@vandrel/core/data';
import { type ErrorType, type HttpFailure, RemoteOperationError, ValidationError } from '../errors/errors';
import type { ServerMessage, VandrelMessageGroup } from '../messages/messages';
import type { OperationResponse } from './definitions';

export interface RemoteReply {
  data?: unknown;
  messages?: ServerMessage[];
}

/** Errors are tracked field by field, and answers hold names and pay: what is hidden can be read, but not listed. */
const hidden = (value: unknown) => ({ value, writable: true, configurable: true });

const cause = (status: number, data: unknown, headers: Record<string, string>, failure?: string) =>
  Object.defineProperties({ status, xhrStatus: failure ?? 'complete' }, { data: hidden(data), headers: hidden(headers) }) as HttpFailure;

/** Companies and people have ids, too, but nobody deletes them. */
const idOfRecord = /\/:(?!client|worker|employee|user)(\w+I|i)d\b/;

/** Makes a rejection handler that turns an answer of the data layer into a failure; any other reason passes. */
const onAnswer = (makeError: (message: string, cause: HttpFailure) => Error) => (reason: unknown) => {
  const { response, message } = (reason ?? {}) as Partial<DataError>;
  if (!response) throw reason;
  throw makeError(message ?? '', cause(response.status, response.data, response.meta.headers, response.meta['failure']));
};

export const failAs = (Type: ErrorType, address = '') =>
  onAnswer((message, cause) => {
    Object.defineProperty(cause, 'isOfRecord' satisfies keyof HttpFailure, hidden(idOfRecord.test(address)));
    return withMessages(new Type(message, { cause }), messagesIn(cause.data));
  });
export const failAsRemote = onAnswer(remoteError);

/** A remote service also refuses in its messages, whatever the status of the answer. */
export function replyIn({ status, data, metadata }: OperationResponse): RemoteReply {
  if (typeof data !== 'object' || data === null) throw remoteError('The reply is not readable.', cause(status, data, metadata));
  if (messagesIn(data).some(isError)) throw remoteError('The service has refused the operation.', cause(status, data, metadata));
  return data;
}

/** Messages that find fault with the input alone are the user's to mend. */
function remoteError(text: string, cause: HttpFailure) {
  const messages = messagesIn(cause.data);
  const isAboutInput = [200, 400, 422].includes(cause.status) && messages.some(isError) && !messages.some(isCritical);
  return withMessages(new (isAboutInput ? ValidationError : RemoteOperationError)(text, { cause }), messages);
}

/** Whoever shows the failure shows these. */
export const withMessages = (error: Error, messages: VandrelMessageGroup['messages']): Error =>
  messages.length > 0 ? Object.defineProperty(error, 'messageGroup', hidden({ messages })) : error;

const messagesIn = (reply: RemoteReply | undefined): ServerMessage[] =>
  Array.isArray(reply?.messages) ? reply.messages.filter(Boolean) : [];
const statusesOf = ({ status, messageStatus }: ServerMessage) => [status, messageStatus];
const isCritical = (message: ServerMessage) => statusesOf(message).includes('CRITICAL_ERROR');
/** What either field calls a warning is one. */
const isError = (message: ServerMessage) =>
  !statusesOf(message).includes('WARNING') && (statusesOf(message).includes('ERROR') || isCritical(message));
