import '../parts/reports.css';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { canDelete, hasFailed, runsWithFilesIn } from '../data/status';
import { hasForm } from '../options/option-forms';
import { FavoriteStar } from '../parts/favorite-star';
import { dataAttributesOf, listIds } from '../parts/ids';
import { runReport } from '../parts/run-report';
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { RunCard, RunsContext } from './cells';
import { deleteAfterQuestion, downloadTogether, showFailed } from './dialogs';
import { PeriodMenu } from './period-menu';
import { RunList } from './run-list';

export const Runs = observer(function Runs() {
  const stage = useStage();
  const report = stage.report!;
  const runs = useController(() => new RunList(report, stage));
  const { list } = runs;
  const isPeriodEmpty =
    list.filters.applied.period !== 'all' && list.total === 0 && !list.isFiltered;
  const showAll = () => {
    list.filters.edit({ period: 'all' });
    list.filters.apply('period');
  };
  return (
    <RunsContext value={runs}>
      <QelUnifiedHeader
        titleKey={runs.name ?? report.name}
        autoId="reporting.title"
        dataAttributes={dataAttributesOf(report)}
        breadcrumb={
          <nav aria-label="Reporting breadcrumb" className="reports-trail">
            <BackLink text="reports.title" onClick={() => stage.openLibrary()} />
            {stage.groupId && (
              <BackLink text={report.name} onClick={() => stage.openRuns(report)} />
            )}
          </nav>
        }
        information={!stage.groupId && report.description}
        actions={
          !stage.groupId && (
            <>
              <FavoriteStar report={report} id="favorite-header" />
              {hasForm(report) && (
                <QelButton
                  kind="primary"
                  text="reports.sets.run"
                  autoId="reporting.title.button"
                  onClick={() => void runReport(report, stage.caids)}
                />
              )}
            </>
          )
        }
      />
      <FailedRuns runs={runs} />
      <QelList
        list={list}
        label={report.name}
        autoId="reporting.details"
        ids={listIds.runs}
        narrowRow={(row) => <RunCard row={row} />}
        tools={<PeriodMenu filters={list.filters} />}
        actions={<RunActions runs={runs} />}
        empty={<QelEmptyStateMessage icon="ico_document_list" title="reports.runs.empty" />}
        // The menu for the period stays visible beside this message.
        instead={
          isPeriodEmpty && (
            <QelEmptyStateMessage icon="ico_document_list" title="reports.runs.noneThen">
              <QelButton text="reports.period.showAll" onClick={showAll} />
            </QelEmptyStateMessage>
          )
        }
      />
    </RunsContext>
  );
});

const FailedRuns = observer(function FailedRuns({ runs: { list } }: { runs: RunList }) {
  const [isDismissed, setIsDismissed] = useState(false);
  const failed = list.rows.filter(hasFailed);
  if (isDismissed || failed.length === 0) return null;
  return (
    <QelAlert
      status="WARNING"
      header="reports.failed.header"
      className="reports-failed"
      autoId="errored-reports-notification"
      dismissId="errored-reports-notification.dismiss"
      onDismiss={() => setIsDismissed(true)}
    >
      <QelButton
        size="small"
        text="reports.failed.view"
        autoId="errored-reports-notification.view"
        onClick={() => showFailed(failed)}
      />
    </QelAlert>
  );
});

const RunActions = observer(function RunActions({ runs }: { runs: RunList }) {
  const text = useText<Key>();
  const { report, downloads } = useStage();
  const { list, deleting } = runs;
  const files = runsWithFilesIn(list.selected);
  const deletable = list.selected.filter(canDelete);
  return (
    <>
      {/* A phone keeps one file at a time. */}
      {files.length > 0 && !DeviceProfile.isNative && (
        <QelButton
          size="small"
          icon="disk-downloading"
          text={`${text('reports.download')} (${files.length})`}
          loading={downloads.isDownloading(files)}
          autoId="reporting.details.download"
          onClick={() => void downloadTogether(downloads, report!, files)}
        />
      )}
      {deletable.length > 0 && (
        <QelButton
          size="small"
          destructive
          text={`${text('reports.delete')} (${deletable.length})`}
          loading={deleting.isRunning}
          autoId="reporting.details.delete"
          onClick={() => void deleteAfterQuestion(runs, deletable)}
        />
      )}
    </>
  );
});
