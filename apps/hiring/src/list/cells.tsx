import '../posting/posting.css';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import type { JobActions } from '../posting/job-actions';
import { jobLabelOf } from '../posting/job-record';
import { applicantsText, JobStatus } from '../posting/status';
import type { JobRow } from '../records';
import type { Key } from '../texts/en';

/** The actions in the menu of each row. */
export const ActionsContext = createContext<JobActions | undefined>(undefined);

/** Shows how many people have applied, and how many applications nobody has opened yet. */
export function CandidateCounts({ row: { candidateCount } }: { row: JobRow }) {
  const text = useText<Key>();
  if (!candidateCount) return '—';
  const { total, unviewed } = candidateCount;
  return (
    <span className="hiring-count">
      {unviewed > 0 && (
        <QelStatusIndicator statusType="INFORMATION" text={text('hiring.unviewed', unviewed)} />
      )}
      {total}
    </span>
  );
}

export const JobMenu = observer(function JobMenu({ row }: { row: JobRow }) {
  const text = useText<Key>();
  const { menuOf } = useContext(ActionsContext)!;
  return (
    menuOf(row).length > 0 && (
      <QelRowMenu label={text('hiring.optionsFor', jobLabelOf(row))} options={() => menuOf(row)} />
    )
  );
});

/** Replaces a row of the table on small screens. */
export const JobCard = observer(function JobCard({ row }: { row: JobRow }) {
  const text = useText<Key>();
  const { title, locationDetails, candidateCount } = row;
  const facts = [
    locationDetails.name,
    candidateCount && applicantsText(text, candidateCount.total),
  ];
  return (
    <>
      <div className="qel-list-main">
        <button type="button" className="qel-list-open">
          <span className="qel-list-name">{title || text('hiring.untitled')}</span>
        </button>
        <p>{facts.filter(Boolean).join(' · ')}</p>
        <p className="hiring-marks">
          <JobStatus row={row} />
          {candidateCount && candidateCount.unviewed > 0 && (
            <QelStatusIndicator
              statusType="INFORMATION"
              text={text('hiring.unviewed', candidateCount.unviewed)}
            />
          )}
        </p>
      </div>
      <JobMenu row={row} />
    </>
  );
});
