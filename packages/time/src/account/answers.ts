import { withoutContracts } from '@vandrel/framework/contracts';
import { DataError } from '@vandrel/framework/errors';
import { isEmptyObject, isPlainObject, omit } from 'es-toolkit';
import type { TimeOperations } from '../operations/operations';
import { refusalIn } from './refusal';

interface Opened {
  content: unknown;
  metadata?: { pagination: { total: unknown } };
}
/**
 * Puts a response of the time service into the envelope that the framework expects. A list may also
 * be the whole response, and any part may be JSON within a string. `mayBeEmpty`: the record may be
 * empty, as the service leaves out empty lists.
 */
export function unwrapTimeAnswer(
  data: unknown,
  open: (answer: any) => Opened,
  mayBeEmpty: boolean,
): unknown {
  const answer = parsed(data);
  // An HTML page, such as an error page. The framework handles it.
  if (typeof answer === 'string' && answer.trimStart().startsWith('<')) return answer;
  // After a change, the service returns a result or nothing at all. An empty object must come from
  // another server, so it is unknown whether the change was saved.
  if (!mayBeEmpty && isPlainObject(answer) && isEmptyObject(answer))
    throw new DataError('The time service has not answered.');
  const refusal = refusalIn(answer);
  if (refusal) throw refusal;
  return open(answer);
}

function parsed(value: any): any {
  if (value === '') return undefined;
  return typeof value === 'string' && /^\s*[[{]/.test(value) ? parsed(JSON.parse(value)) : value;
}

/** The members that may hold the requested data. */
const wrappers = ['value', 'content', 'items'];
/** Some lists have their own member names. */
const listNames = [
  ...wrappers,
  'ResultLaborLevelAssignmentsList',
  'ResultHierarchyList',
  'PayCategories',
];
/** Returns the list in a response. A single value becomes a list of one. */
export function listIn(answer: any): Opened {
  if (!isPlainObject(answer)) return { content: [answer ?? []].flat() };
  const name = listNames.find((one) => one in answer);
  return {
    content: [parsed(name && answer[name]) ?? []].flat(),
    metadata: { pagination: { total: answer['@odata.count'] } },
  };
}
/**
 * Returns the record in a response, together with the members around it: they tell whether the call
 * succeeded.
 */
export function recordIn(answer: any): Opened {
  const name = wrappers.find((one) => isPlainObject(parsed(answer?.[one])));
  return { content: name ? { ...omit(answer, [name]), ...parsed(answer[name]) } : answer };
}

const asItIs = (content: unknown) => content;
const filled = <T>(values: readonly (T | null)[] | null | undefined, nothing: T) =>
  values?.map((value) => value ?? nothing);
/** The path to a unit may skip levels. They come as `null`, and must keep their position. */
const withLevels = (stretches: any[]) =>
  withoutContracts(
    stretches.map((one) => ({
      ...one,
      LaborLevelHierarchyIDs: filled(one?.LaborLevelHierarchyIDs, 0),
      LaborLevelHierarchyDisplayNames: filled(one?.LaborLevelHierarchyDisplayNames, ''),
    })),
  );
/**
 * Responses in which `null` has a meaning. If it were removed from a list, the values after it
 * would move up.
 */
export const answersWithNulls: Partial<Record<string, (content: any) => unknown>> = {
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': asItIs,
  // `null` means that the user may not see the value. A missing member means that the service
  // doesn't provide it.
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': ({ PayAdjustmentTotals, ...totals }) => ({
    ...withoutContracts<object>(totals),
    PayAdjustmentTotals,
  }),
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': withLevels,
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': asItIs,
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': withLevels,
} satisfies Partial<Record<keyof TimeOperations, (content: any) => unknown>>;
