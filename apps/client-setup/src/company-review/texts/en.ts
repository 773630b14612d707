export const en = {
  'setup.review.told': 'What the client entered',
  'setup.review.told.text':
    'Compare it with the contract. The contact and the pay schedule can still be corrected in the client’s setup.',
  'setup.review.name': 'Legal name',
  'setup.review.dba': 'Doing business as',
  'setup.review.address': 'Legal address',
  'setup.review.account': 'Bank account',
  'setup.review.endsIn': '{0} •••• {1}',
  'setup.review.contact': 'Main contact',
  'setup.review.schedule': 'Pay schedule',
  'setup.review.from': 'first payday {0}',
  'setup.review.confirm': 'Everything is correct',
};
export type Key = keyof typeof en;
