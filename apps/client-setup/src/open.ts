import { logAndSwallow } from '@vandrel/framework/errors';
import { reloadPage } from '@vandrel/framework/open-outside';

export const dashboardAppId = 'CsoDashHomeApp';
export const administratorsAppId = 'CsoInviteAdminApp';
export const agreementAppId = 'CsoMsaApp';
export const setupAppIds = [
  'CsoCompanyApp',
  'CsoFullServiceCompanyApp',
  'CsoPayrollApp',
  'CsoPartyApp',
  'CsoTaxesApp',
  'CsoVdxSetupApp',
  'CsoDocumentSigningApp',
] as const;
export type SetupAppId = (typeof setupAppIds)[number];
/** Both ids open the same page, on which a new client enters its earlier payrolls. */
export const payHistoryAppIds = ['CsoPriorPayrollApp', 'CsoPriorPayrollAppWizard'] as const;

/**
 * Reloads the page to open the application, because the user's access may have changed since the
 * page was loaded.
 */
export const openAppWithReload = (
  caid: string,
  app: 'PAYROLL_HTML' | 'MissingPayrateRemediationApp' | typeof dashboardAppId,
): void =>
  void reloadPage(`#?app=${app}&clients=${caid}`).catch(
    logAndSwallow('The user stays where they are.'),
  );
