import { asValidators, type Rule, ValidationRuleKey } from '@vandrel/quon/dynamic-forms';
import type { AskedQuestion } from './questionnaire';
import type { Key } from './texts/en';
import { valueToSave } from './values';

/** A pattern that the browser can't read is ignored. */
function fits(pattern: string, value: string): boolean {
  try {
    return new RegExp(pattern).test(value);
  } catch {
    return true;
  }
}

function messageOf(rule: Rule, value: string): string | undefined {
  if ('messages' in rule) {
    if (value === '') return undefined;
    const wrongPattern = rule.compValues.findIndex((pattern) => !fits(pattern, value));
    return rule.messages[wrongPattern];
  }
  const { type, compValue, message } = rule;
  if (type === ValidationRuleKey.REQUIRED)
    return value === '' && compValue !== 'false' ? message : undefined;
  const limit = Number(compValue);
  const isWrong: Record<string, () => boolean> = {
    [ValidationRuleKey.MIN_LENGTH]: () => value.length < limit,
    [ValidationRuleKey.MAX_LENGTH]: () => value.length > limit,
    [ValidationRuleKey.MAX_DIGITS]: () => value.replace(/\..*|\D/g, '').length > limit,
  };
  return value !== '' && isWrong[type]?.() ? message : undefined;
}

/**
 * Returns the error in an answer, as a text key or a text. Calculated answers are never checked.
 */
export function faultIn(
  { type, validationRules, calcExpression }: AskedQuestion,
  answer: string,
): string | undefined {
  if (calcExpression) return undefined;
  const value = valueToSave(type, answer);
  for (const rule of asValidators(type, validationRules)) {
    const message = messageOf(rule, value);
    if (message !== undefined) return message;
  }
  return undefined;
}

/** A ZIP code has five digits, or nine with the extension. */
export function zipFault(
  question: AskedQuestion,
  code: string,
  extension: string,
): string | undefined {
  if (code + extension === '')
    return isRequired(question)
      ? question.validationRules?.[ValidationRuleKey.REQUIRED]?.[1]
      : undefined;
  const isComplete = code.length === 5 && (extension.length === 0 || extension.length === 4);
  return isComplete ? undefined : ('form5500.zipWrong' satisfies Key);
}

export const isRequired = ({ validationRules = {} }: AskedQuestion): boolean => {
  const rule = validationRules[ValidationRuleKey.REQUIRED];
  return rule !== undefined && rule[0] !== 'false';
};

/** A phone number needs all ten digits. */
export function phoneFault(
  digits: string,
  { isRequired }: { isRequired: boolean },
): Key | undefined {
  if (digits === '') return isRequired ? 'retirement.5500.generic.validations.required' : undefined;
  return digits.length === 10
    ? undefined
    : 'retirement.compliance.5500.generic.validations.format.phone';
}
