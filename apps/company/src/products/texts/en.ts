export const en = {
  'company.funding.title': 'Bank accounts',
  'company.funding.none': 'No bank accounts',
  'company.funding.noneText':
    'We’ll add an account once you tell us which one your company pays from.',
  'company.funding.another': 'To add or replace an account, contact us.',
  'company.funding.account': 'Bank account',
  'company.funding.nothing': 'Nothing is paid from this account.',
  'company.funding.primary': 'Default wherever no other account is assigned',
  'company.funding.for': 'For {0}',
  'company.funding.more': 'and {0} more',
  'company.funding.others': 'All others: {0}',
  'company.funding.change': 'Edit',
  'company.funding.add': 'Assign more payments',

  'company.funding.product': 'What it pays for',
  'company.funding.productMissing': 'Choose what this account pays for.',
  'company.funding.choose': 'Choose',
  'company.funding.isPrimary': 'Use by default wherever no other account is assigned',
  'company.funding.mustStayPrimary': 'To change this, make another account the default.',
  'company.funding.chooseOrganizations': 'Choose organizations',
  'company.funding.chooseLocations': 'Choose locations',
  'company.funding.nobodyChosen':
    'Choose at least one organization or location, or make this account the default.',
  'company.funding.taken':
    '{0} is now assigned to the account {1}. Remove it here, or there first.',
  'company.funding.both': 'Assign both payments?',
  'company.funding.both.text':
    'This account already pays for {0}, which you chose first. To remove it, cancel and edit it in the list.',
  'company.funding.both.yes': 'Assign both',
  'company.funding.organization': 'Organization',
  'company.funding.location': 'Location',
  'company.funding.removeOne': 'Remove {0}',
  'company.funding.saved': 'The account’s payments are saved.',
};

export type FundingKey = keyof typeof en;
