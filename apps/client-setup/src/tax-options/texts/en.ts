export const en = {
  'setup.options.yes': 'Yes',
  'setup.options.no': 'No',
  'setup.options.missing': 'Choose yes or no. You can change it until you submit the setup.',
  'setup.options.taxCredits': 'Tax credits for new hires',
  'setup.options.taxCredits.text':
    'Some new hires can lower your taxes. We ask them a few questions and apply for you.',
  'setup.options.taxCredits.ask': 'Do you want us to look for tax credits?',
  'setup.options.paycard': 'Pay cards',
  'setup.options.paycard.text': 'Employees without a bank account get their pay on a card.',
  'setup.options.paycard.fee': 'Each card costs {0} a month.',
  'setup.options.paycard.ask': 'Do you want to offer pay cards?',
  'setup.options.address': 'Street address',
  'setup.options.address.text':
    'Your mail goes to a PO box. Tax agencies also need your street address.',
};
export type Key = keyof typeof en;
