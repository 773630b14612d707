import './drawers.css';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { ShiftIdentity } from '@vandrel/time/schedule';
import type { Key } from '../texts/en';

const prefix = 'vandrel.app.time.admin.scheduler';
const ids = 'advancedScheduler.people';

interface ShiftMarksProps {
  shift: ShiftIdentity;
  /** The number of midnights that the shift spans. */
  nights: number;
  isConflicting: boolean;
  isWarning: boolean;
}

/** The icons of a shift: overnight, conflict and warning. */
export function ShiftMarks({
  shift: { ScheduleID, ScheduleDraftID },
  nights,
  isConflicting,
  isWarning,
}: ShiftMarksProps) {
  const text = useText<Key>();
  if (nights === 0 && !isConflicting && !isWarning) return null;
  const lasts = nights > 1 ? 'severalDays' : 'overnight';
  const idOf = (mark: string) => `${ids}.${mark}_${ScheduleID}_${ScheduleDraftID}`;
  return (
    <span className="shift-marks">
      {isConflicting && (
        <span role="img" aria-label={text(`${prefix}.conflict`)} data-testid={idOf('conflictIcon')}>
          <QelIcon name="notification-alert" />
        </span>
      )}
      {isWarning && (
        <span role="img" aria-label={text(`${prefix}.warned`)} data-testid={idOf('warningIcon')}>
          <QelIcon name="notification-exclamation-triangle" />
        </span>
      )}
      {nights > 0 && (
        <span
          className="shift-overnight"
          role="img"
          aria-label={text(`${prefix}.${lasts}`)}
          data-lasts={lasts}
          data-testid={idOf(`${lasts}Icon`)}
        >
          <svg className="qel-icon" viewBox="0 0 24 24" aria-hidden="true">
            <path d="M20 14.5A8.5 8.5 0 1 1 9.5 4a6.7 6.7 0 0 0 10.5 10.5Z" />
          </svg>
        </span>
      )}
    </span>
  );
}
