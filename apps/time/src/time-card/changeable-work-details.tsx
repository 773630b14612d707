import { QelButton } from '@vandrel/framework/kit/button';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import { WorkDetailsSummary } from '../punch-clock/work-details-summary';

interface ChangeableWorkDetailsProps {
  /** Nothing is shown if this is undefined or empty. */
  levels: LaborLevels | undefined;
  details: WorkDetails;
  preference: TimePreference;
  autoId: string;
  onClick(): void;
}

export function ChangeableWorkDetails({
  levels,
  details,
  preference,
  autoId,
  onClick,
}: ChangeableWorkDetailsProps) {
  if (!levels || levels.isEmpty) return null;
  return (
    <div className="time-card-where">
      <WorkDetailsSummary levels={levels} details={details} preference={preference} />
      <QelButton
        kind="tertiary"
        text="app.time.workDetails.change"
        autoId={autoId}
        onClick={onClick}
      />
    </div>
  );
}
