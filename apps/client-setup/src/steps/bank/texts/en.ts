export const en = {
  'setup.bank.bank': 'Bank',
  'setup.bank.routingNumber': 'Routing number',
  'setup.bank.routingNumberWrong':
    'Enter all nine digits. You’ll find them at the bottom left of a check.',
  'setup.bank.accountNumber': 'Account number',
  'setup.bank.accountNumberWrong':
    'Enter the number of your checking account: 4 to 17 digits, not the routing number.',
  'setup.bank.endsIn': 'ends in {0}',
  'setup.bank.nextCheckNumber': 'Next check number',
  'setup.bank.nextCheckNumberWrong': 'Enter the number on your next unused check.',
  'setup.bank.isInternational': 'Does money for this account come from another country?',
  'setup.bank.isInternationalMissing': 'Choose yes or no.',
  'setup.bank.saved': 'The bank account is saved.',
  'setup.bank.other':
    'A bank account was already saved, maybe by you in another window. The one you entered here wasn’t saved.',
  'setup.final.bank':
    'Check both numbers before you continue. After that, you can’t change this account here.',
};
export type Key = keyof typeof en;
