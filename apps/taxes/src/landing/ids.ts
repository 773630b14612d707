const root = 'vandrel.app.taxcenter.landing';

/** For tests and automation. What there are several of ends with its name. */
export const ids = {
  TAX_CENTER_LANDING: root,
  reviewItems: `${root}.reviewItems`,
  reviewItem: (type: string, part = '') => `${root}.reviewItem.${type}${part && `.${part}`}`,
  navCard: (name: string) => `${root}.${name}`,
  /** Where they stand among all else, as on a phone, both end with ".mobile". */
  TAX_CENTER_UPCOMING_DATES: { UPCOMING_DATES_SECTION: `${root}.upcomingDates`, UPCOMING_DATES_CARD: `${root}.upcomingDatesCard` },
} as const;
