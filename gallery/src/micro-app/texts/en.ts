export const en = {
  title: 'Emergency contact',
  description: 'Whom we call when something happens at work.',
  name: 'Name',
  relation: 'Relation',
  partner: 'Partner',
  parent: 'Parent',
  friend: 'Friend',
  phone: 'Mobile phone',
  phoneDigits: 'Enter a phone number with 10 digits.',
  edit: 'Edit',
  save: 'Save',
  cancel: 'Cancel',
  test: 'Send a test message',
  sent: 'A test message is on its way to {{name}}.',
  notSent: 'The test message could not be sent. Try again.',
};

export type Key = keyof typeof en;
