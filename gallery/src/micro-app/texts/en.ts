export const en = {
  title: 'Emergency contact',
  description: 'Who we call when something happens at work.',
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
  sent: 'The test message was sent to {{name}}.',
  notSent: 'The test message couldn’t be sent. Try again.',
};

export type Key = keyof typeof en;
