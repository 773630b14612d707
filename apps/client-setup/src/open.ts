import { logAndSwallow } from '@vandrel/framework/errors';
import { openAnew } from '@vandrel/framework/open-outside';

/** Where all that is still to do begins. */
export const dashboard = 'CsoDashHomeApp';
export const administrators = 'CsoInviteAdminApp';
/** The firm’s service agreement. */
export const agreement = 'CsoMsaApp';
/** The applications of the areas: see `setups`. */
export const setupIds = [
  'CsoCompanyApp',
  'CsoFullServiceCompanyApp',
  'CsoPayrollApp',
  'CsoPartyApp',
  'CsoTaxesApp',
  'CsoVdxSetupApp',
  'CsoDocumentSigningApp',
] as const;
export type SetupId = (typeof setupIds)[number];
/** What a client has paid before, on a page of its own: the same under both. */
export const payHistoryIds = ['CsoPriorPayrollApp', 'CsoPriorPayrollAppWizard'] as const;

/** What has become possible since the page was loaded, or no longer is, a new one knows. */
export const openInNewPage = (caid: string, app: 'PAYROLL_HTML' | 'MissingPayrateRemediationApp' | typeof dashboard): void =>
  void openAnew(`#?app=${app}&clients=${caid}`).catch(logAndSwallow('The user stays where they are.'));
