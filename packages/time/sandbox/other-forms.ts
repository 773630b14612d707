import { type AnswerReshaper, reshapeByDefault } from '@vandrel/sandbox/other-forms';
import { cloneDeepWith, isPlainObject } from 'es-toolkit';
import { serviceStatusCodes } from '../src/codes/codes';

/** Lists that may have their own member name, by a part of the operation's name. */
const listNames: Readonly<Record<string, string>> = {
  LABORLEVEL_ASSIGNMENTS: 'ResultLaborLevelAssignmentsList',
  LABORLEVEL_HIERARCHY: 'ResultHierarchyList',
};
const success = { Success: true, StatusCode: serviceStatusCodes.SUCCESS, Value: '' };

const wallClock = /^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d(\.\d+)?)?$/;
const approvals = ['NO_STATUS', 'APPROVED', 'PENDING_REVIEW', 'PARTLY_APPROVED', 'NOT_APPROVED'];
/**
 * Changes the format of some values. UTC times lose their "Z", and times on the company's clock get
 * one. Approval statuses become numbers.
 */
const withOtherValues = (answer: unknown) =>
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
export const timeAnswerForms: AnswerReshaper = (originalAnswer, address) => {
  const answer = withOtherValues(originalAnswer);
  if (!address.includes(' /time-rem/')) return reshapeByDefault(answer, address);
  const operation = address.split('/').at(-1)!;
  const isRecord = isPlainObject(answer);
  const { value, ...others } = isRecord ? answer : { value: answer };
  // In a page of a list, the total number is next to the rows.
  const hasOnlyValue = Object.keys(others).length === 0;
  const isEmpty =
    value === undefined || value === null || (Array.isArray(value) && value.length === 0);
  if (hasOnlyValue && isEmpty) return null;
  if (hasOnlyValue && Array.isArray(value)) {
    const part = Object.keys(listNames).find((one) => operation.includes(one));
    const forms = [
      value,
      { value: JSON.stringify(value) },
      { [part ? listNames[part]! : 'value']: value },
      JSON.stringify(value),
    ];
    return forms[operation.length % forms.length];
  }
  if (operation.endsWith('SHIFT_TOTALS')) return { value: [value] };
  const { Value: reason, ...refusal } = others;
  if (refusal['Success'] === false && /^ADMIN\.(SCHEDULE|TIMECARD)\./.test(operation))
    return { ...refusal, Message: reason };
  // Responses for administrators also contain `Success` and `StatusCode`.
  return isRecord && !operation.startsWith('EMPLOYEE.') ? { ...success, ...answer } : answer;
};
