import './logged-in-users.css';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelAvatar, type QelAvatarProps } from '@vandrel/framework/kit/avatar';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { observer } from 'mobx-react-lite';
import { currentAppDimension } from '../analytics/dimensions';
import type { Key } from '../texts/en';
import { type LoggedInUsersDrawerContext, staffDisplayName } from './company-users';
import type { CompanyUser, RunningProcess } from './list-users';

export interface Row {
  displayName: string;
  initials: string;
  loginName?: string;
  avatarColor?: QelAvatarProps['color'];
}

const avatarColorCount = 5;

export const userRow = (
  { userFirstName = '', userLastName = '', userLoginName = '' }: Partial<CompanyUser>,
  index: number,
): Row => ({
  displayName: lastNameFirst(userLastName, userFirstName),
  initials: initials(userFirstName, userLastName).toUpperCase(),
  loginName: userLoginName,
  avatarColor: ((index % avatarColorCount) + 1) as Row['avatarColor'],
});

export const processRow = ({ processName }: RunningProcess): Row => ({
  displayName: processName || 'Vandrel Process Running',
  initials: 'P',
});

class LoggedInUsersController {
  readonly drawer = new DrawerBase<LoggedInUsersDrawerContext>();

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      closeRequested: ({ payload }) => {
        if (payload.requestedBy !== 'stateChange') this.sendDrawerCloseEventGA();
      },
    });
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

export const LoggedInUsers = observer(function LoggedInUsers() {
  const text = useText<Key>();
  const { drawer } = useController(() => new LoggedInUsersController());
  const { users = [], processes = [], isVandrelInternalUsersActive } = drawer.context ?? {};
  const everyone = isVandrelInternalUsersActive
    ? [...users, { userFirstName: staffDisplayName }]
    : users;
  return (
    <DrawerFrame title="qel.landing.loggedInUsers.title">
      <Rows title={text('qel.landing.loggedInUsers.people')} rows={everyone.map(userRow)} />
      {processes.length > 0 && (
        <Rows
          title={text('qel.landing.loggedInUsers.processes')}
          rows={processes.map(processRow)}
        />
      )}
    </DrawerFrame>
  );
});

function Rows({ title, rows }: { title: string; rows: readonly Row[] }) {
  return (
    <section className="logged-in-users">
      <h3>{title}</h3>
      <ul className="logged-in-users-rows">
        {rows.map(({ displayName, initials, loginName, avatarColor }, index) => (
          <li key={loginName ?? index}>
            <QelAvatar
              initials={initials}
              color={avatarColor}
              size="small"
              round={avatarColor !== undefined}
            />
            <span>{displayName}</span>
            {loginName && <small>{loginName}</small>}
          </li>
        ))}
      </ul>
    </section>
  );
}
