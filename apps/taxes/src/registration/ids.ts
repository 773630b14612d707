import type { Question, StepId } from './way';

const root = 'vandrel.app.taxcenterweb';

/** Test ids. Parts of an element follow its id, for example `${ids.PROVIDED_ID_CARD}.edit`. */
export const ids = {
  TAX_AGENCY_LIST: `${root}.agencyList`,
  TAX_AGENCY: `${root}.agency`,
  PROVIDED_ID_CARD: `${root}.providedIdCard`,
  REGISTRATION_GUIDE_HEADER: `${root}.registrationGuide.header`,
  /** Followed by the question and the answer. */
  REGISTRATION_STATUS: `${root}.registrationStatus.question.`,
  TAX_PAYER_ID: `${root}.enterTaxPayerIdCard.inputTextBox`,
  TAX_PAYER_ID_ERROR: `${root}.enterTaxPayerIdCard.inputError`,
  ID_FORMAT: `${root}.enterTaxPayerIdCard.idFormatTooltip`,
  PATCH_FAILED: `${root}.patchFailedCard`,
  INSTRUCTIONS: `${root}.registrationInstructions`,
  REQUIRED_INFO: `${root}.registrationInstructionsStep.requiredInfoList`,
  STEP_LIST: `${root}.registrationInstructionsStep.instructionStepList`,
  ID_LOOKUP_INSTRUCTIONS_CARD: `${root}.idLookupInstructions`,
  CONFIRMATION: `${root}.confirmation`,
  TAX_AGENCY_FOOTER: `${root}.registrationGuide`,
} as const;

/** Returns the test id of a step. */
export const stepId = (step: StepId) => `${root}.registrationGuide.${step}`;

export const questionTestIds: Readonly<Record<Question, string>> = {
  isRegistered: 'Q1_CURRENTLY_REGISTERED',
  hasNumber: 'Q2_ID_NAME',
  by: 'Q3_HOW_DID_YOU_APPLY',
};
