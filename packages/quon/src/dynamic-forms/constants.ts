/**
 * The start of a question's type. The type may contain more after it, such as the number of
 * columns.
 */
export const QuestionType = {
  TEXT_QUESTION: 'TEXT_QUESTION',
  DATE_QUESTION: 'DATE_QUESTION',
  ZIP_QUESTION: 'ZIP_QUESTION',
  CURRENCY_QUESTION: 'CURRENCY_QUESTION',
  INTEGER_QUESTION: 'INTEGER_QUESTION',
  TEL_GROUPING: 'TEL_GROUPING',
} as const;

export const ValidationRuleKey = {
  REQUIRED: 'required',
  MIN_LENGTH: 'minLength',
  MAX_LENGTH: 'maxLength',
  MAX_DIGITS: 'maxDigits',
  /** A question can have several patterns. Their keys begin with this word. */
  PATTERN: 'pattern',
} as const;
