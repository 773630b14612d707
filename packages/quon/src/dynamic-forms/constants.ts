/** What a question asks for. More may follow in a question's type, such as the columns that it takes. */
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
  /** A question may have several; their keys begin with this. */
  PATTERN: 'pattern',
} as const;
