export const en = {
  'setup.general.industry': 'Industry',
  'setup.general.industryMissing': 'Choose an industry.',
  'setup.general.companyType': 'Company type',
  'setup.general.companyTypeMissing': 'Choose a company type.',
  'setup.general.companyTypeHint': 'As your company is registered.',
  'setup.general.displayName': 'Display name',
  'setup.general.displayNameMissing': 'Enter the name to show.',
  'setup.general.displayNameHint': 'This name appears on screen from your next sign-in.',
};
export type Key = keyof typeof en;
