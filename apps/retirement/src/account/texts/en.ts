export const en = {
  'retirement.account.balance': 'Account balance',
  'retirement.account.balanceAsOf': 'Account balance, {0}',
  'retirement.account.pages': 'More about this account',
  'retirement.accountActivityCard.title': 'Account activity',
  'retirement.accountActivityCard.message': 'Changes and requests, with their dates.',
  'retirement.employeeTransactionsCard.title': 'Balance and transactions',
  'retirement.employeeTransactionsCard.message':
    'All money in and out, with statements to download.',
  'retirement.contributionsAndEligibilityCard.title': 'Contributions and eligibility',
  'retirement.contributionsAndEligibilityCard.message':
    'Current contributions, eligibility dates and vested balance.',
  'retirement.employeeInvestmentsCard.title': 'Investments',
  'retirement.employeeInvestmentsCard.message': 'The funds this account is invested in.',
  'retirement.employeeLoansCard.title': 'Loans',
  'retirement.employeeLoansCard.message': 'What was borrowed, and what is still owed.',
  'retirement.rolloverAndWithdrawalCard.title': 'Rollovers and withdrawals',
  'retirement.rolloverAndWithdrawalCard.message':
    'Money that left the plan, or came from another one.',

  'retirement.employeeDetailsOverview.title': 'Rate of return',
  'retirement.employeeDetailsOverview.own': 'Year to date',
  'retirement.employeeDetailsOverview.recordkeeper': 'As the recordkeeper reports it',
  'retirement.employeeDetailsOverview.asOf': 'As of',
  'retirement.employeeDetailsOverview.rorNotAvailable': 'The rate of return isn’t available now.',

  'retirement.beneficiariesCard.title': 'Beneficiaries',
  'retirement.beneficiariesCard.none': 'No beneficiaries yet.',
  'retirement.beneficiariesCard.primary': 'Primary',
  'retirement.beneficiariesCard.secondary': 'Secondary',
  'retirement.beneficiariesCard.more': 'More details',
  'retirement.beneficiariesMoreDetails.header': 'Beneficiaries',
  'retirement.beneficiariesMoreDetails.closeButton': 'Close',
  'retirement.beneficiariesMoreDetails.share': 'Share',
  'retirement.beneficiariesMoreDetails.ssnOrItin': 'SSN or ITIN',
  'retirement.beneficiariesMoreDetails.ssnMasked': '•••-••-{0}',
  'retirement.beneficiariesMoreDetails.birthDate': 'Birth date',
  'retirement.beneficiariesMoreDetails.address': 'Address',
  'retirement.beneficiariesMoreDetails.email': 'Email',
  'retirement.beneficiariesMoreDetails.phone': 'Phone',

  'retirement.contributionsAndEligibility.banner.title': 'What goes into the account',
  'retirement.contributionsAndEligibility.banner.message':
    'How much is contributed, by whom, and by which rules.',
  'retirement.contributionsAndEligibility.banner.estimatedIncome.title': 'Estimated annual income',
  'retirement.contributionsCard.title': 'Contributions',
  'retirement.contributionsCard.none': 'No current contributions.',
  'retirement.contributionsCard.lastContribution.title': 'Last contribution',
  'retirement.contributionsCard.mostRecentContribution.date': '{0}',
  'retirement.AutoIncreaseCard.title': 'Automatic increase',
  'retirement.AutoIncreaseCard.on': 'On',
  'retirement.AutoIncreaseCard.off': 'Off',
  'retirement.AutoIncreaseCard.roth.title': 'Roth',
  'retirement.AutoIncreaseCard.pretax.title': 'Pre-tax',
  'retirement.AutoIncreaseCard.next': '{0}, next on {1}',
  'retirement.AutoIncreaseCard.none': 'No increase is planned.',
  'retirement.eligibilityCard.title': 'Eligibility',
  'retirement.eligibilityCard.deferral.title': 'Employee contributions',
  'retirement.eligibilityCard.profitSharing.title': 'Profit sharing',
  'retirement.eligibilityCard.match.title': 'Employer match',
  'retirement.eligibilityCard.none': 'No date is known yet.',
  'retirement.vestingCard.title': 'Vested balance',
  'retirement.vestingCard.vestedBalancePercentage': '{0} vested',

  'retirement.employeeInvestments.banner.title': 'How the money is invested',
  'retirement.employeeInvestments.banner.message':
    'Each fund’s current value, and its share of future contributions.',
  'retirement.employeeInvestmentsTable.title': 'Investments',
  'retirement.employeeInvestmentsTable.asOf': 'As of {0}',
  'retirement.employeeInvestmentsTable.fund': 'Fund',
  'retirement.employeeInvestmentsTable.assetClass': 'Invests in',
  'retirement.employeeInvestmentsTable.shares': 'Shares',
  'retirement.employeeInvestmentsTable.balance': 'Value',
  'retirement.employeeInvestmentsTable.future': 'Future contributions',
  'retirement.employeeInvestmentsTable.futureShort': '{0} of future contributions',
  'retirement.employeeInvestmentsTable.onlyFuture':
    'Nothing is invested yet. {0}’s next contribution will go into these funds.',
  'retirement.employeeInvestmentsTable.none': '{0} has no investments',
  'retirement.employeeInvestmentsTable.noneText': 'Funds appear here after the first contribution.',
  'retirement.employeeInvestments.nobody': 'This person',
  'retirement.employeeInvestments.guidedChoice.label': 'Investment advice',
  'retirement.employeeInvestments.guidedChoice.provider': 'Advice provider',
  'retirement.adviceLevel.selfDirected': 'No advice',
  'retirement.adviceLevel.guided': 'Advised',
  'retirement.adviceLevel.managed': 'Managed by an advisor',
  'retirement.InvestmentLineup.holding': 'Holding',
  'retirement.InvestmentLineup.holding.share': 'Shares',
  'retirement.InvestmentLineup.holding.value': 'Value',
  'retirement.InvestmentLineup.holding.price': 'Price of a share · {0}',
  'retirement.investmentDetails.title': 'Fund',
  'retirement.investmentDetails.resource': 'Documents',
  'retirement.investmentDetails.resource.fundFactSheet': 'Fact sheet',
  'retirement.investmentDetails.resource.prospectus': 'Prospectus',
  'retirement.investmentDetails.resource.mobileMessage.part1':
    'The fund’s fact sheet and prospectus can’t be opened here.',
  'retirement.investmentDetails.resource.mobileMessage.part2':
    'Sign in on a computer to read them.',

  'retirement.employeeData.accountActivity.page.list': 'Account activity',
  'retirement.employeeData.accountActivity.page.list.none': 'No activity yet',
  'retirement.employeeData.accountActivity.page.list.noneText':
    'Changes and requests for this account appear here.',
  'retirement.employeeData.accountActivity.page.tableColumn.date': 'Date',
  'retirement.employeeData.accountActivity.page.tableColumn.action': 'Action',
  'retirement.employeeData.accountActivity.page.tableColumn.confirmationNumber':
    'Confirmation number',
  'retirement.employeeData.accountActivity.page.list.detail.error':
    'The details can’t be shown now. Try again later.',
  'retirement.employeeData.accountActivity.page.list.detail.fundTransfer.rebalance.title':
    'The whole account was rebalanced:',
  'retirement.employeeData.accountActivity.page.list.detail.fundTransfer.from': 'From',
  'retirement.employeeData.accountActivity.page.list.detail.fundTransfer.to': 'To',
  'retirement.employeeData.accountActivity.page.list.detail.fundElection':
    'Future contributions go into',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.preTax':
    'Pre-tax',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.roth': 'Roth',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.catchUp':
    'Catch-up',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.rothCatchUp':
    'Roth catch-up',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.militaryMakeupPreTax':
    'Military make-up, pre-tax',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.profitSharingElective':
    'Profit sharing',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.safeHarborNonElective':
    'Safe harbor',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.frequency.weekly':
    'every week',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.frequency.biweekly':
    'every two weeks',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.frequency.semimonthly':
    'twice a month',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.frequency.monthly':
    'every month',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.estimatedComp':
    'Estimated annual pay:',
  'retirement.employeeData.accountActivity.page.list.detail.loanInitiation.label': 'Loan',
  'retirement.employeeData.accountActivity.page.list.detail.loanInitiation.amount': 'Amount:',
  'retirement.employeeData.accountActivity.page.list.detail.loanInitiation.moreInfo.message':
    'See the loan for its balance and payments.',
  'retirement.employeeData.accountActivity.page.list.detail.loanInitiation.moreInfo.button':
    'Take me there',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.status':
    'Automatic rebalancing: {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.status.on': 'on',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.status.off': 'off',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.frequency.quarterly':
    'Every quarter, next on {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.frequency.semiannually':
    'Twice a year, next on {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.frequency.annually':
    'Every year, next on {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.status':
    'Automatic increase: {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.status.on': 'on',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.status.off': 'off',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.type.PRE': 'Pre-tax',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.type.ROT': 'Roth',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.frequency':
    'more each time',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.next': 'Next on {0}',
  'retirement.employeeData.accountActivity.page.list.detail.address': 'New address',
  'retirement.employeeData.accountActivity.page.list.detail.bank': 'New bank account',
  'retirement.employeeData.accountActivity.page.list.detail.bank.checking': 'Checking',
  'retirement.employeeData.accountActivity.page.list.detail.bank.savings': 'Savings',
  'retirement.employeeData.accountActivity.page.list.detail.distribution': 'paid out to',
  'retirement.employeeData.accountActivity.page.list.detail.delivery.electronic':
    'Plan notices are now delivered electronically.',
  'retirement.employeeData.accountActivity.page.list.detail.delivery.mail':
    'Plan notices are now delivered by mail.',
  'retirement.employeeData.accountActivity.page.list.detail.declined':
    'Chose not to take part in the plan.',
  'retirement.employeeData.accountActivity.page.list.detail.declined.until':
    'That can be changed until {0}.',
};
export type Key = keyof typeof en;
