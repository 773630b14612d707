import { useDates } from '@vandrel/framework/kit/dates';
import { createContext, useContext } from 'react';
import type { Application } from '../../records';
import { AverageRating, Candidate, Status } from '../application-cells';

interface CellProps {
  row: Application;
}

/** Where a row stands on the page: tests and automation know it by that. */
export const IndexContext = createContext<(row: Application) => number>(() => 0);

/** What opens a candidate. */
export function FoundName({ row }: CellProps) {
  const index = useContext(IndexContext)(row);
  return <Candidate row={row} testId={`candidateSearchOpenCandidate.candidateDrawerButton.${index}`} />;
}

/** An application where there is no room for a table. */
export function FoundCard({ row }: CellProps) {
  const dates = useDates();
  const index = useContext(IndexContext)(row);
  const marked = (part: string) => ({ 'data-testid': `candidateSearchResultsCardRow.${part}.${index}` });
  const { jobPostTitle, location, applyDate } = row;
  return (
    <>
      <div className="qel-list-main" {...marked('nameAndEmail')}>
        <button type="button" className="qel-list-open">
          <FoundName row={row} />
        </button>
        <p>
          <span {...marked('jobPosting')}>{jobPostTitle}</span>
          {jobPostTitle && location && ' · '}
          <span {...marked('jobLocation')}>{location}</span>
        </p>
        <p {...marked('applyDate')}>{dates.day(applyDate)}</p>
      </div>
      <div className="qel-list-beside">
        <span {...marked('status')}>
          <Status row={row} />
        </span>
        <span {...marked('averageRating')}>
          <AverageRating row={row} />
        </span>
      </div>
    </>
  );
}
