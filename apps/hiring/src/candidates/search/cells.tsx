import { useDates } from '@vandrel/framework/kit/dates';
import type { Application } from '../../records';
import { AverageRating, Candidate, Status } from '../application-cells';

interface CellProps {
  row: Application;
}

/** An application where there is no room for a table. */
export function FoundCard({ row }: CellProps) {
  const dates = useDates();
  return (
    <>
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <Candidate row={row} />
        </button>
        <p>{[row.jobPostTitle, row.location].filter(Boolean).join(' · ')}</p>
        <p>{dates.day(row.applyDate)}</p>
      </div>
      <div className="qel-list-beside">
        <Status row={row} />
        <AverageRating row={row} />
      </div>
    </>
  );
}
