const root = 'vandrel.app.taxcenter.checklist';

/**
 * Test ids. Repeated elements end with their name, and parts of an element with the name of the
 * part.
 */
export const ids = {
  TAX_CHECKLIST: {
    HEADER: `${root}.header`,
    TAX_CHECKLIST_TABLE: `${root}.table`,
    UPDATE_STATUS_ERROR: `${root}.updateStatusError`,
  },
  CHECKLIST_ITEM_REVIEW_STEP: {
    /** The ids of the next button and of the message begin with this one. */
    ID: `${root}.review`,
    HEADER: `${root}.review.header`,
    INSTRUCTIONS_CARD: `${root}.review.instructions`,
    STATUS_SELECTION_CARD: `${root}.review.statusSelection`,
    VIEW_ONLY_CARD: `${root}.review.viewOnly`,
  },
} as const;
