import '../posting/posting.css';
import { useDates } from '@vandrel/framework/kit/dates';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { createContext, useContext } from 'react';
import { AverageRating, CandidateName, nameOf, Status } from '../candidates/application-cells';
import type { Key } from '../candidates/texts/en';
import type { JobApplication } from '../records';

interface CellProps {
  row: JobApplication;
}

/**
 * Shows the applicant's stage, and whether they are new or still have to be added to the employees.
 */
export const ApplicationProgress = ({ row }: CellProps) => (
  <span className="hiring-marks">
    <Status row={row} />
    {row.isViewed === false && (
      <QelStatusIndicator statusType="INFORMATION" text="candidates.unseen" />
    )}
    {row.hired && !row.hired.weid && (
      <QelStatusIndicator statusType="WARNING" text="candidates.toBeAdded" />
    )}
  </span>
);

/** Opens the resume of an application. */
export const ResumeContext = createContext<(application: JobApplication) => void>(() => undefined);

export function ResumeButton({ row }: CellProps) {
  const text = useText<Key>();
  const open = useContext(ResumeContext);
  if (!row.hasResume) return null;
  return (
    <RowTool
      icon="quon-i-document-note-01"
      label={text('candidates.resumeOf', nameOf(row))}
      onClick={() => open(row)}
    />
  );
}

/** Replaces a row of the table on small screens. */
export function ApplicationCard({ row }: CellProps) {
  const dates = useDates();
  return (
    <>
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <CandidateName row={row} />
        </button>
        <p>{dates.day(row.applyDate)}</p>
        <AverageRating row={row} />
      </div>
      <div className="qel-list-beside">
        <ApplicationProgress row={row} />
        <ResumeButton row={row} />
      </div>
    </>
  );
}
