const part = 'planInfo.erContributions';
const dialog = `${part}.changeDateDialog`;
const table = `${part}.calculatedProfitShareTable`;

export const ids = {
  PLAN_INFO: {
    ER_CONTRIBUTIONS: {
      TABLE: `${part}.table`,
      EXPORT: `${part}.export`,
      MAKE: `${part}.make`,
      TRIPLE_DOTS: `${part}.tripleDots`,
      FLYOUT_VIEW_DETAILS: `${part}.flyoutViewDetails`,
      MANAGE_BUTTON: `${part}.manageButton`,
      ALREADY_FUNDED: {
        TITLE: `${part}.alreadyFunded.title`,
        BODY: `${part}.alreadyFunded.body`,
        BACK_BUTTON: `${part}.alreadyFunded.backButton`,
        VIEW_CONTRIBUTIONS_BUTTON: `${part}.alreadyFunded.viewContributionsButton`,
      },
      CONTRIBUTIONS_COMPLETE_BANNER: `${part}.contributionsCompleteBanner`,
      CHANGE_DATE_DIALOG: {
        BANNER: `${dialog}.banner`,
        RUN_AGAIN_BUTTON: `${dialog}.runAgainButton`,
        OPEN: `${dialog}.open`,
        SAVE: `${dialog}.save`,
      },
      CANCEL: `${part}.cancel`,
      MISSING_DATA_NOTIFICATION: `${part}.missingDataNotification`,
      GO_TO_EMPLOYEE_DATA_BUTTON: `${part}.goToEmployeeDataButton`,
      CALCULATED_PROFIT_SHARE_TABLE: {
        TABLE: `${table}.table`,
        TOTALS: `${table}.totals`,
        HELP: `${table}.help`,
        OVER_415_LIMIT: `${table}.over415Limit`,
        NO_BANK_ACCOUNT: `${table}.noBankAccount`,
      },
      CHOOSE_CONTRIBUTION: {
        WORK_OUT: `${part}.chooseContribution.workOut`,
        SEND: `${part}.chooseContribution.send`,
        CONFIRMATION: `${part}.chooseContribution.confirmation`,
      },
    },
  },
} as const;
