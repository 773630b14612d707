export const en = {
  'void.title': 'Void a check',
  'void.toPayrollCenter': 'Payroll',

  'void.payee': 'Who was paid?',
  'void.payees': 'People and vendors who have been paid',
  'void.payeeId': 'ID {0}',
  'void.placeholderSelectionCaption': 'Choose a person or a vendor',
  'void.placeholderSelectionDescription': 'Everyone who has been paid',
  'void.choosePayee': 'Whose check do you want to void?',
  'void.choose': 'Choose',
  'void.noPayees': 'No one has been paid yet.',

  'void.whichCheck': 'Which check?',
  'void.checkDate': 'Only checks with this date',
  'void.kind.REGULAR': 'Paper check',
  'void.kind.SOLVETTA': 'Solvetta check',
  'void.kind.DIRECT_DEPOSIT': 'Direct deposit',
  'void.number': 'no. {0}',
  'void.noChecks': 'There are no checks here that can be voided.',
  'void.noCheckOnDay':
    'No checks from that day can be voided. Choose another day, or clear the date to see them all.',

  'void.reason': 'Why are you voiding it?',
  'void.subReason': 'Details',
  'void.reasonMissing': 'Choose the best match.',
  'void.voidDropdownDefaultOption': 'Choose a reason',
  'void.reason.LOST': 'The check was lost',
  'void.reason.WRONG_AMOUNT': 'The amount is wrong',
  'void.reason.WRONG_DATE': 'The check date is wrong',
  'void.reason.NOT_DUE': 'It shouldn’t have been paid',
  'void.reason.CLIENT_REQUEST': 'The company asked for it',
  'void.reason.RETURNED': 'The bank returned the money',
  'void.reason.FIRM_ERROR': 'We made a mistake',
  'void.reason.OTHER': 'Something else',
  'void.reason.NEVER_ARRIVED': 'It never arrived',
  'void.reason.STOLEN': 'It was stolen',
  'void.reason.DAMAGED': 'It was damaged',
  'void.reason.HOURS': 'Hours',
  'void.reason.RATE': 'Pay rate',
  'void.reason.TAXES': 'Taxes',
  'void.reason.DEDUCTIONS': 'Deductions',
  'void.reason.PAID_TWICE': 'Paid twice',
  'void.reason.HAS_LEFT': 'No longer works there',
  'void.reason.WRONG_PAYEE': 'It was meant for someone else',
  'void.reason.ACCOUNT_CLOSED': 'The account is closed',
  'void.reason.WRONG_ACCOUNT': 'The account number is wrong',

  'void.nextCheckDatePrompt': 'Which check date?',
  'void.nextCheckDateChoice': 'Next check date:',
  'void.nextCheckDateDescription': 'It’s included in your next payroll and lowers its cost.',
  'void.nextCheckDateOfLaterYear':
    'It counts for {0}: pay, taxes and year-end forms of {1} don’t change.',
  'void.originalCheckDateChoice': 'Its own check date:',
  'void.originalCheckDateDescription':
    'Taxes for that time are recalculated, and returns already filed may need to be corrected.',
  'void.learnMore': 'Learn more about corrected returns',
  'void.checkDateMissing': 'Choose a check date.',
  'void.noNextPayPeriod': 'We don’t know your next payroll',
  'void.noNextPayPeriodText': 'Try again, or void the check for its own check date.',

  'void.directDepositAcknowledgementCheckboxLabel':
    'I understand that the money is already in the payee’s account. Voiding the payment doesn’t bring it back, so my company will settle that with the payee.',
  'void.directDepositAgreementError': 'Check this box to void a direct deposit.',
  'void.solvettaVoidAgreementHeader': 'A Solvetta check',
  'void.solvettaVoidAgreement':
    'I have the check, or I know that no one will cash it. If someone already has, my company will settle the amount with the payee.',
  'void.solvettaAgreementError': 'Check this box to void a Solvetta check.',

  'void.summary': '{0}, check of {1}',
  'void.send': 'Void this check',

  'void.voidCompleteMessageRegularOrSolvetta': 'The check is voided',
  'void.voidCompleteMessageDirectDeposit': 'The direct deposit is voided',
  'void.comesOff': 'It’s subtracted from your payroll for {0}.',
  'void.payAnew': 'If the money is still owed, pay it with your next payroll.',
  'void.voidCompleteSolvettaNotes': 'Solvetta has been told to stop its payment.',
  'void.voidCompleteSolvettaNonOutstandingNotes':
    'It has been cashed, so its payment can’t be stopped anymore.',
  'void.voidCompleteDescriptionSolvetta':
    'You’ll get the amount back once Solvetta confirms that, usually within five banking days.',
  'void.voidCompleteDescriptionDirectDeposit':
    'The money stays in the payee’s account until you settle it with them.',
  'void.voidCompleteReturnCheckDrawer': 'Back to the check',
  'void.voidCompleteReturnPayrollCenter': 'Back to payroll',
  'void.another': 'Void another check',

  'void.dirtyPrompt.title': 'Leave without voiding the check?',
  'void.dirtyPrompt.body': 'Nothing has been voided yet, and your choices will be lost.',
  'void.dirtyPrompt.unknownTitle': 'Leave without knowing whether the check is voided?',
  'void.dirtyPrompt.unknownBody':
    'The connection was lost on your last try. If you leave now, look for the check in the check stubs.',
  'void.dirtyPrompt.primaryButtonText': 'Leave',
  'void.dirtyPrompt.secondaryButtonText': 'Stay',
};
export type Key = keyof typeof en;
