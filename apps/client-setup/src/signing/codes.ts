/** What documents are for, by how the types of their tasks begin. */
export const documentTypePrefixes = {
  agreement: ['DOCUMENT_ESIG_SERVICE_AGREEMENT'],
  taxPayments: ['DOCUMENT_ESIG_TAX_PAYMENT'],
  paperChecks: ['DOCUMENT_ESIG_PAPER_CHECK'],
  stateUnemployment: ['DOCUMENT_ESIG_STATE_UNEMPLOYMENT'],
} as const;

/** What has become of an envelope. Until it is signed the service has names of its own for how far it is. */
export const envelopeStatuses = {
  signed: 'SIGNED',
  completed: 'COMPLETED',
  declined: 'DECLINED',
  unverified: 'AUTHENTICATION_FAILED',
} as const;

/** The signer could not answer what only they should know. The firm sees to it. */
export const failedIdentityStatus = 'KBA_FAILED';
export const failedIdentityMessage = { type: 'SIGN_DOCUMENTS_KBA_FAILURE', active: 'ACTIVE' } as const;
