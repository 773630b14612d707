import { withoutGaps, withoutNulls } from '@vandrel/framework/answers';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { DeviceProfile } from '@vandrel/framework/device';
import { namedError, type RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { serviceBase } from '@vandrel/framework/page';
import { isEmptyObject, isNotNil, isPlainObject, sum } from 'es-toolkit';
import type { TimeOperations } from '../operations/operations';
import type { Listed, ListQuery, Seconds, Single } from '../records/records';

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

/** Names under which some lists come in place of `value`. */
const listNames = ['ResultLaborLevelAssignmentsList', 'ResultHierarchyList', 'PayCategories'];
const isJson = (value: unknown): value is string => typeof value === 'string' && /^\s*[[{]/.test(value);
/**
 * What is no record comes in `value` or as the whole answer, some lists come under names of their own, and any of them may be a JSON text.
 * Whoever has asked finds it in `value`.
 */
function inValue(answer: unknown): unknown {
  if (answer === null || answer === undefined || answer === '') return undefined;
  if (isJson(answer)) return inValue(JSON.parse(answer));
  if (!isPlainObject(answer)) return { value: answer };
  const value = answer['value'] ?? listNames.map((name) => answer[name]).find(isNotNil);
  return value === undefined ? answer : { ...answer, value: isJson(value) ? JSON.parse(value) : value };
}

const asItIs = (answer: unknown) => answer;
/** One figure, or one for each shift. */
function inAll(answer: object) {
  const { value } = withoutNulls(answer) as Partial<Single<Seconds | Seconds[]>>;
  return { value: Array.isArray(value) ? sum(value) : value };
}
/** On the way down to a unit, a level may be left out. */
const withLevels = ({ value, ...rest }: Listed<Partial<Record<string, unknown[]>> | null>) =>
  withoutNulls({
    ...rest,
    value: value?.filter(isNotNil).map((one) => ({
      ...one,
      LaborLevelHierarchyIDs: one['LaborLevelHierarchyIDs']?.map((id) => id ?? 0),
      LaborLevelHierarchyDisplayNames: one['LaborLevelHierarchyDisplayNames']?.map((name) => name ?? ''),
    })),
  });
/** Answers in which a null tells something: in some lists, the next value would move up without it. */
const readers: Partial<Record<string, (answer: any) => unknown>> = {
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': asItIs,
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': asItIs,
  // Null is what its reader may not see, and nothing what the service does not tell.
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': withoutGaps,
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': withLevels,
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': withLevels,
  'EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS': inAll,
} satisfies Partial<Record<keyof TimeOperations, unknown>>;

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
    const send = async (proprietarytoken: string) => {
      const answer = await (list
        ? ask('GET', list, { ...body, ...query }, undefined, { ...headers, proprietarytoken })
        : ask('POST', '/:operation', { operation, ...query }, body, { ...headers, proprietarytoken }));
      const found = inValue(answer);
      return found && (readers[operation] ?? withoutNulls)(found);
    };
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
