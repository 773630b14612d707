const area = 'vandrel.app.taxcenter.occupationCodes';

/** Test ids. Parts of an element follow its id, for example `${ids.done}.optionsTitle`. */
export const ids = {
  off: 'TaxCenterMissingSOCCodeFeatureSwitchWrapperTestId',
  page: area,
  workers: `${area}.workers`,
  /** The following ids belong to the guide, with its title and its buttons. */
  guide: `${area}.guide`,
  way: `${area}.way`,
  search: `${area}.search`,
  noneFound: 'vandrel.app.taxcenterweb.noSOCCodeSelectedCard',
  typed: `${area}.typed`,
  check: `${area}.check`,
  done: `${area}.done`,
  banner: `${area}.done.banner`,
  givenTo: `${area}.done.appliedTo`,
  /** Followed by the name of a part and the code. */
  occupation: `${area}.occupation`,
} as const;
