export const en = {
  'setup.parts.missing': 'Not everything is saved yet. Still missing: {0}. Press “Continue” again: only that is sent.',
  'setup.part.industry': 'the industry',
  'setup.part.companyType': 'the company type',
  'setup.part.displayName': 'the display name',
  'setup.part.legal': 'legal name and address',
  'setup.part.dba': 'the name you do business as',
  'setup.part.mail': 'where mail goes',
  'setup.part.contact': 'the new main contact',
  'setup.part.formerContact': 'the change of the former one',
  'setup.part.documents': 'throwing away the former documents',

  'setup.cleanUp.header': 'Make your documents anew?',
  'setup.cleanUp.text':
    'Your documents were made from what you told us before. If you change it, they are thrown away, and made again from what you enter now.',
  'setup.cleanUp.change': 'Change it',
};
export type Key = keyof typeof en;
