import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { DeviceProfile } from '@vandrel/framework/device';
import { namedError, type RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { serviceBase } from '@vandrel/framework/page';
import { isEmptyObject } from 'es-toolkit';
import type { ListQuery } from '../records/records';

const minute = 60_000;
/** The service's own tokens last a little longer. */
const tokenLifetime = () => (DeviceProfile.isDesktop ? 25 : 10) * minute;
const timeout = 30_000;

async function ask(method: 'GET' | 'POST', url: string, params: object, body: unknown, headers: Record<string, string> = {}) {
  const baseUrl = serviceBase('tovlik.time.remote.url') || '/time-rem';
  // Names and refusals come in the language of the page, which need not be the browser's.
  const all = { 'Accept-Language': inject(LocaleService).getLocaleId(), ...headers };
  const { data } = await dataOperationFactory({ callType: 'rest', method, baseUrl, url, timeout })(params, body, all);
  if (saysNothing(data)) throw namedError('NoAnswerError', 'Something else has answered in place of the time service.');
  return data;
}

/** A page, such as a proxy's sign-in, or an empty record. What was sent may have arrived all the same, or not. */
const saysNothing = (data: unknown) => isEmptyObject(data) || (typeof data === 'string' && data.trimStart().startsWith('<'));

/** Lists with addresses of their own, which hold what is asked for. */
const lists: Partial<Record<string, string>> = {
  'Employee.GetDayDetailsOfOthers': '/odata/EmployeeCalendarDetail(1)/Employee.GetDayDetailsOfOthers?$orderby=StartDateTime&$count=true',
  'Employee.GetOtherEmployeeScheduleDetails':
    '/schedule/odata/OtherEmployeeScheduleDetail(1)/Employee.GetOtherEmployeeScheduleDetails?$count=true',
};

/** The way to the time service. Its token stays in here, and travels in a header only. */
export class TimeService {
  private token: { text: Promise<string>; since: number } | undefined;

  constructor(private readonly holder: { caid: string; ssoCaid: string; userGuid: string }) {}

  async post(
    operation: string,
    body: object,
    { skip, top, filter, orderby }: ListQuery,
    headers: Record<string, string>,
  ): Promise<unknown> {
    const given = Object.entries({ $skip: skip || undefined, $top: top, $filter: filter, $orderby: orderby }).filter(
      ([, value]) => value !== undefined,
    );
    const query = Object.fromEntries(given);
    const list = lists[operation];
    const send = async (proprietarytoken: string) =>
      list
        ? ask('GET', list, { ...body, ...query }, undefined, { ...headers, proprietarytoken })
        : ask('POST', '/:operation', { operation, ...query }, body, { ...headers, proprietarytoken });
    const token = this.validToken();
    const text = await token;
    try {
      return await send(text);
    } catch (failure) {
      // The token has ended early. Nothing was done, so that the same can be sent again.
      if ((failure as RestOperationError).causedBy?.status !== 403) throw failure;
      if (this.token?.text === token) this.token = undefined;
      return send(await this.validToken());
    }
  }

  /** Fetched once for all that start together. */
  validToken(): Promise<string> {
    if (this.token && Date.now() - this.token.since < tokenLifetime()) return this.token.text;
    const text = ask('POST', '/token', {}, this.holder).then(({ token }) => token as string);
    const fetched = { text, since: Date.now() };
    this.token = fetched;
    text.catch(() => {
      if (this.token === fetched) this.token = undefined;
    });
    return text;
  }
}
