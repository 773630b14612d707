export const en = {
  'payroll.review.back': 'Edit pay',
  'payroll.review.viewPay': 'View pay',
  'payroll.review.submit': 'Submit payroll',
  'payroll.review.submitAgain': 'Submit again',
  'payroll.review.retry': 'Try again',
  'payroll.review.notAllowed':
    'You can review this payroll. Someone with permission to submit payrolls needs to submit it.',
  'payroll.review.nobodyPaid': 'No one is paid yet',
  'payroll.review.nobodyPaidText':
    'Enter pay for at least one person. Then you can submit the payroll here.',

  'payroll.review.confirm.title': 'Submit this payroll?',
  'payroll.review.confirm.text': 'You can’t change pay after you submit.',
  'payroll.review.confirm.company': 'Company',
  'payroll.review.confirm.checks': 'Checks',
  'payroll.review.confirm.method': 'Paid by',
  'payroll.review.confirm.date': 'Check date',
  'payroll.review.confirm.total': 'Total pay',
  'payroll.review.confirm.notYet': 'Not yet',

  'payroll.review.sending': 'Your payroll is being submitted',
  'payroll.review.sendingText': 'You can leave this page. Your payroll won’t be submitted twice.',
  'payroll.review.findingOut': 'We’re checking whether your payroll was submitted',
  'payroll.review.findingOutText': 'The connection was lost while it was being submitted.',
  'payroll.review.unknown': 'We’re not sure whether your payroll was submitted',
  'payroll.review.unknownText':
    'The connection was lost while it was being submitted. Check again when you’re back online.',
  'payroll.review.checkAgain': 'Check again',
  'payroll.review.notArrived': 'Your payroll wasn’t submitted',
  'payroll.review.notArrivedText':
    'The connection was lost. Submit your payroll again: no one will be paid twice.',
  'payroll.review.standingFailed': 'We can’t tell whether this payroll was submitted',
  'payroll.review.standingFailedText': 'Try again before you submit it.',

  'payroll.review.refused': 'Your payroll wasn’t submitted',
  'payroll.review.payChanged': 'Pay has changed since you reviewed it.',
  'payroll.review.payChangedTo': 'Pay has changed since you reviewed it: {0} is now {1}.',
  'payroll.review.refusedText': 'Try again, or call your representative.',
  'payroll.review.about': '{0}, check date {1}: {2}',

  'payroll.review.submitted': 'Your payroll is submitted',
  'payroll.review.submittedBy': 'Submitted by {0} on {1}.',
  'payroll.review.submittedPaid': 'These checks will be paid on {0}.',
  'payroll.review.submittedNothing': 'There’s nothing else to do.',
  'payroll.review.done': 'This payroll is done',
  'payroll.review.doneText': 'These checks have been paid. Their check date was {0}.',

  'payroll.review.payrollSubmitHighlightSingular': '{0} thing needs your attention',
  'payroll.review.payrollSubmitHighlightPlural': '{0} things need your attention',

  'payroll.review.wireTransferHoldHeader': 'This payroll needs a wire transfer',
  'payroll.review.wireTransferHoldMessage':
    'We’ll pay everyone as soon as we receive the money. See the instructions for what to do.',
  'payroll.review.payrollSubmitWireTransferHeader': 'Wire transfer needed',
  'payroll.review.payrollSubmitWireTransferClientInitializedGeneral':
    'This payroll is over the amount we can debit. Wire the money so it arrives by {0}.',
  'payroll.review.payrollSubmitWireTransferClientInitializedPEOKDS':
    'This payroll is over the amount we can debit. Wire the money, including the fees for your services, so it arrives by {0}.',
  'payroll.review.payrollSubmitWireTransferVandrelInitialized':
    'This payroll is over the amount we usually debit. We’ll collect the money by wire on {0}.',
  'payroll.review.wireInstructions': 'Wire instructions',
  'payroll.review.payrollSubmitHoldHeader': 'Please call us',
  'payroll.review.payrollSubmitContactRepresentative':
    'Your representative has a question about this payroll before it can be paid.',
  'payroll.review.payrollSubmitReviewingheader': 'We’re reviewing this payroll',
  'payroll.review.payrollSubmitReviewingBody':
    'There’s nothing for you to do. We’ll call you if we have questions.',
  'payroll.review.payrollSubmitBankChangesBody':
    'Bank accounts have changed. We’re making sure the changes came from you.',
  'payroll.review.payrollSubmitSuccessChecking': 'We’re checking this payroll',
  'payroll.review.payrollSubmitCheckingBody':
    'This takes a few minutes. There’s nothing for you to do.',
  'payroll.review.payrollSubmitSuccessMultiPayPeriodHoldHeader': 'An earlier payroll comes first',
  'payroll.review.payrollSubmitSuccessMultiPayPeriodHoldBody':
    'We’ll process this payroll as soon as the one before it is paid.',
  'payroll.review.payrollSubmitSuccessMultiReportingBody1':
    'Several payrolls are reported together. This one is waiting for the others.',
  'payroll.review.payrollSubmitReleasedHeader': 'Your payroll is scheduled',
  'payroll.review.payrollSubmitReleasedBodyLine1':
    'It’s set to be paid with the faster payment method you chose.',
  'payroll.review.payrollSubmitBackDatedHeader': 'The check date has passed',
  'payroll.review.payrollSubmitBackDatedBody2':
    'We’re checking which taxes are due earlier because of this.',
  'payroll.review.payrollSubmitQuarterPayrollHeader': 'This payroll belongs to an earlier quarter',
  'payroll.review.payrollSubmitQuarterPayrollBody':
    'We’ll correct the returns for that quarter and call you if we need anything.',
  'payroll.review.payrollSubmitHoldTitle': 'This payroll is on hold',
  'payroll.review.multiHoldTitle': 'This payroll is on hold',
  'payroll.review.multiHoldMessage': 'There are several reasons.',
  'payroll.review.invoice': 'Invoice {0}: {1}',
  'payroll.review.payInvoice': 'Pay the invoice',
  'payroll.review.toDashboard': 'Go to dashboard',
  'payroll.review.viewPayrollDetails': 'View details',

  'payroll.review.summary.total': 'Total pay',
  'payroll.review.summary.checks': 'Checks',
  'payroll.review.summary.checkDate': 'Check date',
  'payroll.review.summary.businessDay': 'in {0} business day',
  'payroll.review.summary.businessDays': 'in {0} business days',
  'payroll.review.summary.today': 'today',

  'payroll.review.totals.title': 'Earnings',
  'payroll.review.totals.failed': 'The totals didn’t load',
  'payroll.review.totals.failedText': 'You can submit the payroll once they load.',
  'payroll.review.totals.name': 'Earning',
  'payroll.review.totals.hours': 'Hours',
  'payroll.review.totals.amount': 'Amount',
  'payroll.review.totals.memo': '{0} (not paid)',
  'payroll.review.totals.memoHours': 'Memo hours (not paid)',
  'payroll.review.totals.payForHours': 'Hourly pay',
  'payroll.review.totals.workers': 'To employees and contractors',
  'payroll.review.totals.vendors': 'To vendors',
  'payroll.review.totals.total': 'Total pay',
  'payroll.review.totals.preCheck':
    'Once you submit the payroll, everyone can see what they’ll be paid.',

  'payroll.review.alerts.title': 'Before you submit',
  'payroll.review.alerts.nothing': 'We found nothing to correct.',
  'payroll.review.alerts.nothingChecked': 'We found nothing to correct in what we could check.',
  'payroll.review.alerts.unchecked':
    'We can’t check this payroll for you. Look it over before you submit it.',
  'payroll.review.alerts.failed': 'We couldn’t check everything that may be missing.',
  'payroll.review.alerts.withoutCheck': '{0} person won’t get a check.',
  'payroll.review.alerts.withoutChecks': '{0} people won’t get a check.',
  'payroll.review.alerts.doubtful': 'Check the pay of {0} person.',
  'payroll.review.alerts.doubtfulMany': 'Check the pay of {0} people.',
  'payroll.review.alerts.more': 'and {0} more',
  'payroll.review.alerts.PERSON': 'The new bank account for {0} person still needs to be verified.',
  'payroll.review.alerts.PEOPLE_COUNT':
    'The new bank accounts for {0} people still need to be verified.',
  'payroll.review.alerts.PERSON_NEEDS': '{0} bank account change needs approval.',
  'payroll.review.alerts.PEOPLE_NEED': '{0} bank account changes need approval.',
  'payroll.review.alerts.bankChanges': 'Review bank changes',
  'payroll.review.alerts.unprinted': 'Checks for {0} haven’t been printed.',
  'payroll.review.alerts.hiddenCheck': '{0} payee can’t see their check yet.',
  'payroll.review.alerts.hiddenChecks': '{0} checks can’t be seen by their payees yet.',

  'payroll.review.payment.title': 'Payment method',
  'payroll.review.payment.ACH': 'Standard direct deposit',
  'payroll.review.payment.ACHText': 'On the check date, as usual.',
  'payroll.review.payment.SDACH': 'Same-day direct deposit',
  'payroll.review.payment.SDACHText': 'On the check date, even if you submit the day before.',
  'payroll.review.payment.RTP': 'Real-time payment',
  'payroll.review.payment.RTPText': 'Within seconds, if the bank accepts it.',
  'payroll.review.payment.check': 'Printed checks',
  'payroll.review.payment.asUsual': 'Your usual method',
  'payroll.review.payment.closed':
    'Not available for this payroll. Your representative can tell you why.',
  'payroll.review.payment.allBanks': 'Everyone’s bank accepts real-time payments.',
  'payroll.review.payment.learnMore': 'Compare',
  'payroll.review.payment.change': 'Change',
  'payroll.review.payment.blocked':
    'Direct deposit is turned off for this payroll. Everyone gets a printed check.',
  'payroll.review.payment.failed': 'The payment methods didn’t load',
  'payroll.review.payment.failedText': 'If you submit now, the payroll will be paid as usual.',
  'payroll.review.payment.failedLater': 'Your payroll isn’t affected.',
  'payroll.review.payment.usual': 'This payroll is paid as usual.',
  'payroll.review.payment.fastFailed':
    'We couldn’t check which faster payment methods are available.',
  'payroll.review.payment.releasedWarning':
    'This payroll has already been submitted. To change how it’s paid, submit it again.',
  'payroll.review.payment.changed': 'Submit the payroll to apply this change.',
  'payroll.review.payment.premium':
    'Submit {0}. After that, only premium processing pays everyone on time.',

  'payroll.review.delivery.title': 'Delivery of printed checks',
  'payroll.review.delivery.failed': 'The delivery didn’t load',
  'payroll.review.delivery.failedText': 'This won’t delay your payroll.',
  'payroll.review.delivery.to': 'To {0}',
  'payroll.review.delivery.change': 'Change',

  'payroll.review.reports.PYRJRN': 'Payroll Journal',
  'payroll.review.reports.PFEPREPRO': 'Payroll Funding Estimate',
  'payroll.review.reports.CASHREQ': 'Cash Requirements',
  'payroll.review.reports.EESHFLDEDNOTTKN': 'Employee Shortfall',
  'payroll.review.reports.AGYVNDJRNL': 'Agency Vendor Journal',
  'payroll.review.reports.JOB': 'Job Costing',
  'payroll.review.reports.LABOR': 'Labor Distribution',
  'payroll.review.reports.title': 'Reports',
  'payroll.review.reports.text': 'See the payroll in detail.',
  'payroll.review.reports.unavailable':
    'We apologize, but reports can’t be generated. Please call your Vandrel representative for assistance.',
  'payroll.review.reports.none': 'There are no reports you can open.',
  'payroll.review.reports.noneChosen': 'You haven’t chosen any reports.',
  'payroll.review.reports.failed': 'We couldn’t get the reports',
  'payroll.review.reports.failedText': 'Your payroll isn’t affected.',
  'payroll.review.reports.create': 'Create reports',
  'payroll.review.reports.viewAll': 'Open all',
  'payroll.review.reports.downloadAll': 'Download all',
  'payroll.review.reports.manage': 'Choose reports',
  'payroll.review.reports.started': 'In progress',
  'payroll.review.reports.notStarted': 'Not created yet',
  'payroll.review.reports.notice':
    'The reports take a moment. You can keep working: you’ll find them here.',
  'payroll.review.reports.blocked': 'Your browser blocked some reports. Open them from the list.',

  'payroll.review.manage.title': 'Choose reports',
  'payroll.review.manage.text': 'Which reports do you want, and in which format?',
  'payroll.review.manage.custom': 'Your own reports',
  'payroll.review.manage.customFailed': 'Your own reports didn’t load.',
  'payroll.review.manage.remember': 'Use this choice for future payrolls too',
  'payroll.review.manage.apply': 'Apply',

  'payroll.review.details.title': 'Why this payroll is on hold',
  'payroll.review.details.checkDate': 'Check date {0}',
  'payroll.review.details.none': 'Nothing is holding up this payroll.',

  'payroll.review.wire.title': 'Wire transfer',
  'payroll.review.wire.amount': 'Amount',
  'payroll.review.wire.date': 'Must arrive by',
  'payroll.review.wire.dateVandrel': 'We’ll collect it on',
  'payroll.review.wire.bank': 'Bank',
  'payroll.review.wire.routing': 'Routing number',
  'payroll.review.wire.account': 'Account number',
  'payroll.review.wire.reference': 'Reference',
  'payroll.review.wire.steps': 'What to do',
  'payroll.review.wire.unknown': 'You’ll see the instructions here after you submit the payroll.',
  'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepOne':
    'Ask your bank for a wire transfer of the amount above.',
  'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepTwo':
    'Give your bank the account and reference exactly as shown here.',
  'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepThree':
    'Make sure the money arrives by the date above.',
  'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepFour':
    'We’ll pay everyone as soon as it arrives. You don’t need to submit anything again.',
  'payroll.review.wire.wireThresholdInstructionsVandrelInitiatedStepOne':
    'Make sure your account covers the amount on the date above.',
  'payroll.review.wire.wireThresholdInstructionsVandrelInitiatedStepTwo':
    'We’ll collect it by wire and pay everyone. There’s nothing else to do.',

  'qel.payroll.app.drawer.quickPaymentOptions.title': 'Payment method',
  'qel.payroll.app.drawer.quickPaymentOptions.cardHeader.quickPaymentsTitle': 'Faster payments',
  'qel.payroll.app.drawer.quickPaymentOptions.cardHeader.myOptionsTitle': 'Your options',
  'qel.payroll.app.drawer.quickPaymentOptions.cardHeader.updateBtn': 'Update',
  'qel.payroll.app.drawer.quickPaymentOptions.rtpWorkerEligibility.infoIcon.tileMessage':
    '{1} of {2} people can get real-time payments. Everyone else is paid the standard way.',
  'qel.payroll.app.drawer.quickPaymentOptions.rtpWorkerEligibility.infoIcon.reviewAndSubmitMessage':
    'Of the people paid now, {1} of {2} can get real-time payments. Everyone else is paid the standard way.',
  'qel.payroll.app.drawer.quickPaymentOptions.rtpWorkerEligibility.retryLink':
    'Check again which banks accept real-time payments',
  'qel.payroll.app.drawer.quickPaymentOptions.rtpWorkerEligibility.checkBackLater':
    'We can’t check right now which banks accept real-time payments. Check back later.',
};
export type Key = keyof typeof en;
