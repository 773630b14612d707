import {
  optionalRecord,
  page,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { DeviceProfile } from '@vandrel/framework/device';
import type { RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { type CallDefinition, get, post, restService } from '@vandrel/framework/rest-service';
import type { TimeOperations } from '../operations/operations';
import type { ListQuery } from '../records/records';
import { answersWithNulls, listIn, recordIn, unwrapTimeAnswer } from './answers';
import { TooLate } from './refusal';
import { ServiceClock } from './service-clock';

const minute = 60_000;
/** How long a token is used. The service's tokens are valid a little longer. */
const tokenLifetime = () => (DeviceProfile.isDesktop ? 25 : 10) * minute;
const settings = { timeout: 30_000 };

/** The person whose time a token gives access to. */
interface TokenOwner {
  caid: string;
  ssoCaid: string;
  userGuid: string;
  /** The user name of the staff member who acts for this employee. */
  onlineSupportUserName?: string;
}
type AnyCall = (params: any, body?: any) => Promise<any>;
interface TimeRequest {
  operation: string;
  body: object;
  query: ListQuery;
  headers: Record<string, string>;
  /** After this time, the request isn't sent any more. */
  deadline?: number;
}

const address = '/:operation?$skip=:skip?&$top=:top?&$filter=:filter?&$orderby=:orderby?';
const readingCall: CallDefinition<AnyCall> = post<any, object>()(address, settings);
/**
 * For changes. They have a longer timeout: a slow service may still be working, and a retry would
 * save the change twice.
 */
const changingCall: CallDefinition<AnyCall> = post<any, object>()(address, { timeout: minute });
const isRead = (operation: string) => /(^|\.)GET[^.]*$/i.test(operation);
/**
 * For requests with a deadline. Other calls wait until the user signs in again, which may be too
 * late. So `TimeService` repeats these itself.
 */
const callWithDeadline: CallDefinition<AnyCall> = post<any, object>()(address, {
  ...settings,
  isOutsideSession: true,
});
type AnswerOf<Name extends keyof TimeOperations> = TimeOperations[Name]['answer'];
/** Lists with their own addresses. Parameters such as `Date` are part of the address. */
const listCalls: Partial<Record<string, CallDefinition<AnyCall>>> = {
  'Employee.GetDayDetailsOfOthers': get<AnswerOf<'Employee.GetDayDetailsOfOthers'>>()(
    '/odata/EmployeeCalendarDetail(1)/Employee.GetDayDetailsOfOthers?$orderby=StartDateTime&$count=true&$skip=:skip?',
    settings,
  ),
  'Employee.GetOtherEmployeeScheduleDetails': get<
    AnswerOf<'Employee.GetOtherEmployeeScheduleDetails'>
  >()(
    '/schedule/odata/OtherEmployeeScheduleDetail(1)/Employee.GetOtherEmployeeScheduleDetails?$count=true&$skip=:skip?',
    settings,
  ),
};

/** The ways to read a response. Each is also a method of `TimeAccount`. */
const answerReaders = { call: optionalRecord, record, rows, page };
type AnswerKind = keyof typeof answerReaders;

function callFor({ operation, deadline }: TimeRequest): CallDefinition<AnyCall> {
  if (deadline) return callWithDeadline;
  return isRead(operation) ? readingCall : changingCall;
}

const send: CallDefinition<(kind: AnswerKind, request: TimeRequest) => Promise<any>> =
  (service) => (kind, request) => {
    const { operation, body, query, headers } = request;
    const listCall = listCalls[operation];
    const definition = listCall ?? callFor(request);
    const unwrap = kind === 'rows' || kind === 'page' ? listIn : recordIn;
    const mayBeEmpty = isRead(operation) && kind !== 'record';
    const definitionWithReader = answerReaders[kind]((reader) =>
      definition({
        ...reader,
        read: (response) => {
          const data = unwrapTimeAnswer(response.data, unwrap, mayBeEmpty);
          return reader.read!({ ...response, data });
        },
      }),
    );
    const call = definitionWithReader({
      ...service,
      headers: () => ({ ...service.headers?.(), ...headers }),
      records: answersWithNulls[operation],
    });
    return listCall ? call({ ...body, ...query }) : call({ operation, ...query }, body);
  };

const service = restService(
  ['tovlik.time.remote.url', '/time-rem'],
  { send, token: record(post<{ token: string }, TokenOwner>()('/token', settings)) },
  {
    ...textsInUserLanguage,
    check: ({ metadata }) => inject(ServiceClock).setFromHeaders(metadata),
  },
);

/** Calls the time service. The token is kept in here, and is only sent as a header. */
export class TimeService {
  private fetchedToken: { token: Promise<string>; since: number } | undefined;

  constructor(private readonly owner: TokenOwner) {}

  async send(kind: AnswerKind, request: TimeRequest): Promise<any> {
    const { deadline, headers } = request;
    const sendWith = async (proprietarytoken: string) => {
      if (deadline && Date.now() > deadline)
        throw new TooLate('It would count from now, and was meant earlier.');
      return service.send(kind, { ...request, headers: { ...headers, proprietarytoken } });
    };
    const usedToken = this.validToken();
    const token = await usedToken;
    try {
      return await sendWith(token);
    } catch (failure) {
      const { status } = (failure as RestOperationError).causedBy ?? {};
      // The token or the session has ended early. The service did nothing, so the same request can
      // be sent again with a new token.
      const hasEnded = status === 403 || (status === 401 && deadline);
      if (!hasEnded) throw failure;
      if (this.fetchedToken?.token === usedToken) this.fetchedToken = undefined;
      return sendWith(await this.validToken());
    }
  }

  /** Returns a valid token. Calls that start together share one request for it. */
  validToken(): Promise<string> {
    const known = this.fetchedToken;
    if (known && Date.now() - known.since < tokenLifetime()) return known.token;
    const token = service.token({}, this.owner).then((answer) => answer.token);
    const fetched = { token, since: Date.now() };
    this.fetchedToken = fetched;
    token.catch(() => {
      if (this.fetchedToken === fetched) this.fetchedToken = undefined;
    });
    return token;
  }
}
