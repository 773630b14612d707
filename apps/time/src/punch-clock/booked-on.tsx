import './booked-on.css';
import { useText } from '@vandrel/framework/locale';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import type { Key } from '@vandrel/time/texts';

interface BookedOnProps {
  levels: LaborLevels;
  details: WorkDetails;
  preference: TimePreference;
  autoId?: string;
}

/** The department, and the job where the company has such. */
export function BookedOn({ levels, details, preference, autoId }: BookedOnProps) {
  const text = useText<Key>();
  return (
    <div className="booked-on">
      {levels.namesOf(details, preference).map(([kind, name]) => (
        <span key={kind}>
          <small>{(kind === 'unit' && preference.LLLabel) || text(`app.time.workDetails.${kind}`)}</small>
          <span data-vndlautoid={autoId}>{name || text('app.time.shared.unassigned')}</span>
        </span>
      ))}
    </div>
  );
}
