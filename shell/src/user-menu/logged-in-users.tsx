import './logged-in-users.css';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { type DrawerCloseRequest, DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelAvatar, type QelAvatarProps } from '@vandrel/framework/kit/avatar';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { useText } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { currentAppDimension } from '../frame/app-name';
import type { Key } from '../texts/en';
import type { UsersContext } from './company-users';
import type { CompanyUser, RunningProcess } from './list-users';
import { loggedInUsersDrawer } from './user-info-icon-controller';

export interface Row {
  displayName: string;
  initials: string;
  loginName?: string;
  avatarColor?: QelAvatarProps['color'];
}

const avatarColors = 5;

export const userRow = ({ userFirstName = '', userLastName = '', userLoginName = '' }: Partial<CompanyUser>, index: number): Row => ({
  displayName: lastNameFirst(userLastName, userFirstName),
  initials: initials(userFirstName, userLastName).toUpperCase(),
  loginName: userLoginName,
  avatarColor: ((index % avatarColors) + 1) as Row['avatarColor'],
});

export const processRow = ({ processName }: RunningProcess): Row => ({
  displayName: processName || 'Vandrel Process Running',
  initials: 'P',
});

export class LoggedInUsersController {
  users: readonly Row[] = [];
  processes: readonly Row[] = [];

  constructor(private readonly drawers = inject(DrawerManager)) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    const { init, closeRequested } = this;
    void this.drawers.registerDrawer(this, { id: loggedInUsersDrawer, init, closeRequested });
  }

  private init(_state: unknown, { users, processes }: UsersContext) {
    this.users = users.map(userRow);
    this.processes = processes.map(processRow);
  }

  private closeRequested({ payload }: DrawerCloseRequest) {
    if (payload.requestedBy !== 'stateChange') this.sendDrawerCloseEventGA();
  }

  sendDrawerCloseEventGA() {
    Tracker.events.fire('Sub-Navigation', {
      label: 'Exit',
      category: 'User',
      ...currentAppDimension(),
      dimension118: Tracker.static.getContext('app'),
    });
  }
}

/** Who is signed in for the company, and what the firm is doing for it at the moment. */
export const LoggedInUsers = observer(function LoggedInUsers() {
  const text = useText<Key>();
  const { users, processes } = useController(() => new LoggedInUsersController());
  return (
    <DrawerFrame title={text('qel.landing.loggedInUsers.title')}>
      <Rows title={text('qel.landing.loggedInUsers.people')} rows={users} />
      {processes.length > 0 && <Rows title={text('qel.landing.loggedInUsers.processes')} rows={processes} />}
    </DrawerFrame>
  );
});

function Rows({ title, rows }: { title: string; rows: readonly Row[] }) {
  return (
    <section className="logged-in-users">
      <h3>{title}</h3>
      <ul>
        {rows.map(({ displayName, initials, loginName, avatarColor }, index) => (
          <li key={loginName ?? index}>
            <QelAvatar initials={initials} color={avatarColor} size="small" round={avatarColor !== undefined} />
            <span>{displayName}</span>
            {loginName && <small>{loginName}</small>}
          </li>
        ))}
      </ul>
    </section>
  );
}
