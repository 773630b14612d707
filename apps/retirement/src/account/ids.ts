const card = <Name extends string>(name: Name) =>
  ({
    CARD: `${name}.card`,
    CARD_TITLE: `${name}.cardTitle`,
    CARD_MESSAGE: `${name}.cardMessage`,
  }) as const;
const banner = <Name extends string>(name: Name) =>
  ({
    CARD: `${name}.banner.card`,
    PARTS: {
      picture: `${name}.banner.illustration`,
      title: `${name}.banner.title`,
      text: `${name}.banner.message`,
    },
  }) as const;

const moreDetails = 'beneficiariesCard.moreDetails';
const holdings = 'investmentDetails.holdings';
const table = 'accountActivity.expandableTable';

/** Test ids. Prefixes are followed by the id of the record, and by the name of the part. */
export const ids = {
  BALANCE: 'employeeDetails.balance',
  ACCOUNT_ACTIVITY_WAY: card('accountActivity'),
  EMPLOYEE_TRANSACTIONS: card('employeeTransactions'),
  EMPLOYEE_LOANS: card('employeeLoans'),
  ROLLOVER_AND_WITHDRAWAL: card('rolloverAndWithdrawal'),

  EMPLOYEE_DETAILS_OVERVIEW: {
    CARD: 'employeeDetailsOverview.card',
    YTD_PREFIX: 'employeeDetailsOverview.ytdPrefix',
    AS_OF_PREFIX: 'employeeDetailsOverview.asOfPrefix',
    ROR_UNAVAILABLE_ERROR: 'employeeDetailsOverview.rorUnavailableError',
    DOWNTIME_ERROR: 'employeeDetailsOverview.downtimeError',
    OTHER_ERROR: 'employeeDetailsOverview.otherError',
  },
  BENEFICIARIES_CARD: {
    CARD: 'beneficiariesCard.card',
    PRIMARY_PREFIX: 'beneficiariesCard.primaryPrefix',
    SECONDARY_PREFIX: 'beneficiariesCard.secondaryPrefix',
    OTHER_PREFIX: 'beneficiariesCard.otherPrefix',
    MORE: 'beneficiariesCard.more',
    MORE_DETAILS: {
      MAIN_SECTION: `${moreDetails}.mainSection`,
      HEADER: `${moreDetails}.header`,
      PRIMARY_PREFIX: `${moreDetails}.primaryPrefix`,
      SECONDARY_PREFIX: `${moreDetails}.secondaryPrefix`,
      OTHER_PREFIX: `${moreDetails}.otherPrefix`,
      CLOSE_BUTTON: `${moreDetails}.closeButton`,
    },
  },

  CONTRIBUTIONS_AND_ELIGIBILITY: {
    ...card('contributionsAndEligibility'),
    BANNER: {
      ...banner('contributionsAndEligibility'),
      ESTIMATED_INCOME: {
        TITLE: 'contributionsAndEligibility.banner.estimatedIncome.title',
        VALUE: 'contributionsAndEligibility.banner.estimatedIncome.value',
      },
    },
  },
  CONTRIBUTIONS: { CARD: 'contributions.card', PREFIX: 'contributions.prefix' },
  AUTO_INCREASE: {
    CARD: 'autoIncrease.card',
    CARD_TITLE: 'autoIncrease.cardTitle',
    STATUS: 'autoIncrease.status',
    PREFIX: 'autoIncrease',
  },
  ELIGIBILITY: {
    CARD: 'eligibility.card',
    CARD_TITLE: 'eligibility.cardTitle',
    ENROLLMENT_STATUS: 'eligibility.enrollmentStatus',
    PREFIX: 'eligibility',
  },
  VESTING: { CARD: 'vesting.card', CARD_TITLE: 'vesting.cardTitle', PREFIX: 'vesting.prefix' },

  EMPLOYEE_INVESTMENTS: {
    ...card('employeeInvestments'),
    BANNER: banner('employeeInvestments'),
    TABLE: {
      TITLE: 'employeeInvestments.table.title',
      AS_OF_DATE: 'employeeInvestments.table.asOfDate',
    },
    /** Followed by the id of the fund. */
    FUND: 'employeeInvestments.fund',
    GUIDED_CHOICE: {
      CARD: 'employeeInvestments.guidedChoice.card',
      LABEL: 'employeeInvestments.guidedChoice.label',
      STATUS: 'employeeInvestments.guidedChoice.status',
    },
  },
  INVESTMENT_DETAILS: {
    HOLDINGS: {
      HOLDINGS_HEADER: `${holdings}.holdingsHeader`,
      HOLDINGS_SECTION: `${holdings}.holdingsSection`,
      HOLDINGS_SHARE: `${holdings}.holdingsShare`,
      HOLDINGS_VALUE: `${holdings}.holdingsValue`,
      HOLDINGS_PRICE: `${holdings}.holdingsPrice`,
    },
    RESOURCES: {
      RESOURCES_HEADER: 'investmentDetails.resources.resourcesHeader',
      FUND_FACT_SHEET: 'investmentDetails.resources.fundFactSheet',
      PROSPECTUS: 'investmentDetails.resources.prospectus',
    },
  },

  ACCOUNT_ACTIVITY: {
    EXPANDABLE_TABLE: {
      ROW: `${table}.row`,
      SORT_ARROW: `${table}.sortArrow`,
      EXPANDED_CONTENT: `${table}.expandedContent`,
      LOAN_DETAIL_TAKE_ME_THERE: `${table}.loanDetailTakeMeThere`,
    },
  },
} as const;
