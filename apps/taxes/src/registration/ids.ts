const root = 'vandrel.app.taxcenterweb';

/** For tests and automation. */
export const ids = {
  TAX_AGENCY_LIST: `${root}.agencyList`,
  TAX_AGENCY: `${root}.agency`,
  PROVIDED_ID_CARD: `${root}.providedIdCard`,
  REGISTRATION_GUIDE_HEADER: `${root}.registrationGuide.header`,
  /** With the question behind it, and then the answer. */
  REGISTRATION_STATUS: `${root}.registrationStatus.question.`,
  TAX_PAYER_ID: `${root}.enterTaxPayerIdCard.inputTextBox`,
  ID_FORMAT: `${root}.enterTaxPayerIdCard.idFormatTooltip`,
  PATCH_FAILED: `${root}.patchFailedCard`,
  INSTRUCTIONS: `${root}.registrationInstructions`,
  REQUIRED_INFO: `${root}.registrationInstructionsStep.requiredInfoList`,
  STEP_LIST: `${root}.registrationInstructionsStep.instructionStepList`,
  ID_LOOKUP_INSTRUCTIONS_CARD: `${root}.idLookupInstructions`,
  CONFIRMATION: `${root}.confirmation`,
  /** With the step behind it. */
  STEP: `${root}.registrationGuide.`,
} as const;
