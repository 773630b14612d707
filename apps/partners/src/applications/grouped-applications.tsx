import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';
import { useIntegratedApps } from './applications-context';
import { GroupType } from './connections';
import { IntegratedApplicationsListV2 } from './group-list';

interface GroupedApplicationsProps {
  /** Left out, all of them. */
  only?: GroupType;
  /** In place of all groups, where none of them has an application. */
  emptyState?: ReactNode;
}

/** What a company has connected, or has begun to, by what there is to do. */
export function GroupedApplications({ only, emptyState }: GroupedApplicationsProps) {
  const text = useText<Key>();
  const { applications, openPartner } = useIntegratedApps();
  const groups = only ? [only] : Object.values(GroupType);
  const draw = () => {
    const { groupedItems } = applications;
    const filled = groups.filter((group) => groupedItems[group].length > 0);
    if (filled.length === 0 && emptyState) return emptyState;
    // Where nothing is connected, that is worth saying.
    const shown = filled.length > 0 ? filled : (['connected'] as const);
    return shown.map((group) => (
      <IntegratedApplicationsListV2
        key={group}
        groupId={group}
        title={text(`connectedApps.group.${group}`)}
        appList={groupedItems[group]}
        emptyState={<p className="partner-apps-none">{text('connectedApps.groupEmpty.connected')}</p>}
        onOpen={openPartner}
      />
    ));
  };
  return (
    <QelLoad className="partner-groups" load={applications.linked.load} skeleton={<QelSkeleton className="zrt-container" />}>
      {draw}
    </QelLoad>
  );
}
