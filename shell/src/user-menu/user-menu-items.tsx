import '@vandrel/zarnet/popup';
import { workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import {
  canChangeCompanyPicture,
  canChangePicture,
  hasProfile,
  openAccessRequest,
  openFeedbackDrawer,
  openPictureDrawer,
  openProfile,
} from '../own-drawers/openers';
import type { Key } from '../own-drawers/texts/en';
import { LogoutService } from '../session/logout';
import type { UserMenuItemsProps } from './user-menu';

/**
 * The items of the user menu. Only those that apply to the user, the mode and the company are
 * shown.
 */
export const UserMenuItems = observer(function UserMenuItems({ menu, frame }: UserMenuItemsProps) {
  const text = useText<Key>();
  const { user, names, access, modes, companyUsers, isPayrollHealthView } = menu;
  const { lastLoginDate } = frame.user.login;
  const dates = useDates();
  const company = workingCompany();
  const { users, drawerContext } = companyUsers;
  const hasProcesses = Boolean(drawerContext?.processes.length);
  return (
    <ZrtMenu className="user-menu" aria-label={names?.name}>
      <div role="presentation" className="user-menu-person">
        <strong>{names?.name}</strong>
        <span>{user?.username}</span>
        {lastLoginDate && (
          <small>
            {text('qel.landing.userMenu.lastLogin', dates.moment(lastLoginDate, 'medium'))}
          </small>
        )}
      </div>
      <hr />
      {access.modes && (
        <Item glyph="switch" onClick={menu.switchMode}>
          {text(`qel.landing.avatar.switch.from.${modes.current}` as Key)}
        </Item>
      )}
      {(users.length > 0 || hasProcesses) && (
        <Item glyph="people" onClick={menu.openLoggedInUsers}>
          {users.length > 0
            ? text('qel.landing.userMenu.alsoHere', users.length)
            : text('qel.landing.loggedInUsers.title')}
        </Item>
      )}
      {/* Users who can switch to employee mode find their profile there. */}
      {!access.modes && hasProfile() && (
        <Item glyph="people" onClick={openProfile}>
          {text('qel.landing.profile')}
        </Item>
      )}
      {user && canChangePicture() && (
        <Item glyph="people" onClick={() => openPictureDrawer('user', user.guid)}>
          {text('qel.landing.picture.user')}
        </Item>
      )}
      {/* On the advisors' dashboard, no company is selected yet. */}
      {company && !frame.isCpaDashboardActive && canChangeCompanyPicture(company.caid) && (
        <Item glyph="company" onClick={() => openPictureDrawer('company', company.caid)}>
          {text('qel.landing.picture.company')}
        </Item>
      )}
      {menu.openPreferences && (
        <Item glyph="settings" onClick={menu.openPreferences}>
          {text('qel.landing.userMenu.preferences')}
        </Item>
      )}
      {menu.canOpenEmployeeAccess && (
        <Item glyph="people" onClick={menu.appClicked}>
          {text('qel.landing.userMenu.employeeAccess')}
        </Item>
      )}
      {menu.canOpenCompanyVerification && (
        <Item glyph="company" onClick={menu.openCompanyVerificationApp}>
          {text('qel.landing.userMenu.companyVerification')}
          {names?.userHasLinksToValidate && <span className="unread-dot" />}
        </Item>
      )}
      <Item glyph="company" onClick={openAccessRequest}>
        {text('qel.landing.accessRequest')}
      </Item>
      {isPayrollHealthView && (
        <Item glyph="dashboard" onClick={menu.goToDashboard}>
          {text('qel.landing.userMenu.dashboard')}
        </Item>
      )}
      <Item glyph="messages" onClick={() => openFeedbackDrawer(user?.username)}>
        {text('qel.landing.feedback')}
      </Item>
      {/* Inside the partner's site, users sign out of that site. */}
      {!access.belmor && (
        <Item glyph="sign-out" onClick={() => void inject(LogoutService).requestLogout()}>
          {text('qel.landing.signOut')}
        </Item>
      )}
    </ZrtMenu>
  );
});

function Item({
  glyph,
  onClick,
  children,
}: {
  glyph: string;
  onClick(): void;
  children: ReactNode;
}) {
  return (
    <ZrtMenuitem data-close onClick={onClick}>
      {/* Doesn't use the frame's `Glyph`. If they shared it, the menu's code would be loaded with the frame. */}
      <svg slot="start" zrt-glyph="" aria-hidden="true">
        <use href={`#quon-g-app-glyph-${glyph}`} />
      </svg>
      {children}
    </ZrtMenuitem>
  );
}
