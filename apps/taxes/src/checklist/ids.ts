const root = 'vandrel.app.taxcenter.checklist';

/** For tests and automation. What there are several of ends with its name, and each part of something with what it is. */
export const ids = {
  TAX_CHECKLIST: { HEADER: `${root}.header`, TAX_CHECKLIST_TABLE: `${root}.table`, UPDATE_STATUS_ERROR: `${root}.updateStatusError` },
  CHECKLIST_ITEM_REVIEW_STEP: {
    /** Also the way on and the toast stand behind it. */
    ID: `${root}.review`,
    HEADER: `${root}.review.header`,
    INSTRUCTIONS_CARD: `${root}.review.instructions`,
    STATUS_SELECTION_CARD: `${root}.review.statusSelection`,
    VIEW_ONLY_CARD: `${root}.review.viewOnly`,
  },
} as const;
