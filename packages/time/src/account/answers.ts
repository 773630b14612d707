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
 * An answer of the time service in the envelope in which the framework reads those of all services. A list may also be the whole answer, and
 * any of it may be JSON within a text. `mayBeEmpty`: a record whose lists are left out where nothing is in them.
 */
export function unwrapTimeAnswer(data: unknown, open: (answer: any) => Opened, mayBeEmpty: boolean): unknown {
  const answer = parsed(data);
  // A page, say, which the framework knows.
  if (typeof answer === 'string' && answer.trimStart().startsWith('<')) return answer;
  // The service says what it has done, or nothing at all. This is somebody else’s answer: whoever has sent something looks it up.
  if (!mayBeEmpty && isPlainObject(answer) && isEmptyObject(answer)) throw new DataError('The time service has not answered.');
  const refusal = refusalIn(answer);
  if (refusal) throw refusal;
  return open(answer);
}

function parsed(value: any): any {
  if (value === '') return undefined;
  return typeof value === 'string' && /^\s*[[{]/.test(value) ? parsed(JSON.parse(value)) : value;
}

/** Where in an answer stands what has been asked for. */
const wrappers = ['value', 'content', 'items'];
/** Some lists have names of their own. */
const listNames = [...wrappers, 'ResultLaborLevelAssignmentsList', 'ResultHierarchyList', 'PayCategories'];
/** A single value counts as a list of one. */
export function listIn(answer: any): Opened {
  if (!isPlainObject(answer)) return { content: [answer ?? []].flat() };
  const name = listNames.find((one) => one in answer);
  return { content: [parsed(name && answer[name]) ?? []].flat(), metadata: { pagination: { total: answer['@odata.count'] } } };
}
/** Whether all went well stands among its members. */
export function recordIn(answer: any): Opened {
  const name = wrappers.find((one) => isPlainObject(parsed(answer?.[one])));
  return { content: name ? { ...omit(answer, [name]), ...parsed(answer[name]) } : answer };
}

const asItIs = (content: unknown) => content;
const filled = <T>(values: readonly (T | null)[] | null | undefined, nothing: T) => values?.map((value) => value ?? nothing);
/** On the way down to a unit, a level may be left out. */
const withLevels = (stretches: any[]) =>
  withoutContracts(
    stretches.map((one) => ({
      ...one,
      LaborLevelHierarchyIDs: filled(one?.LaborLevelHierarchyIDs, 0),
      LaborLevelHierarchyDisplayNames: filled(one?.LaborLevelHierarchyDisplayNames, ''),
    })),
  );
/** Answers in which a null tells something: in some lists, the next value would move up without it. */
export const answersWithNulls: Partial<Record<string, (content: any) => unknown>> = {
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': asItIs,
  // Null is what its reader may not see, and nothing what the service does not tell.
  'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS': ({ PayAdjustmentTotals, ...totals }) => ({
    ...withoutContracts<object>(totals),
    PayAdjustmentTotals,
  }),
  'EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS': withLevels,
  'EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS': asItIs,
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': withLevels,
} satisfies Partial<Record<keyof TimeOperations, (content: any) => unknown>>;
