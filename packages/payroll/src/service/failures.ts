import { withoutGaps } from '@vandrel/framework/answers';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ContractAttribute } from '@vandrel/framework/contracts';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { type HttpFailure, RemoteOperationError, RestOperationError, ValidationError } from '@vandrel/framework/errors';
import type { ServerMessage } from '@vandrel/framework/messages';
import { mapValues } from 'es-toolkit';
import type { Answer } from '../records/records';

const unreached: HttpFailure = { status: 0, data: undefined, headers: {}, xhrStatus: 'error' };

/** Null is not the same as what is left out: it may be a figure that the user may not see. */
/** A network that wants its own sign-in first answers in the service's place, and a connection that breaks off leaves half an answer. */
export const noAnswer = () => new RestOperationError('No answer of the service.', { cause: unreached });

export function answerIn({ data }: OperationResponse): Answer {
  if (typeof data === 'object' && data !== null && 'data' in data) return { ...data, data: withoutGaps(data.data), messages: saidIn(data) };
  throw noAnswer();
}

/**
 * A `ValidationError` when the input is at fault, else a `RemoteOperationError`; both carry the service's messages for a message
 * area.
 */
export function refusal(failure: unknown): unknown {
  if (!(failure instanceof RestOperationError)) return failure;
  const { message, causedBy } = failure;
  const messages = messagesOf(causedBy);
  const isAboutInput = [400, 409, 422].includes(causedBy.status) && messages.length > 0;
  const error = new (isAboutInput ? ValidationError : RemoteOperationError)(message, { cause: causedBy });
  if (messages.length === 0) return error;
  // Not listed among its fields: errors are tracked, and messages name people.
  return Object.defineProperties(error, {
    messageGroup: { value: { messages }, writable: true },
    payEntry407Data: { value: causedBy.data?.data?.payEntry407Data },
  });
}

/** The service's messages or, when it could not be reached, one that says so. */
function messagesOf({ status, data }: HttpFailure): ServerMessage[] {
  if (status > 0) return saidIn(data);
  return [{ messageId: 'saveNetworkError', messageText: 'qel.core.error.notReached', messageStatus: 'ERROR' }];
}

/** Not that all went well, which some services say, too: "200 OK". */
const saidIn = (data: Partial<Answer> | undefined): ServerMessage[] =>
  Array.isArray(data?.messages) ? data.messages.filter((message) => message && !/^200\b/.test(message.messageId)) : [];

/** For `catch`: resolves with nothing where the user may not run the company's payroll. Other failures go on. */
export function noneIfForbidden(failure: unknown): undefined {
  if (failure instanceof RemoteOperationError && failure.causedBy?.status === 403) return undefined;
  throw failure;
}

/** Contracts come as plain records, in which null stands for what the service hides from the user. */
export function recordsIn<T = any>(data: unknown): T;
export function recordsIn(data: any): unknown {
  if (Array.isArray(data)) return data.map((one) => recordsIn(one));
  if (typeof data !== 'object' || data === null) return data;
  if (data.ns === CalendarDate.ns) return new CalendarDate(data.year, data.month, data.date);
  if (typeof data.ns !== 'string' || !Array.isArray(data.attrs)) return mapValues(data, (value) => recordsIn(value));
  const attributes: Partial<ContractAttribute>[] = data.attrs;
  return Object.fromEntries(attributes.map(({ name, value, partialMaskType }) => [name, partialMaskType ? null : recordsIn(value)]));
}
