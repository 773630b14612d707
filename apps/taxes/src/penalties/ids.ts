const area = 'vandrel.app.taxcenter.penalties';

/** For tests and automation. */
export const ids = {
  page: area,
  submit: `${area}.submit`,
  open: `${area}.open`,
  closed: `${area}.closed`,
  help: `${area}.help`,
  /** Followed by "open" or "closed". */
  none: `${area}.none`,
} as const;
