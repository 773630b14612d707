const plan = 'loansAndDistributions';

/** Test ids. Those of a loan are followed by its number. */
export const ids = {
  EMPLOYEE_LOANS: {
    BANNER: {
      CONTAINER: 'employeeLoans.banner.container',
      ELIGIBLE_AMOUNT: { VALUE: 'employeeLoans.banner.eligibleAmount.value' },
    },
    PAST_LOANS: {
      COLLAPSE: 'employeeLoans.pastLoans.collapse',
      EMPTY: 'employeeLoans.pastLoans.empty',
      LOAN: {
        CARD: 'employeeLoans.pastLoans.loan.card',
        VIEW_DETAILS: 'employeeLoans.pastLoans.loan.viewDetails',
        STATUS: 'employeeLoans.pastLoans.loan.status',
      },
    },
  },
  LOAN_DETAILS: {
    SUMMARY: 'loanDetails.summary',
    PAYMENT_SCHEDULE: {
      TABLE: 'loanDetails.paymentSchedule.table',
      ERROR: 'loanDetails.paymentSchedule.error',
    },
  },
  ROLLOVER_AND_WITHDRAWAL: { BANNER: { CONTAINER: 'rolloverAndWithdrawal.banner.container' } },
  DISTRIBUTION_DETAILS: { FACTS: 'distributionDetails.facts' },
  AUTOMATED_ROLLOVER: {
    BANNER: 'automatedRollover.banner',
    BUTTON: 'automatedRollover.button',
    DIALOG: 'automatedRollover.dialog',
  },
  LOANS_AND_DISTRIBUTIONS: {
    CARD: `${plan}.card`,
    BANNER: { MAIN_SECTION: `${plan}.banner.mainSection` },
    LOANS_GRID: { TABLE: `${plan}.loansGrid.table` },
    DISTRIBUTIONS_GRID: { TABLE: `${plan}.distributionsGrid.table` },
    EMPLOYEE_DISTRIBUTIONS_GRID: {
      TABLE: `${plan}.employeeDistributionsGrid.table`,
      NO_DISTRIBUTIONS: `${plan}.employeeDistributionsGrid.noDistributions`,
    },
  },
} as const;
