import { DataError, type HttpFailure, RemoteOperationError, RestOperationError, ValidationError } from '@vandrel/framework/errors';
import type { ServerMessage } from '@vandrel/framework/messages';
import { recordsIn } from './records-in';

const unreached: HttpFailure = { status: 0, data: undefined, headers: {}, xhrStatus: 'error' };

/** A network that wants its own sign-in first answers in the service's place, and a connection that breaks off leaves half an answer. */
export const noAnswer = () => new RestOperationError('No answer of the service.', { cause: unreached });

/**
 * A `ValidationError` when the input is at fault, else a `RemoteOperationError`; both carry the service's messages for a message
 * area, and as `result` what else it has answered.
 */
export function asPayrollError(failure: unknown): unknown {
  // What could not be read was no answer.
  if (failure instanceof DataError || failure instanceof SyntaxError) return asPayrollError(noAnswer());
  if (!(failure instanceof RestOperationError)) return failure;
  const { message, causedBy } = failure;
  const messages = messagesOf(causedBy);
  const isAboutInput = [400, 409, 422].includes(causedBy.status) && messages.length > 0;
  const error = new (isAboutInput ? ValidationError : RemoteOperationError)(message, { cause: causedBy });
  if (messages.length === 0) return error;
  // Not listed among its fields: errors are tracked, and messages name people.
  return Object.defineProperties(error, {
    messageGroup: { value: { messages }, writable: true },
    result: { value: recordsIn(causedBy.data?.data) },
  });
}

/** The service's messages or, when it could not be reached, one that says so. A slow one may still be at it. */
function messagesOf({ status, data, xhrStatus }: HttpFailure): ServerMessage[] {
  if (status > 0) return answerMessagesOf(data);
  const messageText = xhrStatus === 'timeout' ? 'qel.core.error.tooLong' : 'qel.core.error.notReached';
  return [{ messageId: 'saveNetworkError', messageText, messageStatus: 'ERROR' }];
}

/** What a service has to say beside its answer. Not that all went well, which some say, too: "200 OK". */
export const answerMessagesOf = (answer: { messages?: ServerMessage[] | null } | undefined): ServerMessage[] =>
  Array.isArray(answer?.messages) ? answer.messages.filter((message) => message && !/^200\b/.test(message.messageId)) : [];

/** For `catch`: resolves with nothing where the user may not run the company's payroll. Other failures go on. */
export function undefinedIfForbidden(failure: unknown): undefined {
  if (failure instanceof RemoteOperationError && failure.causedBy?.status === 403) return undefined;
  throw failure;
}
