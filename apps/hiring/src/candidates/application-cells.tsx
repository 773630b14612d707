import './application-cells.css';
import { lastNameFirst, standardFormatName } from '@vandrel/core/person-name';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import type { JobApplication } from '../records';
import type { Key } from './texts/en';

interface CellProps {
  row: JobApplication;
}

export const nameOf = ({ firstName, lastName }: Partial<JobApplication>): string =>
  standardFormatName(firstName, lastName);

/** `testId` is for tests and automation. */
export const CandidateName = ({ row, testId }: CellProps & { testId?: string }) => {
  const name = lastNameFirst(row.lastName, row.firstName);
  return (
    <span className="candidate-name" data-testid={testId}>
      <span className="qel-list-name">{name || row.email}</span>
      {name && <small>{row.email}</small>}
    </span>
  );
};

/** Only hired candidates get the color for success. */
function lookOf({ hired, isStatusFinal }: JobApplication) {
  if (hired) return 'SUCCESS';
  return isStatusFinal ? 'WAITING' : 'INFORMATION';
}
export const Status = ({ row }: CellProps) => (
  <QelStatusIndicator statusType={lookOf(row)} text={row.status} />
);

/**
 * Shows the average of all ratings, such as "4.3". 0 or a missing value means that there are none.
 */
export function AverageRating({ row: { averageRating } }: CellProps) {
  const text = useText<Key>();
  const stars = averageRating ? Math.round(averageRating * 10) / 10 : undefined;
  const testId = (part: string) => `candidateSearchResultsCardRow.${part}`;
  return (
    <span
      className="candidate-rating"
      data-rated={stars !== undefined || undefined}
      data-testid={testId(stars ? 'starSolid' : 'starOutline')}
    >
      <QelIcon name={stars ? 'star-solid' : 'star'} />
      {stars ? (
        <span title={text('candidates.stars', stars)}>{stars}</span>
      ) : (
        <span data-testid={testId('notRatedYet')}>{text('candidates.unrated')}</span>
      )}
    </span>
  );
}
