const area = 'vandrel.app.taxcenter.occupationCodes';

/** For tests and automation. */
export const ids = {
  page: area,
  workers: `${area}.workers`,
  finishLater: `${area}.guide.finishLater`,
  way: `${area}.way`,
  search: `${area}.search`,
  typed: `${area}.typed`,
  check: `${area}.check`,
  done: `${area}.done`,
  review: `${area}.done.review`,
  taxCenter: `${area}.done.taxCenter`,
  /** With the code behind it. */
  occupation: `${area}.occupation.`,
} as const;
