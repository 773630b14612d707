import './work-details-summary.css';
import { useText } from '@vandrel/framework/locale';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import type { Key } from '@vandrel/time/texts';

interface WorkDetailsSummaryProps {
  levels: LaborLevels;
  details: WorkDetails;
  preference: TimePreference;
  autoId?: string;
}

/** Shows the department, and the job if the company uses jobs. */
export function WorkDetailsSummary({
  levels,
  details,
  preference,
  autoId,
}: WorkDetailsSummaryProps) {
  const text = useText<Key>();
  return (
    <div className="booked-on">
      {levels.namesOf(details, preference).map(([kind, name]) => (
        <span key={kind}>
          <small>
            {(kind === 'unit' && preference.LLLabel) || text(`app.time.workDetails.${kind}`)}
          </small>
          <span data-vndlautoid={autoId}>{name || text('app.time.shared.unassigned')}</span>
        </span>
      ))}
    </div>
  );
}
