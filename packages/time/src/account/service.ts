import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { DeviceProfile } from '@vandrel/framework/device';
import type { RestOperationError } from '@vandrel/framework/errors';
import { serviceBase } from '@vandrel/framework/page';
import type { ListQuery } from '../records/records';

const minute = 60_000;
/** The service's own tokens last a little longer. */
const tokenLifetime = () => (DeviceProfile.isDesktop ? 25 : 10) * minute;
const timeout = 30_000;

const post = (url: string, params: object, body: unknown, headers: Record<string, string> = {}) =>
  dataOperationFactory({ callType: 'rest', method: 'POST', baseUrl: serviceBase('tovlik.time.remote.url') || '/time-rem', url, timeout })(
    params,
    body,
    headers,
  ).then(({ data }) => data);

/** The way to the time service. Its token stays in here, and travels in a header only. */
export class TimeService {
  private token: { text: Promise<string>; since: number } | undefined;

  constructor(private readonly holder: { caid: string; ssoCaid: string; userGuid: string }) {}

  async post(
    operation: string,
    body: unknown,
    { skip, top, filter, orderby }: ListQuery,
    headers: Record<string, string>,
  ): Promise<unknown> {
    const given = Object.entries({ $skip: skip || undefined, $top: top, $filter: filter, $orderby: orderby }).filter(
      ([, value]) => value !== undefined,
    );
    const params = { operation, ...Object.fromEntries(given) };
    const send = async (proprietarytoken: string) => post('/:operation', params, body, { ...headers, proprietarytoken });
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
    const text = post('/token', {}, this.holder).then(({ token }) => token as string);
    const fetched = { text, since: Date.now() };
    this.token = fetched;
    text.catch(() => {
      if (this.token === fetched) this.token = undefined;
    });
    return text;
  }
}
