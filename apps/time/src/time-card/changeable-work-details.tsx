import { QelButton } from '@vandrel/framework/kit/button';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import { WorkDetailsSummary } from '../punch-clock/work-details-summary';

interface ChangeableWorkDetailsProps {
  /** Nothing shows where they are not known, or the company has none. */
  levels: LaborLevels | undefined;
  details: WorkDetails;
  preference: TimePreference;
  autoId: string;
  onClick(): void;
}

/** What something is booked on, and the way to another department. */
export function ChangeableWorkDetails({ levels, details, preference, autoId, onClick }: ChangeableWorkDetailsProps) {
  if (!levels || levels.isEmpty) return null;
  return (
    <div className="time-card-where">
      <WorkDetailsSummary levels={levels} details={details} preference={preference} />
      <QelButton kind="tertiary" text="app.time.workDetails.change" autoId={autoId} onClick={onClick} />
    </div>
  );
}
