import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { type Column, type List, list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { type Place, usePlace } from '@vandrel/framework/place';
import { canOpenPerson, openPerson } from '@vandrel/people/drawers';
import { liveReports } from '@vandrel/reporting/client';
import type { LiveReportRow, LiveReportRows, LiveReportView } from '@vandrel/reporting/records';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { compact } from 'es-toolkit';
import { runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { ReportLibrary } from '../data/library';
import type { ReportArtifact } from '../data/records';
import { FavoriteStar } from '../parts/favorite-star';
import { viewDataAttributesOf } from '../parts/ids';
import { type ReportsStage, useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { trackPersonOpened } from './live-report-analytics';
import { isOwnView, ViewMenu } from './view-menu';

interface Row extends LiveReportRow {
  key: string;
}

export class LiveReportController {
  name: string | undefined = undefined;
  /** Undefined if another application has opened a view whose report isn't in the library. */
  report: ReportArtifact | undefined = undefined;
  /** The views that the user can select. `view` is the current one. */
  views: readonly LiveReportView[] = [];
  view: LiveReportView | undefined = undefined;
  readonly list: List<Row, any>;
  readonly deleting = new Action(async (view: LiveReportView) => {
    await liveReports().deleteView(this.stage.caids, view);
    this.openFirstView();
  });

  /** `openedId` is the id of a view, or of a report, which then opens its first view. */
  constructor(
    private readonly openedId: string,
    private readonly stage: ReportsStage,
  ) {
    this.list = list<Row>()({
      key: ({ key }) => key,
      load: ({ caid }) => this.load(caid),
      columns: {},
      extraColumns: (answer) => columnsOf(answer),
      remember: `reports.live.${openedId}`,
    });
    observed(this);
  }

  connect(place: Place) {
    return this.list.connect(place);
  }

  async rename(view: LiveReportView, name: string): Promise<void> {
    // If the response is lost, the view may have its new name nevertheless, so the list always
    // loads again.
    await liveReports()
      .renameView(this.stage.caids, view, name)
      .finally(() => void this.list.reload());
  }
  /** Called after the current view was deleted. */
  private openFirstView() {
    if (!this.report) this.stage.openLibrary();
    else if (this.openedId === this.report.id) void this.list.reload();
    else this.stage.openLive(this.report.id);
  }

  private async load(caid: string) {
    const { openedId } = this;
    const { caids } = this.stage;
    const reports = await inject(ReportLibrary).load(caids);
    const openedReport = reports.find(({ id }) => id === openedId);
    const allViews = await liveReports().views(caids, openedReport?.reportTypeID);
    const view = openedReport ? allViews[0] : allViews.find(({ id }) => id === openedId);
    const reportOfView = reports.find(
      ({ liveReport, reportTypeID }) => liveReport && reportTypeID === view?.reportType,
    );
    const report = openedReport ?? reportOfView;
    const viewId = openedReport ? view?.id : openedId;
    const content = viewId === undefined ? undefined : await liveReports().rows(caid, viewId);
    runInAction(() => {
      this.name = content?.name ?? report?.name;
      this.report = report;
      this.views = allViews.filter(({ reportType }) => reportType === view?.reportType);
      this.view = view;
    });
    const rows = (content?.rows ?? []).map((row, index): Row => ({ ...row, key: String(index) }));
    return { rows, columns: content?.columns ?? [] };
  }
}

function columnsOf({ columns }: Pick<LiveReportRows, 'columns'>): Record<string, Column<Row>> {
  const shownColumns: Record<string, Column<Row>> = {};
  for (const { id, name, dataType } of columns ?? []) {
    shownColumns[id] = {
      text: name ?? id,
      value: ({ cells }) => cells?.[id],
      sort: 'asc',
      search: dataType === 'TEXT',
      date: dataType === 'DATE' ? 'medium' : undefined,
      align: dataType === 'NUMBER' ? 'end' : undefined,
    };
  }
  return shownColumns;
}

export const LiveReport = observer(function LiveReport() {
  const text = useText<Key>();
  const stage = useStage();
  const { company } = usePlace();
  const live = useController(() => new LiveReportController(stage.steps.place.subjectId!, stage));
  const { list: rows, name, report, views, view } = live;
  const { setOfLiveReport } = stage;
  const parentPage = setOfLiveReport
    ? { title: setOfLiveReport.name, open: () => stage.openRuns(setOfLiveReport) }
    : { title: 'reports.title', open: stage.openLibrary };
  const hasPeople = canOpenPerson() && rows.rows.some(({ weid }) => weid);
  const openEmployee = (weid: string) => {
    trackPersonOpened(view?.reportType);
    void openPerson({ ssoCaid: company!.caid, weid });
  };
  const viewSelect = views.length > 1 && (
    <ZrtInputContainer>
      <select
        aria-label={text('reports.live.view')}
        value={view?.id}
        onChange={({ target }) => stage.openLive(target.value)}
      >
        {views.map(({ id, name: viewName }) => (
          <option key={id} value={id}>
            {viewName}
          </option>
        ))}
      </select>
    </ZrtInputContainer>
  );
  const information = compact([
    stage.companies.length > 1 && company?.displayName,
    report?.description,
  ]).join(' · ');
  return (
    <>
      <QelUnifiedHeader
        titleKey={name ?? 'reports.live'}
        dataAttributes={view && viewDataAttributesOf(view)}
        breadcrumb={<QelBackLink otherwise={parentPage} />}
        information={information}
        actions={
          <>
            {report && <FavoriteStar report={report} id="favorite-header" />}
            {view && isOwnView(view) && <ViewMenu view={view} live={live} />}
          </>
        }
      />
      <QelList
        list={rows}
        label={name ?? 'reports.live'}
        tools={viewSelect}
        onOpen={hasPeople ? ({ weid }) => weid && openEmployee(weid) : undefined}
        empty={<QelEmptyStateMessage icon="ico_document_list" title="reports.live.empty" />}
      />
    </>
  );
});
