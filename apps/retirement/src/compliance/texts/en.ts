export const en = {
  'retirement.test.adpAcp': 'ADP/ACP test',
  'retirement.test.adpAcp.text':
    'Highly compensated employees can’t save, or be matched, at a much higher rate than everyone else.',
  'retirement.test.adpAcp.hce': 'Highly compensated employees',
  'retirement.test.adpAcp.nonHce': 'All others',
  'retirement.test.adpAcp.allowed': 'Limit for the highly compensated',
  'retirement.test.topHeavy': 'Top-heavy test',
  'retirement.test.topHeavy.text':
    'Owners and officers may not hold more than 60% of what is in the plan.',
  'retirement.test.topHeavy.key': 'Owners and officers',
  'retirement.test.topHeavy.nonKey': 'All others',
  'retirement.test.topHeavy.tooltip':
    'These are the plan’s “key employees”. You can see who they are in the employee data.',
  'retirement.test.status.PASSED': 'Passed',
  'retirement.test.status.FAILED': 'Failed',
  'retirement.test.status.QNEC_TO_BE_FUNDED': 'Contribution due',
  'retirement.test.status.CORRECTION_IN_PROGRESS': 'Correction in progress',
  'retirement.test.status.CORRECTED': 'Corrected',
  'retirement.test.estimate': 'An estimate of this year so far',
  'retirement.test.correctBy': 'Correct it by {0}.',
  'retirement.test.onItsWay':
    'The payment is processing. Once it goes through, the test is corrected.',
  'retirement.test.report': 'Download the report',
  'retirement.compliance.container.previous.year.header': 'Tests for {0}',
  'retirement.compliance.container.previous.year.description':
    'The year is over, so these results count.',
  'retirement.compliance.current.header': 'Tests for {0}',
  'retirement.compliance.current.description': 'Results so far. They count once the year is over.',
  'retirement.compliance.running': 'The tests are running. Results will appear automatically.',
  'retirement.compliance.none': 'This plan needs no tests',
  'retirement.compliance.noneText': 'If it ever does, you’ll see the results here.',
  'retirement.compliance.pooled': 'The plan’s provider handles the tests',
  'retirement.compliance.pooledText':
    'You’re in a pooled plan. The provider will let you know if you need to do anything.',
  'retirement.compliance.collapse.section.corrections': 'Correct the test',

  'retirement.compliance.banner.reportError.title': 'The report couldn’t be downloaded',
  'retirement.compliance.banner.reportError.message': 'Try again in a moment.',
  'retirement.compliance.dashboard.toastNotification':
    'The tests are running again, with your new data.',
  'retirement.compliance.dashboard.testRunningDialog.header': 'The tests are running',
  'retirement.compliance.dashboard.testRunningDialog.description':
    'Employee data has changed, so we’re running them again. You can stay here: results will appear automatically.',
  'retirement.compliance.dashboard.testRunningDialog.button': 'Got it',
  'retirement.compliance.banner.missingData.title': 'Some employees have missing data',
  'retirement.compliance.banner.missingData.message':
    'The plan’s yearly reports use this data. Fill in what’s missing so they’re correct.',
  'retirement.compliance.banner.missingData.onlyRead':
    'The plan’s yearly reports use this data. An administrator of the company can fill in what’s missing.',
  'retirement.compliance.banner.missingData.companies': 'Data is missing at {0}.',
  'retirement.compliance.banner.missingData.button': 'Fill in missing data',
  'retirement.compliance.banner.noMissingData.title': 'Your employee data is complete',
  'retirement.compliance.banner.noMissingData.message':
    'The plan’s yearly reports use this data. Keep it up to date so they stay correct.',
  'retirement.compliance.banner.noMissingData.button': 'View employee data',
  'retirement.compliance.container.annual.forms.8955.tile.label': 'Form 8955-SSA for {0}',
  'retirement.compliance.container.annual.forms.8955.tile.description':
    'It reports former employees who still have vested money in the plan.',
  'retirement.compliance.container.annual.forms.8955.tile.button': 'Open the form',
  'retirement.compliance.classic': 'Previous application',
  'retirement.compliance.collapsableForm.header': 'Annual forms',
  'retirement.compliance.collapsableForm.caption':
    'Your forms are in the previous retirement application',
  'retirement.compliance.collapsableForm.description': 'They haven’t moved here yet.',
  'retirement.compliance.collapsableForm.description.mobile':
    'Open it on a computer: it isn’t made for a phone.',
  'retirement.compliance.collapsableForm.link': 'Open it',

  'retirement.compliance.fundQnecNotification.caption':
    'A contribution is due for your failed test',
  'retirement.compliance.fundQnecNotification.description':
    'It corrects last year’s ADP/ACP test. Send it by {0}.',
  'retirement.compliance.card.adpacp.notification.caption': 'You can still pass this test',
  'retirement.compliance.card.adpacp.notification.strategic.description':
    'Ask your specialist, {0}, what you can do: call {1} or write to {2}.',
  'retirement.compliance.card.adpacp.notification.hubOrAICPA.description':
    'Ask a specialist what you can do: call {0} or write to {1}.',
  'retirement.compliance.card.adpacp.notification.default.description.hyperlink':
    'Ask us in the chat',
  'retirement.compliance.card.adpacp.notification.default.description': 'what you can do.',
  'retirement.compliance.card.topHeavy.notification.caption':
    'A minimum contribution may become due',
  'retirement.compliance.card.topHeavy.notification.strategic.description':
    'Ask your specialist, {0}, how to plan for it: call {1} or write to {2}.',
  'retirement.compliance.card.topHeavy.notification.hubOrAICPA.description':
    'Ask a specialist how to plan for it: call {0} or write to {1}.',
  'retirement.compliance.card.topHeavy.notification.default.description.hyperlink':
    'Ask us in the chat',
  'retirement.compliance.card.topHeavy.notification.default.description': 'how to plan for it.',
  'retirement.compliance.qnecToBeFundedMissed.loadingSpecialist': 'Loading contact details',
  'retirement.compliance.qnecToBeFundedMissed.loadedSpecialist': 'Contact details loaded',
  'retirement.compliance.qnecToBeFundedMissed.caption': 'The contribution is overdue',
  'retirement.compliance.qnecToBeFundedMissed.descriptionStrategic':
    'You can no longer send it here. Ask your specialist, {2}, what to do next: write to {0} or call {1}.',
  'retirement.compliance.qnecToBeFundedMissed.descriptionHubAicpa':
    'You can no longer send it here. Ask a specialist what to do next: write to {0} or call {1}.',
  'retirement.compliance.qnecToBeFundedMissed.descriptionEveryone.chatbotLink':
    'Ask us in the chat',
  'retirement.compliance.qnecToBeFundedMissed.descriptionEveryone.remainder':
    'what to do next. You can no longer send it here.',
  'retirement.compliance.correctionDeadlineMissed.loadingSpecialist': 'Loading contact details',
  'retirement.compliance.correctionDeadlineMissed.loadedSpecialist': 'Contact details loaded',
  'retirement.compliance.correctionDeadlineMissed.caption':
    'The deadline to correct this test has passed',
  'retirement.compliance.correctionDeadlineMissed.descriptionStrategic':
    'You can no longer correct it here. Ask your specialist, {2}, what to do next: write to {0} or call {1}.',
  'retirement.compliance.correctionDeadlineMissed.descriptionHubAicpa':
    'You can no longer correct it here. Ask a specialist what to do next: write to {0} or call {1}.',
  'retirement.compliance.correctionDeadlineMissed.descriptionEveryone.chatbotLink':
    'Ask us in the chat',
  'retirement.compliance.correctionDeadlineMissed.descriptionEveryone.remainder':
    'what to do next. You can no longer correct it here.',

  'retirement.correction.step.verify': 'Verify',
  'retirement.correction.step.choose': 'Choose',
  'retirement.correction.step.fund': 'Contribution',
  'retirement.correction.step.review': 'Review',
  'retirement.correction.nextUpLabel': 'Next up:',
  'retirement.correction.returnToLabel': 'Return to:',
  'retirement.correctComplianceTest.button.back': 'Back',
  'retirement.correction.none': 'There is nothing to correct',
  'retirement.correction.noneText': 'You’ll find your test results under “Compliance”.',
  'retirement.correction.running': 'The tests are running',
  'retirement.correction.runningText':
    'Come back when they’re done. What needs correcting may change.',
  'retirement.correction.lacksData': 'Once their data is complete, the tests run again.',
  'retirement.correction.save': 'Send the correction',
  'retirement.correction.unknown': 'We’re not sure whether your correction went through',
  'retirement.correction.notArrived': 'Your correction didn’t go through',
  'retirement.correction.overtaken': 'Someone has already corrected this test. Nothing was sent.',
  'retirement.correction.changed':
    'The amounts have changed since you opened this page, so nothing was sent. Check them, then send the correction.',

  'retirement.verifyStepPage.banner.title': 'First make sure that your employee data is right',
  'retirement.verifyStepPage.banner.message':
    'Pay, hours, ownership and family ties determine who is highly compensated, and how much it takes to correct the test.',
  'retirement.verifyStepPage.checkbox.label': 'I have checked the employee data, and it is right.',
  'retirement.verifyStepPage.button.continue.label': 'Choose how to correct it',
  'retirement.verifyStepPage.button.continue.label.fundQnec': 'See the contribution that is due',
  'retirement.verifyStepPage.button.continue': 'Continue',
  'retirement.verifyStepPage.distribute.banner.title.fundQnec.partOne': 'Your contribution of',
  'retirement.verifyStepPage.distribute.banner.title.fundQnec.placeholder': 'a part of their pay',
  'retirement.verifyStepPage.distribute.banner.title.fundQnec.partTwo': 'corrects the test',
  'retirement.verifyStepPage.distribute.banner.message.fundQnec':
    'It goes to the employees below, who aren’t highly compensated. It’s fully vested immediately.',
  'retirement.verifyStepPage.distribute.button.back.label': 'Verify the employee data',
  'retirement.verifyStepPage.distribute.button.continue.label': 'Review and send',
  'retirement.verifyStepPage.distribute.banner.button': 'Choose',
  'retirement.correction.choose': 'How do you want to correct the test?',
  'retirement.correction.chosen': 'Chosen',
  'retirement.correction.gifts': 'Employees receive',
  'retirement.correction.refunds': 'Employees get back',
  'retirement.correction.outOfForfeitures': 'Includes {0} from forfeitures',
  'retirement.correction.qnec': 'Contribute for other employees',
  'retirement.correction.qnecText':
    'Employees who aren’t highly compensated get a contribution from you. It’s fully vested immediately.',
  'retirement.correction.refund': 'Refund the highly compensated',
  'retirement.correction.refundText':
    'They get back their excess contributions, which are taxed as income.',
  'retirement.correction.minimum': 'Contribute the minimum',
  'retirement.correction.minimumText':
    'Employees who aren’t owners or officers and received less than the minimum get the difference.',
  'retirement.correction.profit_share': 'Make a profit-sharing contribution',
  'retirement.correction.profit_shareText':
    'Everyone gets the same percentage of their pay, including owners and officers.',

  'retirement.topHeavyVerifyStep.banner.title': 'First make sure that your employee data is right',
  'retirement.topHeavyVerifyStep.banner.message':
    'Owners, officers and their families decide whether the plan is top-heavy, and who gets a minimum contribution.',
  'retirement.topHeavyVerifyStep.checkbox.label':
    'I have checked the employee data, and it is right.',
  'retirement.topHeavyVerifyStep.button.continue.label': 'Choose how to correct it',
  'retirement.topHeavyVerifyStep.button.continue': 'Continue',
  'retirement.topHeavy.correction.table.profitSharingDetails.label': 'Percent of their pay',
  'retirement.topHeavy.correction.table.profitSharingDetails.updateButton': 'Update',
  'retirement.topHeavy.correction.table.profitSharingDetails.error.nan':
    'Enter a number from {0} to {1}.',
  'retirement.topHeavy.correction.table.profitSharingDetails.error.precise':
    'Enter no more than two decimal places.',
  'retirement.adpAcp.notification.platinumAccount.description':
    'Not sure? {0} can help you decide before {3}: call {1} or write to {2}.',
  'retirement.adpAcp.notification.hub.description':
    'Not sure? Write to {0} or call {1} before {2}.',
  'retirement.adpAcp.notification.AICPA.description':
    'Not sure? Write to {0} or call {1} before {2}.',
  'retirement.topHeavy.notification.platinumAccount.description':
    'Not sure? {0} can help you decide before {3}: call {1} or write to {2}.',
  'retirement.topHeavy.notification.hub.description':
    'Not sure? Write to {0} or call {1} before {2}.',
  'retirement.topHeavy.notification.AICPA.description':
    'Not sure? Write to {0} or call {1} before {2}.',

  'retirement.correction.people': 'Employees included',
  'retirement.correction.peopleList': 'Employees and what they get',
  'retirement.correction.peopleNone': 'No employees included',
  'retirement.correction.name': 'Employee',
  'retirement.correction.amount': 'Amount',
  'retirement.compliance.employeeTable.id': 'ID',
  'retirement.correction.sums': 'Totals',
  'retirement.corrections.stepThree.subTotal': 'Contribution',
  'retirement.corrections.stepThree.priorYearForfeitures': 'From forfeitures',
  'retirement.correction.forfeitures.tooltip':
    'Unvested money that former employees left in the plan. It covers part of the contribution.',
  'retirement.corrections.stepThree.totalBanner.header': 'You pay',
  'retirement.corrections.stepThree.totalBanner.description':
    'This will be debited from your bank account {0}.',
  'retirement.correction.refunded': 'Paid back',
  'retirement.correction.refundedText':
    'Refunds come from the accounts of highly compensated employees. Your bank account won’t be debited.',

  'retirement.confirmationPage.qnec.header': 'Your contribution is processing',
  'retirement.confirmationPage.qnec.message':
    'The test is corrected once it has reached the accounts. You have met the deadline of {0}.',
  'retirement.confirmationPage.refund.header': 'The refund is processing',
  'retirement.confirmationPage.refund.message':
    'The test is corrected once everyone has been paid. You have met the deadline of {0}.',
  'retirement.confirmationPage.minimum.header': 'The minimum contribution is processing',
  'retirement.confirmationPage.minimum.message':
    'The test is corrected once it has reached the accounts. You have met the deadline of {0}.',
  'retirement.confirmationPage.profit_share.header':
    'The profit-sharing contribution is processing',
  'retirement.confirmationPage.profit_share.message':
    'The test is corrected once it has reached the accounts. You have met the deadline of {0}.',
  'retirement.correction.back': 'Back to compliance',
};
export type Key = keyof typeof en;
