import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import type { ReactNode } from 'react';
import { useIntegratedApps } from './applications-context';
import { type GroupType, groupTypes } from './connections';
import { IntegratedApplicationsListV2 } from './group-list';

interface GroupedApplicationsProps {
  groups?: readonly GroupType[];
  emptyState: ReactNode;
}

export function GroupedApplications({ groups = groupTypes, emptyState }: GroupedApplicationsProps) {
  const { applications } = useIntegratedApps();
  return (
    <QelLoad
      className="partner-groups"
      load={applications.linked.load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {() => {
        const { groupedItems } = applications;
        const filled = groups.filter((group) => groupedItems[group].length > 0);
        if (filled.length === 0) return emptyState;
        return filled.map((group) => (
          <IntegratedApplicationsListV2 key={group} groupId={group} appList={groupedItems[group]} />
        ));
      }}
    </QelLoad>
  );
}
