import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import type { Key as SharedKey } from '@vandrel/time/texts';
import type { Key } from '../punch-clock/texts/en';

interface WhereLineProps {
  /** Nothing shows where they are not known, or the company has none. */
  levels: LaborLevels | undefined;
  details: WorkDetails;
  preference: TimePreference;
  autoId: string;
  onChange(): void;
}

/** The department that something is booked on, and the way to another. */
export function WhereLine({ levels, details, preference, autoId, onChange }: WhereLineProps) {
  const text = useText<Key | SharedKey>();
  if (!levels?.units.length) return null;
  return (
    <div className="time-card-where">
      <span>
        <small>{preference.LLLabel || text('app.time.workDetails.unit')}</small>
        {levels.nameOf(details, preference) || text('app.time.shared.unassigned')}
      </span>
      <QelButton kind="tertiary" text={text('app.time.workDetails.change')} autoId={autoId} onClick={onChange} />
    </div>
  );
}
