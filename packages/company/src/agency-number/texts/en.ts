export const en = {
  'company.agencyNumber.employer': 'Is this the state’s number?',
  'company.agencyNumber.employerText':
    '{0}: {1} is your company’s EIN, from the IRS. Most agencies give a number of their own. Payments under the wrong number may not be credited to you.',
};

export type Key = keyof typeof en;
