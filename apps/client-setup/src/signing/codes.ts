/** What documents are for. The type of a document's task starts with one of these prefixes. */
export const documentTypePrefixes = {
  agreement: ['DOCUMENT_ESIG_SERVICE_AGREEMENT'],
  taxPayments: ['DOCUMENT_ESIG_TAX_PAYMENT'],
  paperChecks: ['DOCUMENT_ESIG_PAPER_CHECK'],
  stateUnemployment: ['DOCUMENT_ESIG_STATE_UNEMPLOYMENT'],
} as const;

/** The final statuses of an envelope. Before that, the service uses other names. */
export const envelopeStatuses = {
  signed: 'SIGNED',
  completed: 'COMPLETED',
  declined: 'DECLINED',
  unverified: 'AUTHENTICATION_FAILED',
} as const;

/**
 * The status after the signer couldn't answer the questions about their identity. The firm then has
 * to check who they are.
 */
export const failedIdentityStatus = 'KBA_FAILED';
export const failedIdentityMessage = {
  type: 'SIGN_DOCUMENTS_KBA_FAILURE',
  active: 'ACTIVE',
} as const;
