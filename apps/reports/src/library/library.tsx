import '../parts/reports.css';
import { useController } from '@vandrel/framework/controller';
import { options } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import { QelTrail } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { type List, list } from '@vandrel/framework/list';
import { LocaleService } from '@vandrel/framework/locale';
import { memoize } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { isCustom, ReportLibrary } from '../data/library';
import type { ReportArtifact } from '../data/records';
import { Company, companyIn } from '../parts/company';
import { type ReportsStage, useStage } from '../stage/stage';
import { Card, Name, openReport, RowTools } from './cells';
import { createReportSearch } from './search';

const searchClient = () => void inject('InternalClientService').selectClient();

/** All reports that the user may open. */
export const Library = observer(function Library() {
  const stage = useStage();
  const hasCompanies = stage.companies.length > 0;
  return (
    <>
      <QelUnifiedHeader
        titleKey="reports.title"
        breadcrumb={<QelTrail />}
        actions={stage.isStaff && hasCompanies && <QelButton kind="tertiary" text="reports.client.other" onClick={searchClient} />}
      />
      {hasCompanies ? (
        <Reports />
      ) : (
        <QelEmptyStateMessage icon="search_people" title="reports.client.none">
          <QelButton kind="primary" text="reports.client.search" onClick={searchClient} />
        </QelEmptyStateMessage>
      )}
    </>
  );
});

const Reports = observer(function Reports() {
  const stage = useStage();
  const reports = useController(() => reportList(stage));
  return (
    <QelList
      list={reports}
      label="reports.title"
      autoId="reporting.reports"
      onOpen={(report) => openReport(stage, report)}
      card={Card}
      tools={<QelFilterDialog filters={reports.filters} names={[]} quick="kind" />}
      empty={<QelEmptyStateMessage icon="ico_document_list" title="reports.empty" description="reports.emptyText" />}
    />
  );
});

/** What has pages of its own here. */
const isOffered = ({ artifactType, reportTypeID }: ReportArtifact) => artifactType === 'REPORT_TYPE' && reportTypeID !== undefined;

function reportList({ caids, companies }: ReportsStage) {
  const library = inject(ReportLibrary);
  let find = createReportSearch([]);
  const findOnce = memoize((text: string) => new Set(find(text)));
  const reports: List<ReportArtifact, any> = list<ReportArtifact>()({
    key: ({ id }) => id,
    of: () => caids,
    async load() {
      const { compare } = new Intl.Collator(inject(LocaleService).getLocaleId(), { numeric: true });
      const all = (await library.load(caids)).filter(isOffered).sort((one, other) => compare(one.name, other.name));
      find = createReportSearch(all);
      findOnce.cache.clear();
      return all;
    },
    columns: {
      name: { text: 'reports.name', draw: Name, sort: 'asc' },
      // Companies may have laid out reports of one name.
      ...(companies.length > 1 && {
        company: {
          text: 'reports.company',
          value: (report: ReportArtifact) => companyIn(report, companies)?.name,
          draw: Company,
          sort: 'asc',
        },
      }),
      lastOpened: { text: 'reports.lastOpened', value: (report) => library.lastOpened(report), date: 'medium', sort: 'desc' },
      tools: { text: 'reports.actions', draw: RowTools, align: 'end' },
      // The search has rules of its own: what they find holds whatever is searched for.
      found: {
        text: 'reports.name',
        value: (report) => (findOnce(reports.search).has(report) ? reports.search : ''),
        search: true,
        hidden: true,
      },
      kind: { text: 'reports.kind', value: kindsOf, hidden: true },
    },
    sorted: 'lastOpened',
    filters: { kind: options({ favorite: 'reports.kind.favorite', live: 'reports.kind.live', custom: 'reports.kind.custom' }) },
    remember: 'reports.library',
  });
  return reports;
}

function kindsOf(report: ReportArtifact): string[] {
  const isFavorite = inject(ReportLibrary).isFavorite(report);
  return [...(isFavorite ? ['favorite'] : []), ...(report.liveReport ? ['live'] : []), ...(isCustom(report) ? ['custom'] : [])];
}
