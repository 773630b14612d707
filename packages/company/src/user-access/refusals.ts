export type AccessRefusal = 'unknownCompany' | 'linked' | 'requested' | 'onboarding' | 'mergedUser';

/** Some codes come from older services. */
const refusals = new Map<string, AccessRefusal>([
  ['USR_REM_102', 'unknownCompany'],
  ['ClientCAcctGet104', 'unknownCompany'],
  ['USR_REM_104', 'linked'],
  ['Already Linked', 'linked'],
  ['USR_REM_106', 'requested'],
  ['Already Requested', 'requested'],
  ['USR_REM_107', 'onboarding'],
  ['ClientLinkRejectedOnboardingState', 'onboarding'],
  ['USR_REM_120', 'mergedUser'],
]);

/** Returns undefined for codes that mean nothing to the user. */
export const accessRefusalOf = (responseCode: string): AccessRefusal | undefined =>
  refusals.get(responseCode);

/** Removes spaces. Users type the id in groups, as it is printed. */
export const withoutBlanks = (companyId: string): string => companyId.replace(/\s/g, '');
export const isCompanyId = (text: string): boolean => /^\d{8}$/.test(withoutBlanks(text));
export const companyIdPattern = String.raw`(\s*\d){8}\s*`;
