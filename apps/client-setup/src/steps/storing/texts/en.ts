export const en = {
  'setup.parts.missing': 'We couldn’t confirm that this was saved: {0}. Try again.',
  'setup.part.industry': 'the industry',
  'setup.part.companyType': 'the company type',
  'setup.part.displayName': 'the display name',
  'setup.part.legal': 'legal name and address',
  'setup.part.dba': 'the name you do business as',
  'setup.part.mail': 'where mail goes',
  'setup.part.contact': 'the new main contact',
  'setup.part.formerContact': 'the change to the previous contact',
  'setup.part.documents': 'deleting the old documents',

  'setup.final.now': 'This can’t be changed here anymore. If it’s wrong, chat with us.',
  'setup.final.staff': 'This can’t be changed in the portal anymore.',

  'setup.cleanUp.header': 'Replace your documents?',
  'setup.cleanUp.text':
    'Your documents use the information you entered before. If you change it, we’ll delete them and prepare new ones.',
  'setup.cleanUp.change': 'Change information',
};
export type Key = keyof typeof en;
