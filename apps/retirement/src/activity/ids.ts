/** Test ids. */
export const ids = {
  PLAN_ACTIVITY: {
    FILTER: {
      BANNER: 'planActivity.filter.banner',
      BUTTON: 'planActivity.filter.button',
      DIALOG: 'planActivity.filter.dialog',
    },
    /** Followed by the code of an activity, or by the label of a category. */
    CARD: {
      ACTIVITY_ITEM: {
        LABEL: 'planActivity.card.activityItem.label',
        VALUE: 'planActivity.card.activityItem.value',
      },
    },
    TRANSACTIONS: 'planActivity.transactions',
    STATEMENTS: {
      BUTTON: 'planActivity.statements.button',
      DIALOG: 'planActivity.statements.dialog',
      EMPTY: 'planActivity.statements.dialog.empty',
    },
  },
} as const;
