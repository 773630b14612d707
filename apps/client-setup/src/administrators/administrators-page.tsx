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
import { useSubapp } from '@vandrel/framework/subapps';
import { useEffect } from 'react';
import { ADMINISTRATORS, type Administrator, onboardingService } from '../client';
import { dashboard } from '../open';
import { mayInvite } from '../roles/roles';
import { formOf, isGiven } from './change';

const openAdministrator = (administrator?: Administrator) => openDrawer('vandrel.app.clientSetup.drawer.administrator', { administrator });
const toDashboard = () => openApp(dashboard);

const administratorList = () =>
  list<Administrator>()({
    key: ({ userId }) => userId,
    load: ({ caid }) => onboardingService.administrators({ caid }),
    columns: {
      name: { text: 'setup.admin.name', value: ({ firstName, lastName }) => standardFormatName(firstName, lastName), sort: 'asc' },
      email: { text: 'setup.admin.email', value: ({ emailAddress }) => emailAddress },
      phone: { text: 'setup.admin.phone', value: (one) => formOf(one).phone },
      role: {
        text: 'setup.admin.role',
        value: ({ role }) => codeText('setup.role.', role && (isGiven(role.id) ? role.id : 'another')),
        sort: 'asc',
      },
      status: { text: 'setup.admin.status', draw: Status },
    },
    follows: ADMINISTRATORS,
  });

/** Who sets the company up, for whoever may invite others. Anybody else finds themselves on the dashboard. */
export function AdministratorsPage() {
  useSubapp();
  const { company } = usePlace();
  const isOpen = company !== undefined && mayInvite(company);
  useEffect(() => {
    if (!isOpen) toDashboard();
  }, [isOpen]);
  return isOpen && <Administrators />;
}

function Administrators() {
  const all = useController(administratorList);
  return (
    <>
      <QelUnifiedHeader
        titleKey="setup.administrators"
        breadcrumb={<BackLink text="setup.dashboard" onClick={toDashboard} />}
        actions={<QelButton kind="primary" text="setup.admin.invite" onClick={() => openAdministrator()} />}
      />
      <QelList
        list={all}
        label="setup.administrators"
        onOpen={openAdministrator}
        empty={<QelEmptyStateMessage title="setup.admin.none" description="setup.admin.none.text" />}
      />
    </>
  );
}

const Status = ({ row }: { row: Administrator }) => row.isInvited && <QelStatusIndicator statusType="WAITING" text="setup.admin.invited" />;
