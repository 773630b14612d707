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
import type { Report, ReportFormatEntry } from './report-list';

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
    reports: listed,
  } = reports;
  if (reports.isListMissing) return null;
  const hasReports = !isLoading && listed.length > 0;
  const all = (
    <>
      {!isUntouched && (
        <QelButton
          kind="tertiary"
          text="payroll.review.reports.viewAll"
          waiting={disableDownloadAll}
          onClick={() => reports.viewDownloadReports(true)}
        />
      )}
      {/* One button for both: whoever has pressed it keeps the focus. */}
      <QelButton
        text={`payroll.review.reports.${isUntouched ? 'create' : 'downloadAll'}`}
        waiting={disableDownloadAll}
        onClick={() => (isUntouched ? reports.runAll() : reports.viewDownloadReports(false))}
      />
    </>
  );
  const manage = isChoiceOffered && (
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
      headerActions={manage}
      actions={hasReports && !isUnavailable && all}
    >
      {isLoading && <ZrtSkeletalLoader />}
      <Notices reports={reports} />
      {isChoiceOffered && !hasReports && <p>{text('payroll.review.reports.noneChosen')}</p>}
      {hasReports && (
        <ul className="payroll-review-reports">
          {listed.map((report) => (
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
  const wanted = report.availableFormats.filter(({ hidden }) => !hidden);
  // Only finished formats are listed separately. For all others, one text describes the status.
  const told = uniqBy(wanted, ({ format, status, hasFailed }) =>
    status === 'COMPLETE' ? format : `${status} ${hasFailed}`,
  );
  return (
    <li>
      <strong>{report.reportName}</strong>
      <span>
        {told.map((entry) => (
          <Format key={entry.format} report={report} entry={entry} reports={reports} />
        ))}
      </span>
    </li>
  );
});

function Format({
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
        onClick={() => void reports.startReportGeneration([report], false)}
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
