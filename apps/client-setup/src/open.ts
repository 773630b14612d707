import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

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

/** What has become possible since the page was loaded, a new one knows. */
export function openPayroll(caid: string, app: 'PAYROLL_HTML' | 'MissingPayrateRemediationApp' = 'PAYROLL_HTML'): void {
  history.replaceState(null, '', `#?app=${app}&clients=${caid}`);
  location.reload();
}

/** The page says itself why it stays as it is. */
export const openSetup = (app: SetupId | typeof dashboard | typeof administrators | typeof agreement): void =>
  void inject(GlobalStateService).setState({ app }).catch(logAndSwallow('The user stays where they are.'));
