import { today } from '@vandrel/core/day';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { dueDay } from './due-day';

export function DueStatus({ dueDate }: { dueDate?: string }) {
  const day = dueDay(dueDate);
  if (!day || day > today()) return null;
  return day < today() ? (
    <QelStatusIndicator statusType="ERROR" text="todos.overdue" />
  ) : (
    <QelStatusIndicator statusType="WARNING" text="todos.dueToday" />
  );
}
