import { decode } from '@vandrel/framework/contracts';
import { type DataOperationDefinition, dataOperationFactory, type OperationResponse } from '@vandrel/framework/data-operations';
import { type HttpFailure, RemoteOperationError, RestOperationError, ValidationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { ServerMessage } from '@vandrel/framework/messages';
import { serviceBase } from '@vandrel/framework/page';
import type { Answer } from '@vandrel/payroll/records';

export interface PayrollOperation {
  method: 'GET' | 'POST';
  /** With placeholders: `ca::clientId` becomes "ca:1234". Parameters without a placeholder are added to the query. */
  path: string;
  /** "fileOpen": the answer is a document, which opens in a window of its own. */
  callType: 'rest' | 'fileOpen';
  retryCount?: number;
  /** See the data operations of the framework. */
  changesClient?: boolean;
  headers?: Record<string, string>;
}
type Params = Record<string, unknown>;

/** Milliseconds. A connection that hangs counts as lost: else whoever saves or submits would wait for ever, and could not leave. */
const timeout = 60_000;
export type PayrollResponse<T = any> = OperationResponse<Answer<T>>;

/**
 * What every service of the payroll back end stands on. A refusal rejects with a `ValidationError` when the input is at fault,
 * else with a `RemoteOperationError`; both carry the service's messages for a message area.
 */
export class PayrollRestService {
  getBaseUrl(): string {
    return serviceBase('tovlik.payroll.quon.rest.remote.url') || '/payroll-rem';
  }

  /** Sends no body, not even with a POST. */
  invoke<T = any>(definition: PayrollOperation, params: Params = {}): Promise<PayrollResponse<T>> {
    return this.invokePost(definition, params, undefined);
  }

  async invokePost<T = any>(definition: PayrollOperation, params: Params, body: unknown): Promise<PayrollResponse<T>> {
    try {
      const response = await dataOperationFactory<Answer<T>>(this.operation(definition))(params, body);
      if (definition.callType === 'rest' && !isAnswer(response.data))
        throw new RestOperationError('No answer of the service.', { cause: unreached });
      return response;
    } catch (error) {
      throw error instanceof RestOperationError ? refusal(error) : error;
    }
  }

  /** The payload of an answer, its dates as `CalendarDate`. */
  async legacyProcessFunction<T = any>(response: PayrollResponse): Promise<T> {
    return decode<T>(response.data.data);
  }
  async read<T>(definition: PayrollOperation, params: Params, body?: unknown): Promise<T> {
    return this.legacyProcessFunction<T>(await this.invokePost(definition, params, body));
  }

  private operation({ method, path, callType, retryCount, changesClient, headers }: PayrollOperation): DataOperationDefinition {
    if (callType === 'fileOpen') return { callType, url: this.getBaseUrl() + path };
    const language = { 'Accept-Language': inject(LocaleService).getLocaleId() };
    const settings = { retryCount, changesClient, timeout, headers: { ...language, ...headers } };
    return { callType, method, url: path, baseUrl: this.getBaseUrl(), ...settings };
  }
}

/** For `catch`: resolves with nothing where the user may not run the company's payroll. Other failures go on. */
export function noneIfForbidden(failure: unknown): undefined {
  if (failure instanceof RemoteOperationError && failure.causedBy?.status === 403) return undefined;
  throw failure;
}

const unreached: HttpFailure = { status: 0, data: undefined, headers: {}, xhrStatus: 'error' };
/** A network that wants its own sign-in first answers in the service's place, and a connection that breaks off leaves half an answer. */
const isAnswer = (body: unknown) => typeof body === 'object' && body !== null && 'data' in body;

function refusal({ message, causedBy }: RestOperationError): Error {
  const messages = messagesOf(causedBy);
  const isAboutInput = [400, 409, 422].includes(causedBy.status) && messages.length > 0;
  const error = new (isAboutInput ? ValidationError : RemoteOperationError)(message, { cause: causedBy });
  if (messages.length === 0) return error;
  // Not listed among its fields: errors are tracked, and messages name people.
  return Object.defineProperty(error, 'messageGroup', { value: { messages }, writable: true });
}

/** The service's messages or, when it could not be reached, one that says so. */
function messagesOf({ status, data }: HttpFailure): ServerMessage[] {
  if (status > 0) return Array.isArray(data?.messages) ? data.messages : [];
  return [{ messageId: 'saveNetworkError', messageText: 'payroll.message.notReached', messageStatus: 'ERROR' }];
}
