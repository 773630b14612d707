import './drawers.css';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { ShiftIdentity } from '@vandrel/time/schedule';
import type { Key } from '../texts/en';

const own = 'vandrel.app.time.admin.scheduler';
const ids = 'advancedScheduler.people';

interface ShiftMarksProps {
  shift: ShiftIdentity;
  isOvernight: boolean;
  isConflicting: boolean;
  isWarning: boolean;
}

/** What is to be seen of a shift at a glance, in a grid and on a phone. */
export function ShiftMarks({ shift: { ScheduleID, ScheduleDraftID }, isOvernight, isConflicting, isWarning }: ShiftMarksProps) {
  const text = useText<Key>();
  if (!isOvernight && !isConflicting && !isWarning) return null;
  const idOf = (mark: string) => `${ids}.${mark}_${ScheduleID}_${ScheduleDraftID}`;
  return (
    <span className="shift-marks">
      {isConflicting && (
        <span role="img" aria-label={text(`${own}.conflict`)} data-testid={idOf('conflictIcon')}>
          <QelIcon name="notification-alert" />
        </span>
      )}
      {isWarning && (
        <span role="img" aria-label={text(`${own}.warned`)} data-testid={idOf('warningIcon')}>
          <QelIcon name="notification-exclamation-triangle" />
        </span>
      )}
      {isOvernight && (
        <span className="shift-overnight" role="img" aria-label={text(`${own}.overnight`)} data-testid={idOf('overnightIcon')}>
          <svg className="qel-icon" viewBox="0 0 24 24" aria-hidden="true">
            <path d="M20 14.5A8.5 8.5 0 1 1 9.5 4a6.7 6.7 0 0 0 10.5 10.5Z" />
          </svg>
        </span>
      )}
    </span>
  );
}
