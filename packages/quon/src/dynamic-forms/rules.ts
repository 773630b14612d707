import { QuestionType, ValidationRuleKey } from './constants';

/** By rule key: the value that the answer is compared with, and the error message. */
export type ValidationRules = Readonly<
  Record<string, readonly [compValue: string, message: string]>
>;

export type Rule =
  | { type: string; compValue: string; message: string; stripNumeralFormat: boolean }
  | { type: string; compValues: string[]; messages: string[]; stripNumeralFormat: boolean };

/**
 * Returns the rules of a question as the form's validators expect them. All patterns are combined
 * in one rule at the end.
 */
export function asValidators(
  controlType: string,
  rules?: ValidationRules | null,
  isCalculated = false,
): Rule[] {
  const stripNumeralFormat = controlType === QuestionType.INTEGER_QUESTION;
  const isPattern = ([key]: [string, unknown]) => key.startsWith(ValidationRuleKey.PATTERN);
  const entries = Object.entries(rules ?? {});
  const patterns = entries.filter(isPattern).map(([, rule]) => rule);

  const validators: Rule[] = entries
    .filter((entry) => !isPattern(entry))
    .map(([type, [compValue, message]]) => ({ type, compValue, message, stripNumeralFormat }));
  if (controlType.startsWith(QuestionType.CURRENCY_QUESTION) && !isCalculated) {
    validators.push({
      type: ValidationRuleKey.MAX_DIGITS,
      compValue: '13',
      message: 'Must be 15 digits or less, including 2 decimal places',
      stripNumeralFormat,
    });
  }
  if (patterns.length > 0) {
    const compValues = patterns.map(([compValue]) => compValue);
    const messages = patterns.map(([, message]) => message);
    validators.push({ type: ValidationRuleKey.PATTERN, compValues, messages, stripNumeralFormat });
  }
  return validators;
}
