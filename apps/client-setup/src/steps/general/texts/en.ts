export const en = {
  'setup.general.industry': 'Industry',
  'setup.general.industryMissing': 'Choose the industry your company is in.',
  'setup.general.companyType': 'Company type',
  'setup.general.companyTypeMissing': 'Choose how your company is registered.',
  'setup.general.displayName': 'Display name',
  'setup.general.displayNameMissing': 'Enter the name to show.',
  'setup.general.displayNameHint': 'So your company is called on screen, from the next sign-in on.',
};
export type Key = keyof typeof en;
