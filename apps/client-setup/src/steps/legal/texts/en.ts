export const en = {
  'setup.legal.name': 'Legal name',
  'setup.legal.nameMissing': 'Enter the name your company is registered under.',
  'setup.legal.dba': 'Doing business as',
  'setup.legal.taxId': 'Tax ID',
  'setup.legal.taxIdEnds': 'ends in {0}',
  'setup.legal.address': 'Legal address',
  'setup.legal.mailsToLegal': 'Mail goes to the legal address',
  'setup.legal.mailing': 'Mailing address',
  'setup.legal.other':
    'This was already saved, maybe by you in another window. The names and the legal address you entered here weren’t saved.',
  'setup.final.legal':
    'Check the names and the legal address before you continue. After that, you can only change where mail goes.',
};
export type Key = keyof typeof en;
