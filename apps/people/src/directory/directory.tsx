import './directory.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { isStaff } from '@vandrel/framework/runtime-config';
import { openPerson } from '@vandrel/people/drawers';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { AddButtons } from '../adding/add-buttons';
import { CompanyDirectoryOnboardingTrackerCardTile } from '../onboarding/onboarding-card';
import { DirectoryController } from './directory-controller';
import { useStage } from './directory-stage';

const searchClient = () => void inject('InternalClientService').selectClient();

const Header = ({ actions }: { actions?: ReactNode }) => (
  <QelUnifiedHeader titleKey="people.title" breadcrumb={<QelBackLink />} actions={actions} />
);

export function Directory() {
  if (useStage().companies.length > 0) return <People />;
  return (
    <>
      <Header />
      <QelEmptyStateMessage
        icon="search_people"
        title={isStaff() ? 'people.client.none' : 'people.empty'}
      >
        {isStaff() && (
          <QelButton kind="primary" text="people.client.search" onClick={searchClient} />
        )}
      </QelEmptyStateMessage>
    </>
  );
}

const People = observer(function People() {
  const { companies, openOnboarding } = useStage();
  const { people, isForbidden, isTooNarrow, searchAmongAll } = useController(
    () => new DirectoryController(companies),
  );
  const caids = companies.map(({ caid }) => caid);
  const otherClientButton = isStaff() && (
    <QelButton kind="tertiary" text="people.client.other" onClick={searchClient} />
  );
  const openPending = () => openDrawer('PeopleDDPendingApprovalsDrawer', { caid: caids[0]! });
  return (
    <>
      <Header
        actions={
          <>
            {otherClientButton}
            {!isForbidden && (
              <>
                <QelButton text="people.pending.open" onClick={openPending} />
                {companies.length === 1 && (
                  <QelAppButton
                    app="PeopleMultiWorkerCopyOverviewApp"
                    from="people.title"
                    text="people.copying.link"
                  />
                )}
                <AddButtons companies={companies} />
              </>
            )}
          </>
        }
      />
      {!isForbidden && (
        <CompanyDirectoryOnboardingTrackerCardTile caids={caids} onOpen={openOnboarding} />
      )}
      <QelList
        list={people}
        label="people.title"
        onOpen={({ key }) => void openPerson(key)}
        instead={
          isTooNarrow && (
            <QelEmptyStateMessage title="people.staff.notFound">
              <QelButton text="people.staff.searchAll" onClick={searchAmongAll} />
            </QelEmptyStateMessage>
          )
        }
        empty={
          <QelEmptyStateMessage
            icon="search_people"
            title="people.empty"
            description="people.emptyText"
          />
        }
      />
    </>
  );
});
