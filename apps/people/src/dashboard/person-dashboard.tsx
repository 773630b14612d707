import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { Load } from '@vandrel/framework/load';
import { useCompany } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import type { TilePerson } from '@vandrel/framework/tile';
import { loadPerson } from '@vandrel/people/client';
import { openPerson } from '@vandrel/people/drawers';
import type { Person } from '@vandrel/people/person';
import { createContext, useContext, useMemo } from 'react';
import { onPersonChange } from '../data/people-service';
import { PersonHead } from '../person/person-head';
import { PersonStatus } from '../person/status';
import type { PersonDashboardPageContext } from './open-dashboard';

/** Keeps the person's id in the page's address, so that a reload opens the same dashboard. */
const dashboardSteps = () =>
  new Steps<'person', PersonDashboardPageContext>({
    address: 'person',
    views: { person: { load: async () => Dashboard } },
    way: () => [],
    launch: ({ weid }) => ({ subjectId: weid, step: 'person' }),
    enter: (_, { subjectId }) => (subjectId ? 'person' : undefined),
  });
const StepsContext = createContext<ReturnType<typeof dashboardSteps> | undefined>(undefined);

/** The dashboard of one person, with tiles from all areas of the portal. */
export function PersonDashboard() {
  const steps = useController(dashboardSteps);
  return (
    <StepsContext value={steps}>
      <QelSteps steps={steps} otherwise={<NoPerson />} />
    </StepsContext>
  );
}

const openDirectory = () => openApp('COMPANY_DIR_ADM');
const Back = () => <QelBackLink otherwise={{ title: 'people.title', open: openDirectory }} />;

const NoPerson = () => (
  <>
    <QelUnifiedHeader titleKey="people.person" breadcrumb={<Back />} />
    <QelEmptyStateMessage
      icon="search_people"
      title="people.dashboard.nobody"
      description="people.dashboard.nobodyText"
    />
  </>
);

function personLoad(caid: string, clientId: string, weid: string) {
  const load = new Load(() => loadPerson({ ssoCaid: caid, clientId, weid }));
  const connect = () => [load.start(), onPersonChange(() => void load.reload())];
  return { load, connect };
}

function Dashboard() {
  const company = useCompany();
  const steps = useContext(StepsContext)!;
  const { load } = useController(() =>
    personLoad(company.caid, company.displayId, steps.place.subjectId!),
  );
  return <QelLoad load={load}>{(person) => <DashboardContent person={person} />}</QelLoad>;
}

function DashboardContent({ person }: { person: Person }) {
  const { key, worker } = person;
  const { weid } = key;
  // A new object for each person, which makes the tiles load again.
  const tilePerson: TilePerson = useMemo(
    () => ({
      ...key,
      workerPk: key.workerId,
      ssoGuid: key.ssoGuid ?? '',
      workerPromise: Promise.resolve({ worker }),
    }),
    [weid],
  );
  return (
    <>
      <QelUnifiedHeader
        breadcrumb={<Back />}
        actions={<QelButton text="people.dashboard.record" onClick={() => void openPerson(key)} />}
      >
        <PersonHead person={person} heading="h1">
          <PersonStatus row={person} />
        </PersonHead>
      </QelUnifiedHeader>
      <div className="people-tiles">
        <DashboardTiles
          worker={tilePerson}
          empty={<QelEmptyStateMessage title="people.dashboard.empty" />}
        />
      </div>
    </>
  );
}
