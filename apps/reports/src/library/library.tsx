import '../parts/reports.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { optionsFilter } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { type List, list } from '@vandrel/framework/list';
import { LocaleService } from '@vandrel/framework/locale';
import { findScreen } from '@vandrel/framework/manifests';
import { isStaff } from '@vandrel/framework/runtime-config';
import { memoize, pickBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { isCustom, isOwnSet, isSet, ReportLibrary } from '../data/library';
import type { ReportArtifact } from '../data/records';
import { SETS_CHANGED } from '../data/sets-service';
import { CompanyName, companyIn } from '../parts/company-name';
import { listIds } from '../parts/ids';
import { createSet } from '../sets/ways-in';
import { type ReportsStage, useStage } from '../stage/stage';
import { openReport, ReportCard, ReportName, RowTools } from './cells';
import { createReportSearch } from './search';

const searchClient = () => void inject('InternalClientService').selectClient();

const Header = ({ actions }: { actions?: ReactNode }) => (
  <QelUnifiedHeader titleKey="reports.title" breadcrumb={<QelBackLink />} actions={actions} />
);

export const Library = observer(function Library() {
  if (useStage().companies.length > 0) return <Reports />;
  return (
    <>
      <Header />
      <QelEmptyStateMessage icon="search_people" title="reports.client.none">
        <QelButton kind="primary" text="reports.client.search" onClick={searchClient} />
      </QelEmptyStateMessage>
    </>
  );
});

const Reports = observer(function Reports() {
  const stage = useStage();
  const reports = useController(() => reportList(stage));
  return (
    <>
      <Header
        actions={
          <>
            {isStaff() && (
              <QelButton kind="tertiary" text="reports.client.other" onClick={searchClient} />
            )}
            <CreateSet isLookingForSets={reports.filters.applied.kind.includes('set')} />
          </>
        }
      />
      <QelList
        list={reports}
        label="reports.title"
        autoId="reporting.reports"
        ids={listIds.reports}
        onOpen={(report) => openReport(stage, report)}
        narrowRow={(row) => <ReportCard row={row} />}
        tools={<QelFilterDialog filters={reports.filters} names={[]} quick="kind" />}
        empty={
          <QelEmptyStateMessage
            icon="ico_document_list"
            title="reports.empty"
            description="reports.emptyText"
          />
        }
      />
    </>
  );
});

/** An older drawer that creates sets if this page can't. */
const olderDrawer = 'REPORTING_DEEPLINK';

function CreateSet({ isLookingForSets }: { isLookingForSets: boolean }) {
  const stage = useStage();
  if (stage.hasOwnSets)
    return (
      <QelButton
        text="reports.sets.create"
        autoId="reporting.createSet"
        onClick={() => createSet(stage)}
      />
    );
  if (!isLookingForSets || !findScreen('drawers', olderDrawer)) return null;
  const context = { id: 'editCustomSet', locationId: 'AddCustomSet', currentView: 'editCustomSet' };
  return (
    <QelButton
      text="reports.sets.create"
      autoId="reporting.createSet"
      onClick={() => openDrawer(olderDrawer, context)}
    />
  );
}

/** False for reports that have a separate page in the portal. */
const isOffered = ({ artifactType }: ReportArtifact) => artifactType !== 'COMPENSATION_SUMMARY';

/**
 * Sets the companies of a set. The firm's sets belong to all selected companies, those of users to
 * none.
 */
function withSetCompanies(
  report: ReportArtifact,
  companies: ReportsStage['companies'],
): ReportArtifact {
  if (!isSet(report)) return report;
  return {
    ...report,
    clientIds: isOwnSet(report) ? [] : companies.map(({ displayId }) => displayId),
  };
}

function reportList({ caids, companies }: ReportsStage) {
  const library = inject(ReportLibrary);
  let search = createReportSearch([]);
  const cachedSearch = memoize((text: string) => new Set(search(text)));
  const reports: List<ReportArtifact, any> = list<ReportArtifact>()({
    key: ({ id }) => id,
    subject: () => caids,
    async load() {
      const { compare } = new Intl.Collator(inject(LocaleService).getLocaleId(), { numeric: true });
      const loaded = await library.load(caids);
      const offered = loaded.filter(isOffered).map((report) => withSetCompanies(report, companies));
      const sorted = offered.sort((one, other) => compare(one.name, other.name));
      search = createReportSearch(sorted);
      cachedSearch.cache.clear();
      return sorted;
    },
    columns: {
      name: { text: 'reports.name', draw: ReportName, sort: 'asc' },
      // Companies can have customized reports with the same name.
      ...(companies.length > 1 && {
        company: {
          text: 'reports.company',
          value: (report: ReportArtifact) => companyIn(report, companies)?.name,
          draw: CompanyName,
          sort: 'asc',
        },
      }),
      lastOpened: {
        text: 'reports.lastOpened',
        value: (report) => library.lastOpened(report),
        date: 'medium',
        sort: 'desc',
        first: isSet,
      },
      tools: { text: 'reports.actions', draw: RowTools, hasTools: true },
      // A hidden column that makes the list use this search instead of its own. For each report
      // that the search has found, it contains the search text itself, so the list finds a match.
      found: {
        text: 'reports.name',
        value: (report) => (cachedSearch(reports.search).has(report) ? reports.search : ''),
        search: true,
        hidden: true,
      },
      kind: { text: 'reports.kind', value: kindsOf, hidden: true },
    },
    sortedBy: 'lastOpened',
    filters: {
      kind: optionsFilter({
        favorite: 'reports.kind.favorite',
        live: 'reports.kind.live',
        custom: 'reports.kind.custom',
        set: 'reports.sets.title',
      }),
    },
    follows: SETS_CHANGED,
    remember: 'reports.library',
  });
  return reports;
}

function kindsOf(report: ReportArtifact): string[] {
  const isFavorite = inject(ReportLibrary).isFavorite(report);
  const kinds = {
    favorite: isFavorite,
    live: report.liveReport,
    custom: isCustom(report),
    set: isSet(report),
  };
  return Object.keys(pickBy(kinds, Boolean));
}
