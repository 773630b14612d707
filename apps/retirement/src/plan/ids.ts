/** Test ids. */
export const ids = {
  PLAN_INFO: {
    BILLING: 'planInfo.billing',
    ASSET_BY_FUND: {
      /** Followed by the asset class. The percentage has ".value" at the end. */
      COLOR_LEGEND: 'planInfo.assetByFund.colorLegend',
    },
  },
  RETIREMENT_DASHBOARD: {
    ADOPTION_AGREEMENT_BANNER: 'retirementDashboard.adoptionAgreementBanner',
  },
  PLAN_SUMMARY: {
    PENDING_PLAN_CHANGE_NOTIFICATION: 'planSummary.pendingPlanChangeNotification',
    PARTICIPATION_CONTRIBUTION_MONEY_IN_COLLAPSABLE:
      'planSummary.participationContributionMoneyInCollapsable',
    PARTICIPATION_CONTRIBUTION_MONEY_IN_LEARN_ABOUT_LIMITS:
      'planSummary.participationContributionMoneyInLearnAboutLimits',
    PARTICIPATION_CONTRIBUTION_MONEY_IN_AUTO_ENROLLMENT_BUTTON:
      'planSummary.participationContributionMoneyInAutoEnrollmentButton',
    AUTO_ENROLLMENT_PARTICIPANT_CONTRIBUTION_DIALOG:
      'planSummary.autoEnrollmentParticipantContributionDialog',
    EMPLOYER_CONTRIBUTION_MONEY_IN_COLLAPSABLE:
      'planSummary.employerContributionMoneyInCollapsable',
    EMPLOYER_CONTRIBUTION: {
      RESTRICTIONS: 'planSummary.employerContribution.restrictions',
      PROFIT_SHARING: 'planSummary.employerContribution.profitSharing',
      MATCH: 'planSummary.employerContribution.match',
    },
    MONEY_OUT: 'planSummary.moneyOut',
  },
  AMENDMENT_APPROVAL: {
    DRAFT_ADOPTION_AGREEMENT_TILE: 'amendmentApproval.draftAdoptionAgreementTile',
    DRAFT_ADOPTION_AGREEMENT_DOWNLOAD_BTN: 'amendmentApproval.draftAdoptionAgreementDownloadBtn',
    DRAFT_ADOPTION_AGREEMENT_DOWNLOAD_TOAST:
      'amendmentApproval.draftAdoptionAgreementDownloadToast',
    APPROVAL: 'amendmentApproval.approval',
    CONFIRMATION: {
      STEP: {
        CAPTION: 'amendmentApproval.confirmation.step.caption',
        DESCRIPTION: 'amendmentApproval.confirmation.step.description',
        CONFIRMATION_BUTTON: 'amendmentApproval.confirmation.step.confirmationButton',
      },
    },
  },
  DOCS_AND_FORMS: {
    /** Followed by the table, and by the document or one of its files. */
    VIEW: 'docsAndForms.view',
    VIEW_MENU: 'docsAndForms.viewMenu',
    VIEW_ITEM: 'docsAndForms.viewItem',
    /** Followed by the table. */
    FILTER: 'docsAndForms.filter',
    FILTER_OPTION: 'docsAndForms.filterOption',
    PEP_NOTIFICATION: {
      CARD: 'docsAndForms.pepNotification.card',
      MODAL: {
        CONTAINER: 'docsAndForms.pepNotification.modal.container',
        HEADER: 'docsAndForms.pepNotification.modal.header',
        DESCRIPTION: 'docsAndForms.pepNotification.modal.description',
        LIST: 'docsAndForms.pepNotification.modal.list',
        BUTTON: 'docsAndForms.pepNotification.modal.button',
      },
    },
  },
  CLIENT_REPORTS: {
    /** Followed by the report. */
    ROW: 'clientReports.row',
    RANGE: 'clientReports.range',
    CUSTOM_RANGE: 'clientReports.customRange',
    DOWNLOAD: 'clientReports.download',
  },
  BILLING_DELIVERY: {
    CARD: 'billingDelivery.card',
    EDIT: 'billingDelivery.edit',
  },
} as const;
