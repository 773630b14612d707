import { settingsRights } from '@vandrel/company/codes';
import { DrawerManager } from '@vandrel/framework/drawers';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { currentAppDimension } from '../analytics/dimensions';
import { type PictureDrawerContext, pictureUpdateMark } from './picture-analytics';

const source = 'User Menu';
const isOffered = (app: string) =>
  inject(GlobalStateService)
    .getAvailable('app')
    .some(({ id }) => id === app);

/** Staff have no picture. */
export const canChangePicture = (): boolean => !isStaff();
/** Users need the permission to edit the company's profile. */
export const canChangeCompanyPicture = (caid: string): boolean =>
  canChangePicture() &&
  isOffered('COMPANY_HTML') &&
  inject(ClientEntitlementsService).getFormSecurity(caid).getCompPerms(settingsRights.profile)
    .enabled;

const profileDrawer = 'vandrel.app.party.employee.myProfileDrawer';
/**
 * Returns whether the user has a profile. This is only so in employee mode, when a company is open.
 */
export const hasProfile = (): boolean =>
  inject(GlobalStateService).getState().mode === 'employee' &&
  workingCompany() !== undefined &&
  findScreen('drawers', profileDrawer) !== undefined;
export const openProfile = (): void =>
  void inject(DrawerManager)
    .openDrawer(profileDrawer, 'appDrawer', {})
    .catch(() => undefined);

export function openPictureDrawer(kind: PictureDrawerContext['kind'], key: string): void {
  Tracker.marks.set(pictureUpdateMark, { category: 'People', dimension31: source });
  inject(DrawerManager)
    .openDrawer('vandrel.app.drawer.avatarEditor', 'appDrawer', { kind, key, source })
    .catch(() => undefined);
}

export const openAccessRequest = (): void =>
  void inject(DrawerManager)
    .openDrawer('vandrel.app.company.drawers.companyLinkRequestDrawer', 'appDrawer', {})
    .catch(() => undefined);

export function openFeedbackDrawer(userName: string | undefined): void {
  const customFields = {
    userName,
    clientId: workingCompany()?.displayId,
    location: currentAppDimension().dimension32,
  };
  inject(DrawerManager)
    .openDrawer('vandrel.app.drawer.userVoice', 'appDrawer', { customFields })
    .catch(() => undefined);
}
