const area = 'vandrel.app.taxcenter.payments';
const guide = `${area}.guide`;

/** Test ids. Parts of an element follow its id, and repeated elements end with their name. */
export const ids = {
  page: area,
  lead: `${area}.banner`,
  content: `${area}.content`,
  search: `${area}.search`,
  eligible: `${area}.eligible`,
  active: `${area}.active`,
  /** The following ids belong to the guide, with its title and its buttons. */
  guide,
  /** Followed by the banner's name. */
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
