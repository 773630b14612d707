const area = 'vandrel.app.taxcenter.missingNumbers';

export const ids = {
  page: area,
  workers: `${area}.workers`,
  question: `${area}.question`,
  failed: `${area}.failed`,
} as const;
