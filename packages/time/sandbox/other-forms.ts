import { type AnswerReshaper, reshapeByDefault } from '@vandrel/sandbox/other-forms';
import { cloneDeepWith, isPlainObject } from 'es-toolkit';
import { statusCodes } from '../src/codes/codes';

/** Lists that may have their own member name, by a part of the operation's name. */
const names = {
  LABORLEVEL_ASSIGNMENTS: 'ResultLaborLevelAssignmentsList',
  LABORLEVEL_HIERARCHY: 'ResultHierarchyList',
};
const said = { Success: true, StatusCode: statusCodes.SUCCESS, Value: '' };

const wallClock = /^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d(\.\d+)?)?$/;
const approvals = ['NO_STATUS', 'APPROVED', 'PENDING_REVIEW', 'PARTLY_APPROVED', 'NOT_APPROVED'];
/**
 * Changes the format of some values. UTC times lose their "Z", and times on the company's clock get
 * one. Approval statuses become numbers.
 */
const inOtherWords = (answer: unknown) =>
  cloneDeepWith(answer, (value, name) => {
    if (typeof value !== 'string') return undefined;
    if (/UTC/.test(String(name))) return value.replace(/Z$/, '');
    if (/^(Manager|Employee)ApprovalStatus$/.test(String(name))) return approvals.indexOf(value);
    return wallClock.test(value) ? `${value}Z` : undefined;
  });

/**
 * Other formats in which the time service may respond. Each operation has its own, so that screens
 * are tested with several.
 */
export const timeAnswerForms: AnswerReshaper = (given, address) => {
  const answer = inOtherWords(given);
  if (!address.includes(' /time-rem/')) return reshapeByDefault(answer, address);
  const operation = address.split('/').at(-1)!;
  const isRecord = isPlainObject(answer);
  const { value, ...beside } = isRecord ? answer : { value: answer };
  // In a page of a list, the total number is next to the rows.
  const isWhole = Object.keys(beside).length === 0;
  if (
    isWhole &&
    (value === undefined || value === null || (Array.isArray(value) && value.length === 0))
  )
    return null;
  if (isWhole && Array.isArray(value)) {
    const name = Object.entries(names).find(([part]) => operation.includes(part))?.[1];
    return [
      value,
      { value: JSON.stringify(value) },
      { [name ?? 'value']: value },
      JSON.stringify(value),
    ][operation.length % 4];
  }
  if (operation.endsWith('SHIFT_TOTALS')) return { value: [value] };
  const { Value: reason, ...refusal } = beside;
  if (refusal['Success'] === false && /^ADMIN\.(SCHEDULE|TIMECARD)\./.test(operation))
    return { ...refusal, Message: reason };
  // Responses for administrators also contain `Success` and `StatusCode`.
  return isRecord && !operation.startsWith('EMPLOYEE.') ? { ...said, ...answer } : answer;
};
