import { QuestionType, ValidationRuleKey } from './constants';

/** By rule key: what the answer is compared with, and what to say when it does not conform. */
export type ValidationRules = Readonly<Record<string, readonly [compValue: string, message: string]>>;

export type Rule =
  | { type: string; compValue: string; message: string; stripNumeralFormat: boolean }
  | { type: string; compValues: string[]; messages: string[]; stripNumeralFormat: boolean };

/** A question's rules as its form's validators take them: one by one, and the patterns together, last. */
export function asValidators(controlType: string, rules?: ValidationRules | null, isCalculated = false): Rule[] {
  const stripNumeralFormat = controlType === QuestionType.INTEGER_QUESTION;
  const isPattern = ([key]: [string, unknown]) => key.startsWith(ValidationRuleKey.PATTERN);
  const entries = Object.entries(rules ?? {});
  const patterns = entries.filter(isPattern).map(([, rule]) => rule);

  const validators: Rule[] = entries
    .filter((entry) => !isPattern(entry))
    .map(([type, [compValue, message]]) => ({ type, compValue, message, stripNumeralFormat }));
  if (controlType.startsWith(QuestionType.CURRENCY_QUESTION) && !isCalculated) {
    const message = 'Must be 15 digits or less, including 2 decimal places';
    validators.push({ type: ValidationRuleKey.MAX_DIGITS, compValue: '13', message, stripNumeralFormat });
  }
  if (patterns.length > 0) {
    const compValues = patterns.map(([compValue]) => compValue);
    const messages = patterns.map(([, message]) => message);
    validators.push({ type: ValidationRuleKey.PATTERN, compValues, messages, stripNumeralFormat });
  }
  return validators;
}
