import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelReusableErrorInline } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { uniqBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { M3_HANDLER_ID, type PreprocessingReports } from './preprocessing-reports';
import { type Report, type ReportFormatEntry, visibleFormats } from './report-list';

interface ReportsProps {
  reports: PreprocessingReports;
}

export const ReportsCard = observer(function ReportsCard({ reports }: ReportsProps) {
  const text = useText<Key>();
  const {
    isLoading,
    isUntouched,
    isChoiceOffered,
    isUnavailable,
    disableDownloadAll,
    reports: listedReports,
  } = reports;
  if (reports.isListMissing) return null;
  const hasReports = !isLoading && listedReports.length > 0;
  const downloadOrCreateAll = () => {
    if (isUntouched) reports.runAll();
    else reports.viewDownloadReports({ isView: false });
  };
  const actions = (
    <>
      {!isUntouched && (
        <QelButton
          kind="tertiary"
          text="payroll.review.reports.viewAll"
          waiting={disableDownloadAll}
          onClick={() => reports.viewDownloadReports({ isView: true })}
        />
      )}
      {/* One button for both, so that it keeps the focus when the user has pressed it. */}
      <QelButton
        text={`payroll.review.reports.${isUntouched ? 'create' : 'downloadAll'}`}
        waiting={disableDownloadAll}
        onClick={downloadOrCreateAll}
      />
    </>
  );
  const manageButton = isChoiceOffered && (
    <QelButton
      kind="tertiary"
      size="small"
      text="payroll.review.reports.manage"
      onClick={reports.openManagePreprocessingReports}
    />
  );
  return (
    <QelCard
      header="payroll.review.reports.title"
      description="payroll.review.reports.text"
      headerActions={manageButton}
      actions={hasReports && !isUnavailable && actions}
    >
      {isLoading && <ZrtSkeletalLoader />}
      <Notices reports={reports} />
      {isChoiceOffered && !hasReports && <p>{text('payroll.review.reports.noneChosen')}</p>}
      {hasReports && (
        <ul className="payroll-review-reports">
          {listedReports.map((report) => (
            <ReportRow key={report.reportId} report={report} reports={reports} />
          ))}
        </ul>
      )}
    </QelCard>
  );
});

const Notices = observer(function Notices({ reports }: ReportsProps) {
  const text = useText<Key>();
  const { isPreprocessingError, isUnavailable, hasNone, showingProcessNotification, files } =
    reports;
  return (
    <div className="payroll-review-notices" aria-live="polite">
      {hasNone && <p>{text('payroll.review.reports.none')}</p>}
      {isPreprocessingError && !hasNone && (
        <QelReusableErrorInline
          header="payroll.review.reports.failed"
          text="payroll.review.reports.failedText"
          onRetry={isUnavailable ? undefined : () => void reports.retry()}
        />
      )}
      <QelMessages id={M3_HANDLER_ID} />
      {showingProcessNotification && (
        <QelAlert status="INFORMATION" text="payroll.review.reports.notice" />
      )}
      {files.isBlocked && <QelAlert status="WARNING" text="payroll.review.reports.blocked" />}
    </div>
  );
});

const ReportRow = observer(function ReportRow({
  report,
  reports,
}: ReportsProps & { report: Report }) {
  // Only finished formats are listed separately. For all others, one text describes the status.
  const shownEntries = uniqBy(visibleFormats([report]), ({ format, status, hasFailed }) =>
    status === 'COMPLETE' ? format : `${status} ${hasFailed}`,
  );
  return (
    <li>
      <strong>{report.reportName}</strong>
      <span>
        {shownEntries.map((entry) => (
          <FormatStatus key={entry.format} report={report} entry={entry} reports={reports} />
        ))}
      </span>
    </li>
  );
});

/** The button that opens a finished report or retries a failed one, or else the status. */
function FormatStatus({
  report,
  entry,
  reports,
}: ReportsProps & { report: Report; entry: ReportFormatEntry }) {
  const text = useText<Key>();
  const { format, status, hasFailed } = entry;
  if (status === 'COMPLETE') {
    return (
      <QelButton
        kind="tertiary"
        size="small"
        onClick={() => void reports.reportHyperlinkClick(report.reportId, format)}
      >
        <span className="sr-only">{report.reportName}, </span>
        {format}
      </QelButton>
    );
  }
  if (hasFailed) {
    return (
      <QelButton
        kind="tertiary"
        size="small"
        onClick={() => void reports.startReportGeneration([report])}
      >
        <span className="sr-only">{report.reportName}: </span>
        {text('payroll.review.retry')}
      </QelButton>
    );
  }
  return (
    <small>
      {text(
        status === 'STARTED'
          ? 'payroll.review.reports.started'
          : 'payroll.review.reports.notStarted',
      )}
    </small>
  );
}
