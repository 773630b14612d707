const root = 'vandrel.app.taxcenter.landing';

/** Test ids. Repeated elements end with their name. */
export const ids = {
  TAX_CENTER_LANDING: root,
  reviewItems: `${root}.reviewItems`,
  reviewItem: (type: string, part = '') => `${root}.reviewItem.${type}${part && `.${part}`}`,
  navCard: (name: string) => `${root}.${name}`,
  /** Both ids end with ".mobile" if the dates are shown between the other cards, as on a phone. */
  TAX_CENTER_UPCOMING_DATES: {
    UPCOMING_DATES_SECTION: `${root}.upcomingDates`,
    UPCOMING_DATES_CARD: `${root}.upcomingDatesCard`,
  },
} as const;
