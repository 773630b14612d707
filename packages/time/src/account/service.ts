import { inLanguage, optionalRecord, page, record, rows } from '@vandrel/framework/answers';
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

/** Whose time a token gives access to. */
interface Holder {
  caid: string;
  ssoCaid: string;
  userGuid: string;
  /** The user name of the staff member who acts for this employee. */
  onlineSupportUserName?: string;
}
type AnyCall = (params: any, body?: any) => Promise<any>;
interface Asked {
  operation: string;
  body: object;
  query: ListQuery;
  headers: Record<string, string>;
  /** After this time, the request isn't sent any more. */
  until?: number;
}

const address = '/:operation?$skip=:skip?&$top=:top?&$filter=:filter?&$orderby=:orderby?';
const usual: CallDefinition<AnyCall> = post<any, object>()(address, settings);
/**
 * For changes. They have a longer timeout: a slow service may still be working, and a retry would
 * save the change twice.
 */
const patient: CallDefinition<AnyCall> = post<any, object>()(address, { timeout: minute });
const isQuestion = (operation: string) => /(^|\.)GET[^.]*$/i.test(operation);
/**
 * For requests with a deadline. A usual call would wait until the user signs in again, and then be
 * sent too late. So `TimeService` repeats these itself.
 */
const urgent: CallDefinition<AnyCall> = post<any, object>()(address, {
  ...settings,
  isOutsideSession: true,
});
type AnswerOf<Name extends keyof TimeOperations> = TimeOperations[Name]['answer'];
/** Lists with their own addresses. Parameters such as `Date` are part of the address. */
const lists: Partial<Record<string, CallDefinition<AnyCall>>> = {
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

/** How the response is read. */
const forms = { call: optionalRecord, record, rows, page };
type Form = keyof typeof forms;

const ask: CallDefinition<(form: Form, asked: Asked) => Promise<any>> =
  (service) =>
  (form, { operation, body, query, headers, until }) => {
    const list = lists[operation];
    const open = form === 'rows' || form === 'page' ? listIn : recordIn;
    const row = forms[form]((reader) =>
      (list ?? (until ? urgent : isQuestion(operation) ? usual : patient))({
        ...reader,
        read: (response) =>
          reader.read!({
            ...response,
            data: unwrapTimeAnswer(response.data, open, isQuestion(operation) && form !== 'record'),
          }),
      }),
    );
    const call = row({
      ...service,
      headers: () => ({ ...service.headers?.(), ...headers }),
      records: answersWithNulls[operation],
    });
    return list ? call({ ...body, ...query }) : call({ operation, ...query }, body);
  };

const service = restService(
  ['tovlik.time.remote.url', '/time-rem'],
  { ask, token: record(post<{ token: string }, Holder>()('/token', settings)) },
  { ...inLanguage, check: ({ metadata }) => inject(ServiceClock).setFromHeaders(metadata) },
);

/** Calls the time service. The token is kept in here, and is only sent as a header. */
export class TimeService {
  private token: { text: Promise<string>; since: number } | undefined;

  constructor(private readonly holder: Holder) {}

  async ask(form: Form, asked: Asked): Promise<any> {
    const send = async (proprietarytoken: string) => {
      if (asked.until && Date.now() > asked.until)
        throw new TooLate('It would count from now, and was meant earlier.');
      return service.ask(form, { ...asked, headers: { ...asked.headers, proprietarytoken } });
    };
    const token = this.validToken();
    const text = await token;
    try {
      return await send(text);
    } catch (failure) {
      const { status } = (failure as RestOperationError).causedBy ?? {};
      // The token or the session has ended early. The service did nothing, so the same request can
      // be sent again with a new token.
      if (status !== 403 && !(status === 401 && asked.until)) throw failure;
      if (this.token?.text === token) this.token = undefined;
      return send(await this.validToken());
    }
  }

  /** Returns a valid token. Calls that start together share one request for it. */
  validToken(): Promise<string> {
    if (this.token && Date.now() - this.token.since < tokenLifetime()) return this.token.text;
    const text = service.token({}, this.holder).then(({ token }) => token);
    const fetched = { text, since: Date.now() };
    this.token = fetched;
    text.catch(() => {
      if (this.token === fetched) this.token = undefined;
    });
    return text;
  }
}
