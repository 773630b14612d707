export const en = {
  'recommendations.title': 'Next steps',
  'recommendations.urgent': 'Urgent',
  'recommendations.recommended': 'Recommended',
  'recommendations.UNPAID_INVOICE.caption': 'An invoice is unpaid',
  'recommendations.UNPAID_INVOICE.description': 'We can’t release your payrolls until it’s paid.',
  'recommendations.UNPAID_INVOICE.action': 'Pay the invoice',
  'recommendations.MISSING_PAY_RATE.caption': 'Missing pay rates',
  'recommendations.MISSING_PAY_RATE.description':
    '{0} people have no pay rate, so their hours can’t be paid.',
  'recommendations.MISSING_PAY_RATE.descriptionSingular':
    '{1} has no pay rate, so their hours can’t be paid.',
  'recommendations.MISSING_PAY_RATE.action': 'Enter pay rates',
  'recommendations.BANK_CHANGES.caption': 'New bank accounts',
  'recommendations.BANK_CHANGES.description':
    '{0} people want to be paid to a different account. These changes need approval.',
  'recommendations.BANK_CHANGES.descriptionSingular':
    '{1} wants to be paid to a different account. This change needs approval.',
  'recommendations.BANK_CHANGES.action': 'Review bank changes',
  'recommendations.MISSING_SSN.caption': 'Missing Social Security numbers',
  'recommendations.MISSING_SSN.description':
    'We don’t have Social Security numbers for {0} people. Their tax forms need them.',
  'recommendations.MISSING_SSN.descriptionSingular':
    'We don’t have a Social Security number for {1}. Their tax forms need it.',
  'recommendations.MISSING_SSN.action': 'Request missing numbers',
  'recommendations.RUN_PAYROLL.caption': 'Your payroll is due',
  'recommendations.RUN_PAYROLL.description': 'Submit it now so everyone is paid on time.',
  'recommendations.RUN_PAYROLL.action': 'Run payroll',
};

export type Key = keyof typeof en;
