const root = 'vandrel.app.taxcenter.landing';

/** For tests and automation. What there are several of ends with its name. */
export const ids = {
  TAX_CENTER_LANDING: root,
  reviewItem: (type: string, part = '') => `${root}.reviewItem.${type}${part && `.${part}`}`,
  navCard: (name: string) => `${root}.${name}`,
  TAX_CENTER_UPCOMING_DATES: { UPCOMING_DATES_SECTION: `${root}.upcomingDates`, UPCOMING_DATES_CARD: `${root}.upcomingDatesCard` },
} as const;
