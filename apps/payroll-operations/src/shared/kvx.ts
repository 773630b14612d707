import { withoutNulls } from '@vandrel/framework/answers';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { RestOperationError } from '@vandrel/framework/errors';
import type { ServerMessage } from '@vandrel/framework/messages';
import { headers, refusal } from '@vandrel/payroll/service';

/** The service behind payroll's card, its issues and its invoice: `restService(kvx, { … }, kvxOptions)`. */
export const kvx = ['tovlik.payroll.kvx.remote.url', '/intelligentpayroll-rem'] as const;

export const noAnswer = () =>
  new RestOperationError('No answer of the service.', { cause: { status: 0, data: undefined, headers: {}, xhrStatus: 'error' } });

interface KvxAnswer {
  content?: any;
  messages?: ServerMessage[];
}

/** A network that wants its own sign-in first answers in the service's place: that says nothing about a company. */
export function answerIn({ data }: OperationResponse, clean: (answer: object) => unknown = withoutNulls): KvxAnswer {
  if (typeof data === 'object' && data !== null && ('content' in data || 'messages' in data)) return clean(data) as KvxAnswer;
  throw noAnswer();
}

/** Calls resolve with the answer's `content`, and are refused as payroll's own are. */
export const kvxOptions = { headers, refuse: refusal, read: (response: OperationResponse) => answerIn(response).content };
