export const en = {
  'retirement.contributionType.profit_share': 'Profit sharing',
  'retirement.contributionType.non_elective': 'Safe harbor',
  'retirement.contributionType.discretionary_year_end_match': 'Year-end match',
  'retirement.contributionType.forfeiture': 'Forfeiture',
  'retirement.contributionType.qnec': 'Test correction',
  'retirement.contributionType.top_heavy': 'Top-heavy minimum',
  'retirement.allocationStatus.complete': 'Complete',
  'retirement.allocationStatus.processing': 'Processing',
  'retirement.allocationStatus.negative_allocation': 'Negative amounts',
  'retirement.allocationStatus.no_email_address': 'Email missing',
  'retirement.allocationStatus.opted_out_auto_ach': 'Debit date missing',
  'retirement.allocationStatus.cancelled': 'Canceled',
  'retirement.quarter.1': '1st quarter of {0}',
  'retirement.quarter.2': '2nd quarter of {0}',
  'retirement.quarter.3': '3rd quarter of {0}',
  'retirement.quarter.4': '4th quarter of {0}',

  'retirement.erContributions': 'Your contributions',
  'retirement.erContributions.banner': 'Contributions outside payroll',
  'retirement.erContributions.banner.text': 'See what you contribute in addition to payroll.',
  'retirement.erContributions.banner.make':
    'Make a profit-sharing contribution to everyone in the plan. You’ll see each person’s share before you send it.',
  'retirement.erContributions.make': 'Make a contribution',
  'retirement.erContributions.export': 'Export',
  'retirement.erContributions.none': 'No contributions yet',
  'retirement.erContributions.noneText': 'Contributions you make outside payroll appear here.',
  'retirement.erContributions.type': 'Contribution',
  'retirement.erContributions.period': 'Period',
  'retirement.erContributions.achDate': 'Debit date',
  'retirement.erContributions.total': 'Total',
  'retirement.erContributions.status': 'Status',
  'retirement.erContributions.actions': 'Actions',
  'retirement.erContributions.three.dots.menu.title': 'Actions for {0}',
  'retirement.erContributions.flyout.viewDetails': 'View details',
  'retirement.erContributions.actions.manage': 'Manage',
  'retirement.erContributions.back': 'Back to employer contributions',
  'retirement.erContributions.missingData.button': 'Fill in missing data',

  'retirement.employerContributions.ps.alreadyFunded.dialog.annual.header':
    'You’ve already made a profit-sharing contribution for that year',
  'retirement.employerContributions.ps.alreadyFunded.dialog.monQtr.header':
    'You’ve already made a profit-sharing contribution for this period',
  'retirement.employerContributions.ye.alreadyFunded.dialog.annual.header':
    'You’ve already made a match contribution for that year',
  'retirement.employerContributions.alreadyFunded.dialog.annual.bodyText':
    'You can only make one a year.',
  'retirement.employerContributions.ps.alreadyFunded.dialog.monthly.bodyText':
    'You can only make one a month. Choose another month, or cancel the existing contribution first.',
  'retirement.employerContributions.ps.alreadyFunded.dialog.quarterly.bodyText':
    'You can only make one a quarter. Choose another quarter, or cancel the existing contribution first.',
  'retirement.employerContributions.ps.alreadyFunded.dialog.goBack.button': 'Go back',
  'retirement.employerContributions.ye.alreadyFunded.dialog.goIt.button': 'Got it',
  'retirement.employerContributions.ps.alreadyFunded.dialog.viewContribution.button':
    'View contribution',

  'retirement.contribution.title': '{0} contribution, {1}',
  'retirement.employerContributions.erContributionDetails.contributionComplete.banner.heading':
    'This contribution is complete',
  'retirement.employerContributions.erContributionDetails.contributionComplete.banner.content':
    'Calculated on {0}. Each person’s share is in their account.',
  'retirement.employerContributions.erContributionDetails.contributionComplete.forfeitures.banner.heading':
    'These forfeitures have been allocated',
  'retirement.employerContributions.erContributionDetails.contributionComplete.forfeitures.banner.content':
    'This unvested money is now in the accounts of the employees below.',
  'retirement.employerContributions.erContributionDetails.actionNeeded.banner.heading':
    'This contribution needs your attention',
  'retirement.employerContributions.erContributionDetails.actionNeeded.banner.content':
    'Your bank account won’t be debited until then.',
  'retirement.contribution.negative_allocation':
    'An employee’s share is negative, so your bank account won’t be debited. Cancel this contribution and make a new one.',
  'retirement.contribution.no_email_address':
    'We have no email address to notify about the debit. Choose a debit date to continue.',
  'retirement.contribution.opted_out_auto_ach':
    'Your company opted out of automatic debits. Choose a debit date to continue.',
  'retirement.contribution.onHold': 'This contribution is on hold',
  'retirement.contribution.onHoldText':
    'Your bank account won’t be debited until someone at your company who can change contributions reviews it.',
  'retirement.contribution.completeText': 'Each person’s share is in their account.',
  'retirement.contribution.processing': 'This contribution is processing',
  'retirement.contribution.processingText': 'Your bank account will be debited on {0}.',
  'retirement.contribution.undatedText': 'Your bank account will be debited.',
  'retirement.contribution.forfeitedText':
    'It’s paid from forfeitures, so your bank account won’t be debited.',
  'retirement.contribution.cancelled': 'This contribution has been canceled',
  'retirement.contribution.cancelledText': 'No one receives anything from it.',
  'retirement.employerContributions.erContributionDetails.banner.printAllocation.button':
    'Print the allocation',
  'retirement.contribution.changeDate': 'Change debit date',
  'retirement.contribution.changeDateText': 'Your bank account will be debited on this date.',
  'retirement.contribution.dateRefused':
    'Your account can’t be debited on this date. Choose a business day at least two days from now and within the next three months.',
  'retirement.contribution.closed': 'This contribution can no longer be changed.',
  'retirement.contribution.dateSaved': 'Debit date changed',
  'retirement.contribution.cancel': 'Cancel contribution',
  'retirement.contribution.cancelText':
    '{0}: your bank account won’t be debited, and no one will receive anything from it.',
  'retirement.contribution.cancelHeader': 'Cancel this contribution?',
  'retirement.contribution.keep': 'Keep it',

  'retirement.employerContributions.erContributionDetails.missingData.caption':
    'Left out because of missing data: {0}',
  'retirement.employerContributions.erContributionDetails.missingData.others': 'and {0} more',
  'retirement.employerContributions.erContributionDetails.missingData.desc.run.again.allowed':
    'Complete their data, then calculate the shares again.',
  'retirement.employerContributions.erContributionDetails.missingData.desc.cancel.first':
    'Complete their data, then cancel this contribution and make a new one.',
  'retirement.employerContributions.erContributionDetails.missingData.desc.no.run.again':
    'This contribution can no longer be changed. Complete their data for the next one.',

  'retirement.allocation.sums': 'Totals',
  'retirement.allocation.total': 'Employees receive',
  'retirement.allocation.forfeited': 'From forfeitures',
  'retirement.allocation.funded': 'You pay',
  'retirement.allocation.account': 'Debited from',
  'retirement.allocation.help': 'How this is calculated',
  'retirement.allocation.integrated': 'Social Security integration',
  'retirement.allocation.taxableWageBase': 'Social Security wage base',
  'retirement.allocation.percentSocialSecurity': 'Percentage the plan uses',
  'retirement.allocation.selectedWageBase': 'Plan wage base',
  'retirement.allocation.wagesAndExcess': 'Pay, plus pay above the wage base',
  'retirement.allocation.maxPermittedDisparity': 'Maximum permitted disparity',
  'retirement.allocation.maxIntegrationAmount': 'Maximum integrated amount',
  'retirement.allocation.safeHarborNecPercent': 'Safe harbor contribution',
  'retirement.allocation.integratedProfitShare': 'Integrated amount',
  'retirement.allocation.proRataProfitShare': 'Remaining amount, based on pay',

  'retirement.shares': 'Each person’s share',
  'retirement.shares.none': 'No one receives a share',
  'retirement.shares.noneText': 'No one in the plan was paid in this period.',
  'retirement.shares.name': 'Employee',
  'retirement.shares.id': 'ID: {0}',
  'retirement.shares.wages': 'Pay',
  'retirement.shares.wagesPercent': '% of total pay',
  'retirement.shares.deferral': 'Employee contributions',
  'retirement.shares.deferralPercent': '% of pay',
  'retirement.shares.matchPercent': 'Match to date, % of pay',
  'retirement.shares.matchBefore': 'Match to date',
  'retirement.shares.rate': '% of pay',
  'retirement.shares.total': 'They receive',
  'retirement.shares.matchAfter': 'Match after this contribution',
  'retirement.shares.forfeited': 'Forfeitures',
  'retirement.shares.funded': 'You pay',
  'retirement.shares.room': 'Left before annual limit',

  'retirement.make.card': 'What do you want to contribute?',
  'retirement.make.cardText': 'You’ll see each person’s share before you send anything.',
  'retirement.make.type': 'Contribution',
  'retirement.make.profit_share': 'Profit sharing: everyone gets a share based on their pay',
  'retirement.make.match': 'Year-end match: employees who contributed get an extra match',
  'retirement.make.inputType': 'How much?',
  'retirement.make.percentOfPay': 'A percentage of each person’s pay',
  'retirement.make.percentOfDeferrals': 'A percentage of each person’s contributions',
  'retirement.make.dollars': 'One total amount',
  'retirement.make.percent': 'Percentage',
  'retirement.make.amount': 'Amount in dollars',
  'retirement.make.percentWrong': 'Enter a percentage up to 100, such as 3 or 2.5.',
  'retirement.make.amountWrong': 'Enter an amount, such as 12,500.',
  'retirement.make.frequency': 'For',
  'retirement.make.annual': 'A year',
  'retirement.make.quarterly': 'A quarter',
  'retirement.make.monthly': 'A month',
  'retirement.make.period': 'Period',
  'retirement.make.given': '{0} (already contributed)',
  'retirement.make.workOut': 'Calculate shares',
  'retirement.make.send': 'Send contribution',
  'retirement.make.unknown': 'We’re not sure whether your contribution went through',
  'retirement.make.notArrived': 'Your contribution didn’t go through',
  'retirement.make.sent': 'Your contribution is processing',
  'retirement.make.sentDay': 'Your bank account will be debited on {0}.',
  'retirement.make.sentNumber': 'Confirmation number: {0}',

  'retirement.noBankAccount.error.caption': 'There’s no bank account to debit',
  'retirement.noBankAccount.error.description.first': 'Open',
  'retirement.noBankAccount.error.description.companyDetails': 'Company settings',
  'retirement.noBankAccount.error.description.select': 'and choose',
  'retirement.noBankAccount.error.description.bankAccounts': 'Bank accounts.',
  'retirement.noBankAccount.error.description.comeBack2': 'Add an account, then come back.',

  'retirement.erContributions.calculatedProfitShareTable.415limit.caption':
    'This exceeds the legal limit',
  'retirement.erContributions.calculatedProfitShareTable.415limit.strategicAccounts':
    'With {0}, at least one employee would exceed the annual limit, so we left out the excess. Call {1} at {2} or write to',
  'retirement.erContributions.calculatedProfitShareTable.415limit.hubAicpa':
    'With {0}, at least one employee would exceed the annual limit, so we left out the excess. Call {1} or write to',
  'retirement.erContributions.calculatedProfitShareTable.415limit.partOne':
    'With {0}, at least one employee would exceed the annual limit, so we left out the excess.',
  'retirement.erContributions.calculatedProfitShareTable.openChatbot': 'Chat with us',
  'retirement.erContributions.calculatedProfitShareTable.415limit.partTwo':
    'if you have questions.',
};
export type Key = keyof typeof en;
