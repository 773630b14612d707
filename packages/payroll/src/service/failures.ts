import {
  DataError,
  type HttpFailure,
  RemoteOperationError,
  RestOperationError,
  ValidationError,
} from '@vandrel/framework/errors';
import type { ServerMessage } from '@vandrel/framework/messages';
import { recordsIn } from './records-in';

const unreached: HttpFailure = { status: 0, data: undefined, headers: {}, xhrStatus: 'error' };

/**
 * The error for an invalid response. A network with its own sign-in page may respond instead of the
 * service, or the connection may break off in the middle.
 */
export const noAnswer = () =>
  new RestOperationError('No answer of the service.', { cause: unreached });

/**
 * Converts a failure to a `ValidationError` if the input is wrong, or else to a
 * `RemoteOperationError`. Both have the service's messages, and the rest of its response as
 * `result`.
 */
export function asPayrollError(failure: unknown): unknown {
  // A response that can't be read counts as no response.
  if (failure instanceof DataError || failure instanceof SyntaxError)
    return asPayrollError(noAnswer());
  if (!(failure instanceof RestOperationError)) return failure;
  const { message, causedBy } = failure;
  const messages = messagesOf(causedBy);
  const isAboutInput = [400, 409, 422].includes(causedBy.status) && messages.length > 0;
  const error = new (isAboutInput ? ValidationError : RemoteOperationError)(message, {
    cause: causedBy,
  });
  if (messages.length === 0) return error;
  // Not enumerable, because errors are tracked and the messages contain people's names.
  return Object.defineProperties(error, {
    messageGroup: { value: { messages }, writable: true },
    result: { value: recordsIn(causedBy.data?.data) },
  });
}

/**
 * Returns the service's messages. If it couldn't be reached, returns one that says so. After a
 * timeout, the service may still be working on the request.
 */
function messagesOf({ status, data, xhrStatus }: HttpFailure): ServerMessage[] {
  if (status > 0) return answerMessagesOf(data);
  const messageText =
    xhrStatus === 'timeout' ? 'qel.core.error.tooLong' : 'qel.core.error.notReached';
  return [{ messageId: 'saveNetworkError', messageText, messageStatus: 'ERROR' }];
}

/**
 * Returns the messages in a response. Leaves out "200 OK", which some services send as a message.
 */
export const answerMessagesOf = (
  answer: { messages?: ServerMessage[] | null } | undefined,
): ServerMessage[] =>
  Array.isArray(answer?.messages)
    ? answer.messages.filter((message) => message && !/^200\b/.test(message.messageId))
    : [];

/**
 * Use it in `catch`. Returns undefined if the user may not run the company's payroll, and throws
 * other failures again.
 */
export function undefinedIfForbidden(failure: unknown): undefined {
  if (failure instanceof RemoteOperationError && failure.causedBy?.status === 403) return undefined;
  throw failure;
}
