const actions = 'entOrg.actions';
const details = 'entOrgDetails';

/** The ids for tests and automation. */
export const ids = {
  ENT_ORG: {
    ACTIONS: {
      ADD: `${actions}.add`,
      EDIT: `${actions}.edit`,
      MOVE: `${actions}.move`,
      COPY: `${actions}.copy`,
      END: `${actions}.end`,
      TIMELINE: `${actions}.timeline`,
    },
    ORG_DETAILS: { ERROR: 'entOrg.orgDetails.error' },
    SEARCH_RESULTS: { ERROR: 'entOrg.searchResults.error' },
    TAB_CONTENTS: { LIMITED_ACCESS_BANNER: 'entOrg.tabContents.limitedAccessBanner' },
  },
  ENT_ORG_DETAILS: {
    STATUS: `${details}.status`,
    LEVEL: `${details}.level`,
    PARENT: `${details}.parent`,
    NUMBER: `${details}.number`,
    START_DATE: `${details}.startDate`,
    END_DATE: `${details}.endDate`,
  },
  /** The buttons that close the banners. */
  ENT: {
    ORG: {
      FUTURE_CHANGES_BANNER: { CLOSE: 'ent.org.futurechangesbanner.close' },
      LIMITED_ACCESS_BANNER: { CLOSE: 'ent.org.limitedAccessBanner.close' },
    },
  },
  EFFECTIVITY_PICKER_FORM: 'effectivity-picker-form',
} as const;
