/** Test ids. */
export const censusTestIds = {
  STEP: 'census.step',
  BACK: 'census.back',
  CANCEL: 'census.cancel',
  CONTINUE: 'census.continue',
  SAVE: 'census.save',
  CONFIRMATION: 'census.confirmation',
  LEARN_ABOUT_CLASSIFICATIONS: 'census.learnAboutClassifications',
  CLASSIFICATION: 'census.classification',
  ALLOCATION_GROUP: 'census.allocationGroup',
  TEMPLATE: 'census.template',
  FILE: 'census.file',
  /** Followed by the code of the error. */
  FILE_FAULT: 'census.file.fault',
  SUMMARY: 'census.summary',
  /** Followed by the id of the card. */
  CARD: 'census.card',
} as const;
