import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { createContext, type ReactNode, useContext } from 'react';
import type { JobApplication } from '../../records';
import { AverageRating, CandidateName, nameOf, Status } from '../application-cells';
import type { Key } from '../texts/en';

interface CellProps {
  row: JobApplication;
}

/** Returns the position of a row on the page, which is a part of its test ID. */
export const IndexContext = createContext<(row: JobApplication) => number>(() => 0);

/** Opens the candidate. A click on the row does the same. */
export function OpenButton({ row }: CellProps) {
  const text = useText<Key>();
  const index = useContext(IndexContext)(row);
  return (
    <ZrtButton
      className="qel-list-open"
      data-variant="secondary"
      data-size="small"
      data-testid={`candidateSearchOpenCandidate.candidateDrawerButton.${index}`}
    >
      {text('candidates.search.open')}
      <span className="sr-only">{nameOf(row)}</span>
    </ZrtButton>
  );
}

/** Replaces a row of the table on small screens. */
export function SearchResultCard({ row }: CellProps) {
  const text = useText<Key>();
  const dates = useDates();
  const index = useContext(IndexContext)(row);
  const testIdProps = (part: string) => ({
    'data-testid': `candidateSearchResultsCardRow.${part}.${index}`,
  });
  const facts: { part: string; label: Key; value: ReactNode }[] = [
    { part: 'jobPosting', label: 'candidates.job', value: row.jobPostTitle },
    { part: 'jobLocation', label: 'candidates.location', value: row.location },
    { part: 'applyDate', label: 'candidates.applied', value: dates.day(row.applyDate) },
    { part: 'status', label: 'candidates.status', value: <Status row={row} /> },
    { part: 'averageRating', label: 'candidates.rating', value: <AverageRating row={row} /> },
  ];
  return (
    <div className="qel-list-main">
      <button type="button" className="qel-list-open" {...testIdProps('nameAndEmail')}>
        <CandidateName row={row} />
      </button>
      <dl className="candidate-facts">
        {facts.map(({ part, label, value }) => (
          <div key={part}>
            <dt {...testIdProps(`${part}Title`)}>{text(label)}</dt>
            <dd {...testIdProps(part)}>{value || '—'}</dd>
          </div>
        ))}
      </dl>
      <OpenButton row={row} />
    </div>
  );
}
