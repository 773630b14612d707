export const en = {
  'company.funding.title': 'Bank accounts',
  'company.funding.none': 'No bank accounts',
  'company.funding.noneText': 'The firm adds an account once your company has told it which one it pays from.',
  'company.funding.account': 'Bank account',
  'company.funding.nothing': 'Nothing is paid from this account.',
  'company.funding.primary': 'For everybody without an account of their own',
  'company.funding.for': 'For {0}',
  'company.funding.more': 'and {0} more',
  'company.funding.others': 'For everybody else from {0}',
  'company.funding.change': 'Change',
  'company.funding.add': 'Let it pay for more',

  'company.funding.text': 'For whom this account pays.',
  'company.funding.product': 'What it pays for',
  'company.funding.productMissing': 'Choose what the account is to pay for.',
  'company.funding.choose': 'Choose',
  'company.funding.isPrimary': 'Pay for everybody without an account of their own',
  'company.funding.mustStayPrimary': 'To change this, let another account pay for them.',
  'company.funding.chooseOrganizations': 'Choose organizations',
  'company.funding.chooseLocations': 'Choose locations',
  'company.funding.organization': 'Organization',
  'company.funding.location': 'Location',
  'company.funding.removeOne': 'Remove {0}',
  'company.funding.saved': 'What the account pays for is saved.',
};

export type FundingKey = keyof typeof en;
