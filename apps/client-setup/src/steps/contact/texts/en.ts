export const en = {
  'setup.contact.who': 'Who is the main contact?',
  'setup.contact.me': 'Me, {0}',
  'setup.contact.present': 'The present contact',
  'setup.contact.other': 'Somebody else',
  'setup.contact.otherText': 'You tell us who, and how to reach them.',
  'setup.contact.nobody': 'So far nobody speaks for your company. Tell us whom we can ask.',
  'setup.contact.firstName': 'First name',
  'setup.contact.firstNameMissing': 'Enter a first name.',
  'setup.contact.lastName': 'Last name',
  'setup.contact.lastNameMissing': 'Enter a last name.',
  'setup.contact.email': 'Email address',
  'setup.contact.emailWrong': 'Enter an address such as ana@example.com.',
  'setup.contact.phone': 'Phone number',
  'setup.contact.phoneWrong': 'Enter ten digits, such as 614 555 0100.',
  'setup.contact.none': 'The new main contact isn’t saved, and the former one may be gone. Press “Continue” again.',
};
export type Key = keyof typeof en;
