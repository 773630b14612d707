export const helpPaneIds = {
  home: 'vandrel.app.helpcenter.shared.fab.home',
  /** Opened with the context `{ id }`, the id of an article. */
  article: 'vandrel.app.helpcenter.shared.fab.article',
  assistant: 'vandrel.app.quonassistant',
  loginAssistant: 'vandrel.app.quonbot',
  consumerAssistant: 'vandrel.app.quonbot.consumer',
} as const;

export const helpTopics = [
  'SIGN_IN',
  'PAY',
  'PAYROLL',
  'TIME',
  'PEOPLE',
  'DOCUMENTS',
  'REPORTS',
  'COMPANY',
] as const;

export const hrQuestionCategories = [
  'HIRING',
  'PAY_AND_HOURS',
  'LEAVE',
  'CONDUCT',
  'LEAVING',
  'OTHER',
] as const;
export const shortestHrQuestion = 10;

export const ticketTypes = ['REPRINT_W2', 'PAYROLL', 'ACCESS'] as const;
export const ticketStatuses = ['OPEN', 'IN_PROGRESS', 'ANSWERED', 'CLOSED'] as const;
export const deliveryMethods = ['PORTAL', 'MAIL'] as const;
