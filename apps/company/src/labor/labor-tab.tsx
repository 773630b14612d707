import '../charges/charges.css';
import { LABOR_CHANGED } from '@vandrel/company/client';
import { settingsRights } from '@vandrel/company/codes';
import type { LaborAssignment } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { list } from '@vandrel/framework/list';
import { useRights } from '@vandrel/framework/rights';
import { useState } from 'react';
import { datedListOptions } from '../charges/dated-list-options';
import { dateStatusOf, lastDayOf } from '../charges/job-or-assignment-form';
import { useListTracking } from '../charges/list-use';
import { LedgerNotice } from '../ledger/ledger-notice';
import type { LaborAssignmentDrawerContext } from './assignment-drawer';
import { laborAnalytics } from './labor-analytics';
import { keyOf, LaborService } from './labor-service';
import { Proposals, proposalMessageArea } from './proposals';

const assignmentList = () =>
  list<LaborAssignment>()({
    key: keyOf,
    async load(company) {
      const { laborAssignments } = await inject(LaborService).load(company);
      return laborAssignments;
    },
    columns: {
      name: { text: 'company.labor.name', sort: 'asc', search: true },
      location: {
        text: 'company.labor.location',
        value: ({ location }) => location?.locationName,
        sort: 'asc',
        search: true,
      },
      organization: {
        text: 'company.labor.organization',
        value: ({ organization }) => organization?.fullName,
        sort: 'asc',
        search: true,
      },
      position: {
        text: 'company.labor.position',
        value: ({ position }) => position?.name,
        sort: 'asc',
        search: true,
      },
      startDate: {
        text: 'company.charge.starts',
        value: ({ startDate }) => startDate?.day,
        date: 'medium',
        sort: 'asc',
        phone: false,
      },
      endDate: {
        text: 'company.charge.ends',
        value: lastDayOf,
        date: 'medium',
        sort: 'asc',
        phone: false,
      },
      span: { text: 'company.charge.span', value: (one) => dateStatusOf(one), phone: false },
    },
    ...datedListOptions,
    follows: LABOR_CHANGED,
  });

const open = (context: LaborAssignmentDrawerContext) =>
  openDrawer('vandrel.app.company.drawers.laborDistribution.laborAssignment', context);

export function LaborTab() {
  const assignments = useController(assignmentList);
  useListTracking(assignments, laborAnalytics);
  const { isEnabled } = useRights(settingsRights).laborAssignments;
  const [added, setAdded] = useState<readonly string[]>([]);
  const onAdded = (name: string) => setAdded((all) => [...all, name]);
  return (
    <>
      <QelMessages id={proposalMessageArea} />
      {isEnabled && (
        <div className="company-actions">
          <Proposals onAdded={setAdded} />
          <QelButton kind="primary" text="company.labor.add" onClick={() => open({ onAdded })} />
        </div>
      )}
      <LedgerNotice kind="laborassignments" names={added} onDismiss={() => setAdded([])} />
      <QelList
        list={assignments}
        label="company.labor.title"
        onOpen={(assignment) => open({ assignment, onAdded })}
        empty={
          <QelEmptyStateMessage title="company.labor.none" description="company.labor.noneText" />
        }
      />
    </>
  );
}
