import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import type { StatusBoardPerson } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

const data = 'vandrel.app.time.admin.components.adminEmployeeStatusBoard.adminEmployeeStatusCard.card.table.data.approachingOvertime';
/** What is left of a usual week in its last hours would say so of everybody. */
const near = 4 * 3600;

type Week = Pick<StatusBoardPerson, 'WeeklySecs' | 'OvertimeThresholdSecs'>;

export function overtimeStateOf({ WeeklySecs, OvertimeThresholdSecs: threshold }: Week): 'OVERTIME' | 'APPROACHING' | undefined {
  if (!threshold || WeeklySecs === undefined || WeeklySecs < threshold - near) return undefined;
  return WeeklySecs > threshold ? 'OVERTIME' : 'APPROACHING';
}

/** How far somebody is from overtime, once that is near. */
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
