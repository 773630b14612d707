const area = 'vandrel.app.taxcenter.missingNumbers';

/** For tests and automation. */
export const ids = { page: area, workers: `${area}.workers`, question: `${area}.question`, failed: `${area}.failed` } as const;
