/** Test ids. */
export const ids = {
  LANDING_TILE: {
    TILE_CONTAINER: 'landingTile.tileContainer',
    BANNER: 'landingTile.banner',
    PIGGY_COINS_SVG: 'landingTile.piggyCoinsSvg',
    NEW_RETIREMENT_BUTTON: 'landingTile.newRetirementButton',
  },
  CLIENT_SELECTOR: {
    /** Followed by the ids of the plan and the company. */
    SELECT_OPTION: 'clientSelector.selectOption',
    COLLAPSE_SINGLE: 'clientSelector.collapseSingle',
    EXPAND_SINGLE: 'clientSelector.expandSingle',
  },
  RETIREMENT_DASHBOARD: {
    ADOPTION_AGREEMENT_BANNER: 'retirementDashboard.adoptionAgreementBanner',
    EMPLOYEES: 'retirementDashboard.employees',
    CONTACT: 'retirementDashboard.contact',
  },
  AMENDMENT_APPROVAL: {
    ADOPTION_AGREEMENT_BANNER_REVIEW_DRAFT_BUTTON:
      'amendmentApproval.adoptionAgreementBannerReviewDraftButton',
  },
} as const;
