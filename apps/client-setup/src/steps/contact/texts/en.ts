export const en = {
  'setup.contact.who': 'Who is the main contact?',
  'setup.contact.me': 'Me, {0}',
  'setup.contact.present': 'The current contact',
  'setup.contact.changed': 'Same person, new details',
  'setup.contact.changedText': 'Correct their name, or how we reach them.',
  'setup.contact.other': 'Someone else',
  'setup.contact.otherText': 'Tell us who it is and how to reach them.',
  'setup.contact.nobody': 'Your company has no main contact yet. Tell us who to call.',
  'setup.contact.firstName': 'First name',
  'setup.contact.firstNameMissing': 'Enter a first name.',
  'setup.contact.lastName': 'Last name',
  'setup.contact.lastNameMissing': 'Enter a last name.',
  'setup.contact.email': 'Email address',
  'setup.contact.emailWrong': 'Enter an address such as ana@example.com.',
  'setup.contact.phone': 'Phone number',
  'setup.contact.phoneWrong': 'Enter ten digits, such as 614 555 0100.',
  'setup.contact.none':
    'The new main contact wasn’t saved, and the previous one may be gone. Choose “Continue” again.',
};
export type Key = keyof typeof en;
