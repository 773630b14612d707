const area = 'vandrel.app.taxcenter.payments';
const guide = `${area}.guide`;

/** For tests and automation. Parts of something stand behind its id, and what there are several of ends with its name. */
export const ids = {
  page: area,
  lead: `${area}.banner`,
  content: `${area}.content`,
  search: `${area}.search`,
  eligible: `${area}.eligible`,
  active: `${area}.active`,
  /** The head of the guide, and its foot. */
  guide,
  /** With its name behind it. */
  banner: `${guide}.banner`,
  details: `${guide}.agencyDetails`,
  choice: `${guide}.choice`,
  decline: `${guide}.declineDialog`,
  authorization: `${guide}.authorization`,
  promptTax: `${guide}.promptTax`,
  instructions: `${guide}.authorizationInstructions`,
  help: `${guide}.collapsibleHelpSection`,
  signatory: `${guide}.signatory`,
  undelivered: `${guide}.signatory.deliveryError`,
  missing: `${guide}.signatory.missingInfo`,
  changeSignatory: `${guide}.signatory.editDialog`,
  forms: `${guide}.forms`,
  changeForms: `${guide}.forms.editDialog`,
  documents: `${guide}.documents`,
  unsigned: `${guide}.documents.unsignedDialog`,
  review: `${guide}.review`,
  stages: `${guide}.review.stepper`,
} as const;
