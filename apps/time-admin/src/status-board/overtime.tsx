import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import type { StatusBoardPerson } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

const data =
  'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.approachingOvertime';
/**
 * How close to overtime a warning is shown, in seconds. With a larger value, all employees with a
 * usual week would get one on the last day.
 */
const warningSeconds = 4 * 3600;

type Week = Pick<StatusBoardPerson, 'WeeklySecs' | 'OvertimeThresholdSecs'>;

export function overtimeStateOf({
  WeeklySecs,
  OvertimeThresholdSecs: threshold,
}: Week): 'OVERTIME' | 'APPROACHING' | undefined {
  if (!threshold || WeeklySecs === undefined || WeeklySecs < threshold - warningSeconds)
    return undefined;
  return WeeklySecs > threshold ? 'OVERTIME' : 'APPROACHING';
}

/** Shows how far an employee is from overtime, if it is near or has begun. */
export function Overtime({ row, preference }: { row: Week; preference: TimePreference }) {
  const text = useText<Key>();
  const state = overtimeStateOf(row);
  if (!state) return null;
  const threshold = row.OvertimeThresholdSecs!;
  const difference = Math.abs(row.WeeklySecs! - threshold);
  const between = text(state === 'OVERTIME' ? `${data}.over` : `${data}.under`);
  return (
    <span className="time-board-overtime" data-state={state}>
      <QelIcon name="notification-exclamation-triangle" />
      {displayDuration(difference, preference)}
      {between}
      {displayDuration(threshold, preference)}
    </span>
  );
}
