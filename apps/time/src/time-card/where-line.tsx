import { QelButton } from '@vandrel/framework/kit/button';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import { BookedOn } from '../punch-clock/booked-on';

interface WhereLineProps {
  /** Nothing shows where they are not known, or the company has none. */
  levels: LaborLevels | undefined;
  details: WorkDetails;
  preference: TimePreference;
  autoId: string;
  onChange(): void;
}

/** What something is booked on, and the way to another department. */
export function WhereLine({ levels, details, preference, autoId, onChange }: WhereLineProps) {
  if (!levels || levels.isEmpty) return null;
  return (
    <div className="time-card-where">
      <BookedOn levels={levels} details={details} preference={preference} />
      <QelButton kind="tertiary" text="app.time.workDetails.change" autoId={autoId} onClick={onChange} />
    </div>
  );
}
