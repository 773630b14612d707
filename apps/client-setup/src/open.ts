import { logAndSwallow } from '@vandrel/framework/errors';
import { reloadPage } from '@vandrel/framework/open-outside';

/** Where all that is still to do begins. */
export const dashboardAppId = 'CsoDashHomeApp';
export const administratorsAppId = 'CsoInviteAdminApp';
/** The firm’s service agreement. */
export const agreementAppId = 'CsoMsaApp';
/** The applications of the areas: see `setupAreas`. */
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
/** What a client has paid before, on a page of its own: the same under both. */
export const payHistoryAppIds = ['CsoPriorPayrollApp', 'CsoPriorPayrollAppWizard'] as const;

/** What has become possible since the page was loaded, or no longer is, a new one knows. */
export const openAppWithReload = (caid: string, app: 'PAYROLL_HTML' | 'MissingPayrateRemediationApp' | typeof dashboardAppId): void =>
  void reloadPage(`#?app=${app}&clients=${caid}`).catch(logAndSwallow('The user stays where they are.'));
