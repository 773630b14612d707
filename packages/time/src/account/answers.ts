import { withoutContracts } from '@vandrel/framework/contracts';
import { DataError } from '@vandrel/framework/errors';
import { isEmptyObject, isPlainObject, omit } from 'es-toolkit';
import type { TimeOperations } from '../operations/operations';
import { refusalIn } from './refusal';

/** The envelope that the framework expects. */
interface UnwrappedAnswer {
  content: unknown;
  metadata?: { pagination: { total: unknown } };
}
/**
 * Converts a response of the time service. Any part of it may be JSON within a string. `unwrap` is
 * `listIn` or `recordIn`. With `mayBeEmpty`, an empty record is valid, as the service leaves out
 * empty lists.
 */
export function unwrapTimeAnswer(
  data: unknown,
  unwrap: (answer: any) => UnwrappedAnswer,
  mayBeEmpty: boolean,
): unknown {
  const answer = parsed(data);
  // The framework handles HTML pages, such as an error page.
  const isHtml = typeof answer === 'string' && answer.trimStart().startsWith('<');
  if (isHtml) return answer;
  // After a change, the service returns a result or nothing at all. An empty object must come from
  // another server, so it is unknown whether the change was saved.
  if (!mayBeEmpty && isPlainObject(answer) && isEmptyObject(answer))
    throw new DataError('The time service has not answered.');
  const refusal = refusalIn(answer);
  if (refusal) throw refusal;
  return unwrap(answer);
}

function parsed(value: any): any {
  if (value === '') return undefined;
  const isJson = typeof value === 'string' && /^\s*[[{]/.test(value);
  return isJson ? parsed(JSON.parse(value)) : value;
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
/** Returns a list as it is, a single value as a list of one, and nothing as an empty list. */
const asList = (value: unknown): unknown[] => [value ?? []].flat();
/** Returns the list in a response, which may also be the whole response. */
export function listIn(answer: any): UnwrappedAnswer {
  if (!isPlainObject(answer)) return { content: asList(answer) };
  const name = listNames.find((one) => one in answer);
  return {
    content: asList(parsed(name && answer[name])),
    metadata: { pagination: { total: answer['@odata.count'] } },
  };
}
/**
 * Returns the record in a response, together with the members around it: they tell whether the call
 * succeeded.
 */
export function recordIn(answer: any): UnwrappedAnswer {
  const name = wrappers.find((one) => isPlainObject(parsed(answer?.[one])));
  if (!name) return { content: answer };
  return { content: { ...omit(answer, [name]), ...parsed(answer[name]) } };
}

const unchanged = (content: unknown) => content;
const replaceNulls = <T>(values: readonly (T | null)[] | null | undefined, replacement: T) =>
  values?.map((value) => value ?? replacement);
/** The path to a unit may skip levels. They come as `null`, and must keep their position. */
const withSkippedLevels = (shiftParts: any[]) =>
  withoutContracts(
    shiftParts.map((part) => ({
      ...part,
      LaborLevelHierarchyIDs: replaceNulls(part?.LaborLevelHierarchyIDs, 0),
      LaborLevelHierarchyDisplayNames: replaceNulls(part?.LaborLevelHierarchyDisplayNames, ''),
    })),
  );
/**
 * Responses in which `null` has a meaning. If it were removed from a list, the values after it
 * would move up.
 */
export const answersWithNulls: Partial<Record<string, (content: any) => unknown>> = {
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': unchanged,
  // `null` means that the user may not see the value. A missing member means that the service
  // doesn't provide it.
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': ({ PayAdjustmentTotals, ...totals }) => ({
    ...withoutContracts<object>(totals),
    PayAdjustmentTotals,
  }),
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': withSkippedLevels,
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': unchanged,
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': withSkippedLevels,
} satisfies Partial<Record<keyof TimeOperations, (content: any) => unknown>>;
