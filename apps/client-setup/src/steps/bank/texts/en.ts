export const en = {
  'setup.bank.bank': 'Bank',
  'setup.bank.routingNumber': 'Routing number',
  'setup.bank.routingNumberWrong': 'Enter its nine digits. On a check they stand at the bottom left.',
  'setup.bank.accountNumber': 'Account number',
  'setup.bank.accountNumberWrong': 'Enter the number of your checking account, in digits only.',
  'setup.bank.endsIn': 'ends in {0}',
  'setup.bank.nextCheckNumber': 'Next check number',
  'setup.bank.nextCheckNumberWrong': 'Enter the number on your next unused check.',
  'setup.bank.isInternational': 'Does money for this account come from another country?',
  'setup.bank.isInternationalMissing': 'Choose yes or no.',
  'setup.bank.saved': 'The bank account is saved.',
  'setup.bank.other': 'Somebody has entered this account meanwhile, perhaps you in another window. The one you entered here isn’t saved.',
  'setup.bank.change': 'To pay from another account, ask whoever helps you with the set-up.',
};
export type Key = keyof typeof en;
