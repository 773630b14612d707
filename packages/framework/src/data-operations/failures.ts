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

const answered = (status: number, data: unknown, headers: Record<string, string>, xhrStatus = 'complete') =>
  Object.defineProperties({ status, xhrStatus }, { data: hidden(data), headers: hidden(headers) }) as HttpFailure;

const messagesIn = (reply: RemoteReply | undefined): ServerMessage[] =>
  Array.isArray(reply?.messages) ? reply.messages.filter(Boolean) : [];
const statusesOf = ({ status, messageStatus }: ServerMessage) => [status, messageStatus];
const isCritical = (message: ServerMessage) => statusesOf(message).includes('CRITICAL_ERROR');
/** What either field calls a warning is one. */
const isError = (message: ServerMessage) =>
  !statusesOf(message).includes('WARNING') && (statusesOf(message).includes('ERROR') || isCritical(message));

/** Whoever shows the failure shows these. */
export const withMessages = (error: Error, messages: VandrelMessageGroup['messages']): Error =>
  messages.length > 0 ? Object.defineProperty(error, 'messageGroup', hidden({ messages })) : error;

/** Messages that find fault with the input alone are the user's to mend. */
function remoteError(text: string, answer: HttpFailure) {
  const messages = messagesIn(answer.data);
  const isAboutInput = [200, 400, 422].includes(answer.status) && messages.some(isError) && !messages.some(isCritical);
  return withMessages(new (isAboutInput ? ValidationError : RemoteOperationError)(text, { cause: answer }), messages);
}

/** Services also refuse in their messages, whatever the status of the answer. */
export const refusesIn = (data: unknown): boolean => messagesIn(data as RemoteReply | undefined).some(isError);

export function checkReply({ status, data, metadata }: OperationResponse): RemoteReply {
  if (typeof data !== 'object' || data === null) throw remoteError('The reply is not readable.', answered(status, data, metadata));
  if (refusesIn(data)) throw remoteError('The service has refused the operation.', answered(status, data, metadata));
  return data;
}

/** Makes a rejection handler that turns an answer of the data layer into a failure; any other reason passes. */
const onAnswer = (errorOf: (text: string, answer: HttpFailure) => Error) => (reason: unknown) => {
  const { response, message = '' } = (reason ?? {}) as Partial<DataError>;
  if (!response) throw reason;
  throw errorOf(message, answered(response.status, response.data, response.meta.headers, response.meta['failure']));
};

export const failAsRemote = onAnswer(remoteError);

/** Companies and people have ids, too, but nobody deletes them. */
const idOfRecord = /\/:(?!client|worker|employee|user)(\w+I|i)d\b/;

export const failAs = (Type: ErrorType, address = '') =>
  onAnswer((text, answer) => {
    Object.defineProperty(answer, 'isOfRecord' satisfies keyof HttpFailure, hidden(idOfRecord.test(address)));
    return withMessages(new Type(text, { cause: answer }), messagesIn(answer.data));
  });
