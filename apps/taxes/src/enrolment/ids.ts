const area = 'vandrel.app.taxcenter.payments';
const guide = `${area}.guide`;

/** For tests and automation. */
export const ids = {
  page: area,
  search: `${area}.search`,
  eligible: `${area}.eligible`,
  active: `${area}.active`,
  guide,
  finishLater: `${guide}.finishLater`,
  choice: `${guide}.choice`,
  authorization: `${guide}.authorization`,
  promptTax: `${guide}.promptTax`,
  signatory: `${guide}.signatory`,
  forms: `${guide}.forms`,
  documents: `${guide}.documents`,
  review: `${guide}.review`,
} as const;
