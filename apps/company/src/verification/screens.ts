import { component, type LazyScreen, page } from '@vandrel/framework/manifests';

const verification = page(() => import('./verification-page'), 'VerificationPage');

/** One for each mode: administrators, employees and the firm's staff. */
export const verificationApps: Record<string, LazyScreen> = {
  CompanyVerificationAdmApp: verification,
  CompanyVerificationEmpApp: verification,
  CompanyVerificationSupApp: verification,
};
export const CompanyVerificationCard = component(() => import('./verification-card'), 'CompanyVerificationCard');
