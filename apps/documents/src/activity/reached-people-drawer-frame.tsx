import './activity.css';
import '../parts/drawer.css';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { nameOf } from '../data/name';
import type { SharedIndividual } from '../data/records';
import { DocumentUnavailable } from '../parts/document-unavailable';
import { drawerHeadProps } from '../parts/drawer-head';
import { canReachEverybody } from '../sharing/companies';
import type { Key } from '../texts/en';
import type { ReachedPeople } from './reached-people';

interface ReachedFrameProps {
  title: Key;
  reachedPeople: ReachedPeople;
  autoId: string;
  children(people: readonly SharedIndividual[]): ReactNode;
}

export const ReachedPeopleDrawerFrame = observer(function ReachedPeopleDrawerFrame({
  title,
  reachedPeople,
  autoId,
  children,
}: ReachedFrameProps) {
  const { drawer, people, isGone } = reachedPeople;
  return (
    <DrawerFrame
      {...drawerHeadProps(autoId, {
        title,
        subtitle: drawer.context && nameOf(drawer.context.document),
      })}
    >
      <div className="documents-drawer documents-activity">
        {isGone ? (
          <DocumentUnavailable
            autoId="vandrel.app.docmanagement.shareDocumentDrawer.documentUnavailableNotice"
            onContinue={() => void drawer.goBack()}
          />
        ) : (
          <QelLoad load={people} header="documents.activity.notLoaded" autoId={`${autoId}.error`}>
            {children}
          </QelLoad>
        )}
      </div>
    </DrawerFrame>
  );
});

/** Returns whether the user has access to all employees. Supervisors only see some of them. */
function useSeesAll(): boolean {
  const { company } = usePlace();
  return !company || canReachEverybody(company.caid);
}

export function LimitedAccessHint({ autoId }: { autoId: string }) {
  const text = useText<Key>();
  if (useSeesAll()) return null;
  return (
    <p className="documents-hint" data-vndlautoid={autoId}>
      {text('documents.activity.restricted')}
    </p>
  );
}

export function NobodyReached({ autoId }: { autoId: string }) {
  const seesAll = useSeesAll();
  return (
    <QelEmptyStateMessage
      icon="search_people"
      title={seesAll ? 'documents.activity.empty' : 'documents.activity.nobodySeen'}
      description={seesAll ? 'documents.activity.emptyText' : 'documents.activity.restricted'}
      autoId={autoId}
    />
  );
}
