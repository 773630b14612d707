import { type AnswerReshaper, reshapeByDefault } from '@vandrel/sandbox/other-forms';
import { cloneDeepWith, isPlainObject } from 'es-toolkit';
import { statusCodes } from '../src/codes/codes';

/** Lists that may come under a name of their own, by a part of the operation’s. */
const names = { LABORLEVEL_ASSIGNMENTS: 'ResultLaborLevelAssignmentsList', LABORLEVEL_HIERARCHY: 'ResultHierarchyList' };
const said = { Success: true, StatusCode: statusCodes.SUCCESS, Value: '' };

const wallClock = /^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d(\.\d+)?)?$/;
const approvals = ['NO_STATUS', 'APPROVED', 'PENDING_REVIEW', 'PARTLY_APPROVED', 'NOT_APPROVED'];
/**
 * Times that are called UTC say it a second time with a "Z", or don’t; those of the company’s clock may end with it, too. How far a day is
 * approved may be counted.
 */
const inOtherWords = (answer: unknown) =>
  cloneDeepWith(answer, (value, name) => {
    if (typeof value !== 'string') return undefined;
    if (/UTC/.test(String(name))) return value.replace(/Z$/, '');
    if (/^(Manager|Employee)ApprovalStatus$/.test(String(name))) return approvals.indexOf(value);
    return wallClock.test(value) ? `${value}Z` : undefined;
  });

/** How the time service may answer, too: one form for each operation, so that a screen meets several of them. */
export const timeAnswerForms: AnswerReshaper = (given, address) => {
  const answer = inOtherWords(given);
  if (!address.includes(' /time-rem/')) return reshapeByDefault(answer, address);
  const operation = address.split('/').at(-1)!;
  const isRecord = isPlainObject(answer);
  const { value, ...beside } = isRecord ? answer : { value: answer };
  // Of a page of a list, the number of all stands beside it.
  const isWhole = Object.keys(beside).length === 0;
  if (isWhole && (value === undefined || value === null || (Array.isArray(value) && value.length === 0))) return null;
  if (isWhole && Array.isArray(value)) {
    const name = Object.entries(names).find(([part]) => operation.includes(part))?.[1];
    return [value, { value: JSON.stringify(value) }, { [name ?? 'value']: value }, JSON.stringify(value)][operation.length % 4];
  }
  if (operation.endsWith('SHIFT_TOTALS')) return { value: [value] };
  const { Value: reason, ...refusal } = beside;
  if (refusal['Success'] === false && /^ADMIN\.(SCHEDULE|TIMECARD)\./.test(operation)) return { ...refusal, Message: reason };
  // Beside what administrators ask for stands whether it could be had.
  return isRecord && !operation.startsWith('EMPLOYEE.') ? { ...said, ...answer } : answer;
};
