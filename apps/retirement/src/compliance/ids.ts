const employees = 'complianceApp.eeDataBanner';
const funding = 'complianceApp.qnecToBeFundedBanner';
const amounts = 'complianceApp.stepThreeAmounts';
const confirmation = 'complianceApp.confirmationPage';
const fund = 'adpAcp.stepTwo';
const percent = 'topHeavy.corrections.profitSharingCorrection.customPercent';

const topHeavyContents = <P extends string>(part: P) =>
  ({
    ACCOUNT_BALANCE: `${part}.accountBalance`,
    NON_KEY_EMPLOYEE_PERCENT: `${part}.nonKeyEmployeePercent`,
    KEY_EMPLOYEE_PERCENT: `${part}.keyEmployeePercent`,
    TOP_HEAVY_TOOLTIP: `${part}.topHeavyTooltip`,
  }) as const;

/** Test ids. */
export const ids = {
  COMPLIANCE_APP: {
    FIND_A_FEATURE: 'complianceApp.findAFeature',
    GOT_TO_CLASSIC: 'complianceApp.gotToClassic',
    MAIN_GRID: 'complianceApp.mainGrid',
    REPORT_ERROR: 'complianceApp.reportError',
    /** The button in the dialog has the same id with ".button" at the end. */
    TESTS_RUNNING: { DIALOG: 'complianceApp.testsRunning.dialog' },
    ANNUAL_FORMS_8955_BUTTON: 'complianceApp.annualForms8955Button',
    COMPLIANCE_FORM_COLLAPSABLE: 'complianceApp.complianceFormCollapsable',
    EE_DATA_BANNER: {
      MISSING_DATA: `${employees}.missingData`,
      NO_MISSING_DATA: `${employees}.noMissingData`,
      BUTTON: `${employees}.button`,
    },
    PRIOR_YEAR_SECTION: 'complianceApp.priorYearSection',
    PRIOR_YEAR_PENDING: 'complianceApp.priorYearPending',
    CURRENT_YEAR_SECTION: 'complianceApp.currentYearSection',
    QNEC_TO_BE_FUNDED_BANNER: {
      BANNER: `${funding}.banner`,
      DISMISS_BUTTON: `${funding}.dismissButton`,
      DEADLINE_PASSED_BANNER: `${funding}.deadlinePassedBanner`,
    },
    TOP_HEAVY_CONTENTS_CURRENT_YEAR: topHeavyContents('complianceApp.topHeavyContentsCurrentYear'),
    TOP_HEAVY_CONTENTS_PREVIOUS_YEAR: topHeavyContents(
      'complianceApp.topHeavyContentsPreviousYear',
    ),
    STEP_THREE_AMOUNTS: {
      SUBTOTAL: `${amounts}.subtotal`,
      PRIOR_YEAR_FORFEITURES: `${amounts}.priorYearForfeitures`,
      TOTAL: `${amounts}.total`,
      BANK_ACCOUNT: `${amounts}.bankAccount`,
    },
    CONFIRMATION_PAGE: { BOX: `${confirmation}.box` },
  },
  ADP_ACP: {
    COLLAPSABLE: { ESTIMATED_AFTER_APRIL_BANNER: 'adpAcp.collapsable.estimatedAfterAprilBanner' },
    MAKE_CORRECTIONS_BTN: 'adpAcp.makeCorrectionsBtn',
    REPORT: 'adpAcp.report',
    REVIEW_CENSUS_BANNER: 'adpAcp.reviewCensusBanner',
    VERIFY_CHECK: 'adpAcp.verifyCheck',
    VERIFY_CHECK_INPUT: 'adpAcp.verifyCheckInput',
    CONTINUE_BTN: 'adpAcp.continueBtn',
    STEP_TWO: {
      QNEC_TO_BE_FUNDED_SECTION: `${fund}.qnecToBeFundedSection`,
      BACK_BTN: `${fund}.backBtn`,
      CONTINUE_BTN: `${fund}.continueBtn`,
    },
  },
  TOP_HEAVY: {
    COLLAPSABLE: { ESTIMATED_AFTER_APRIL_BANNER: 'topHeavy.collapsable.estimatedAfterAprilBanner' },
    MAKE_CORRECTIONS_BTN: 'topHeavy.makeCorrectionsBtn',
    REPORT: 'topHeavy.report',
    VERIFY_CHECK: 'topHeavy.verifyCheck',
    VERIFY_CHECK_INPUT: 'topHeavy.verifyCheckInput',
    CONTINUE_BTN: 'topHeavy.continueBtn',
    CORRECTIONS: {
      PROFIT_SHARING_CORRECTION: {
        CUSTOM_PERCENT: { INPUT: `${percent}.input`, UPDATE_BUTTON: `${percent}.updateButton` },
      },
    },
  },
  CORRECTION: {
    /** Followed by the method, and by the part of the card. */
    OPTION: 'correction.option',
    TABLE: 'correction.table',
    SAVE: 'correction.save',
  },
} as const;
