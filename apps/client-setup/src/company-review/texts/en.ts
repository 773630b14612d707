export const en = {
  'setup.review.told': 'What the client has told us',
  'setup.review.told.text': 'Compare it with the contract. What is wrong can still be changed in the client’s own set-up.',
  'setup.review.name': 'Legal name',
  'setup.review.dba': 'Does business as',
  'setup.review.address': 'Legal address',
  'setup.review.account': 'Bank account',
  'setup.review.endsIn': '{0} •••• {1}',
  'setup.review.contact': 'Main contact',
  'setup.review.schedule': 'Pays',
  'setup.review.from': 'first on {0}',
  'setup.review.confirm': 'It’s all right',
};
export type Key = keyof typeof en;
