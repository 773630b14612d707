const area = 'vandrel.app.taxcenter.occupationCodes';

/** For tests and automation. Parts of something stand behind its id: `${ids.done}.optionsTitle`. */
export const ids = {
  off: 'TaxCenterMissingSOCCodeFeatureSwitchWrapperTestId',
  page: area,
  workers: `${area}.workers`,
  /** The head of the guide, and its foot. */
  guide: `${area}.guide`,
  way: `${area}.way`,
  search: `${area}.search`,
  noneFound: 'vandrel.app.taxcenterweb.noSOCCodeSelectedCard',
  typed: `${area}.typed`,
  check: `${area}.check`,
  done: `${area}.done`,
  banner: `${area}.done.banner`,
  givenTo: `${area}.done.appliedTo`,
  /** With one of its parts and the code behind it. */
  occupation: `${area}.occupation`,
} as const;
