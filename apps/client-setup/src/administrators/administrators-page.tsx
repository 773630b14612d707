import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { codeText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { useEffect } from 'react';
import { ADMINISTRATORS_CHANGED, type Administrator, onboardingService } from '../client';
import { dashboardAppId } from '../open';
import { canInvite } from '../roles/roles';
import { formOf, isAssignableRole } from './change';

const openAdministrator = (administrator?: Administrator) =>
  openDrawer('vandrel.app.clientSetup.drawer.administrator', { administrator });
const toDashboard = () => openApp(dashboardAppId);

const roleText = ({ role }: Administrator) =>
  codeText('setup.role.', role && (isAssignableRole(role.id) ? role.id : 'another'));

const administratorList = () =>
  list<Administrator>()({
    key: ({ userId }) => userId,
    load: ({ caid }) => onboardingService.administrators({ caid }),
    columns: {
      name: {
        text: 'setup.admin.name',
        value: ({ firstName, lastName }) => standardFormatName(firstName, lastName),
        sort: 'asc',
      },
      email: { text: 'setup.admin.email', value: ({ emailAddress }) => emailAddress },
      phone: { text: 'setup.admin.phone', value: (administrator) => formOf(administrator).phone },
      role: {
        text: 'setup.admin.role',
        value: roleText,
        sort: 'asc',
      },
      status: { text: 'setup.admin.status', draw: Status },
    },
    follows: ADMINISTRATORS_CHANGED,
  });

/**
 * Lists the administrators of the company. Users who can't invite others are sent to the dashboard.
 */
export function AdministratorsPage() {
  useSubappRegistration();
  const { company } = usePlace();
  const isOpen = company !== undefined && canInvite(company);
  useEffect(() => {
    if (!isOpen) toDashboard();
  }, [isOpen]);
  return isOpen && <Administrators />;
}

function Administrators() {
  const administrators = useController(administratorList);
  return (
    <>
      <QelUnifiedHeader
        titleKey="setup.administrators"
        breadcrumb={<BackLink text="setup.dashboard" onClick={toDashboard} />}
        actions={
          <QelButton kind="primary" text="setup.admin.invite" onClick={() => openAdministrator()} />
        }
      />
      <QelList
        list={administrators}
        label="setup.administrators"
        onOpen={openAdministrator}
        empty={
          <QelEmptyStateMessage title="setup.admin.none" description="setup.admin.none.text" />
        }
      />
    </>
  );
}

const Status = ({ row }: { row: Administrator }) =>
  row.isInvited && <QelStatusIndicator statusType="WAITING" text="setup.admin.invited" />;
