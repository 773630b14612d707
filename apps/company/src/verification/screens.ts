import { type LazyScreen, lazyHostedComponent, lazyScreen } from '@vandrel/framework/manifests';

const verification = lazyScreen(() => import('./verification-page'), 'VerificationPage');

/** The same application for administrators, employees and the firm's staff. */
export const verificationApps: Record<string, LazyScreen> = {
  CompanyVerificationAdmApp: verification,
  CompanyVerificationEmpApp: verification,
  CompanyVerificationSupApp: verification,
};
export const CompanyVerificationCard = lazyHostedComponent(
  () => import('./verification-card'),
  'CompanyVerificationCard',
);
