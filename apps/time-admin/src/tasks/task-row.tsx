import './tasks.css';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { type AdminTaskRow, colorOf } from './rows';
import type { TaskData } from './task-context';
import type { Key } from './texts/en';

/** Shows "and 2 others" after the name of the first employee who wants a shift. */
export function AndOthers({ task: { others = 0 } }: { task: TaskData }) {
  const text = useText<Key>();
  return (
    others > 0 && text(`vandrel.app.time.admin.tasks.and${others === 1 ? 'One' : 'Others'}`, others)
  );
}

export function TaskRow({ row }: { row: AdminTaskRow }) {
  const text = useText<Key>();
  const dates = useDates();
  const { TaskType, TaskTypeObject, UserInitials, StatusType, DueInDays, days, action } = row;
  const { affectedUserName, affectedEmpIdentifier, exceptionName, isCancellation } = TaskTypeObject;
  const kindText = isCancellation
    ? text(`vandrel.app.time.admin.tasks.${TaskType as 'TimeOffRequest'}.cancellation`)
    : [text(`vandrel.app.time.admin.tasks.${TaskType}`), exceptionName].filter(Boolean).join(': ');
  return (
    <>
      <QelAvatar initials={UserInitials} />
      <span className="zrt-lines">
        <span>
          <strong>{affectedUserName}</strong> <small>{affectedEmpIdentifier}</small>{' '}
          <AndOthers task={row} />
        </span>
        <span>{kindText}</span>
        {days && <small>{dates.period(days)}</small>}
      </span>
      <span className="time-task-state">
        <small data-color={colorOf(row)}>
          {DueInDays !== undefined && dueText(text, DueInDays)}
        </small>
        {StatusType === 'WAITING' && (
          <QelStatusIndicator statusType={StatusType} text="vandrel.app.time.admin.tasks.WAITING" />
        )}
        {StatusType === 'READY' && action && (
          <span className="time-task-action">{text(`vandrel.app.time.admin.tasks.${action}`)}</span>
        )}
      </span>
    </>
  );
}

function dueText(text: (key: Key, ...args: unknown[]) => string, days: number): string {
  if (days < 0) return text('vandrel.app.time.admin.tasks.due.over');
  if (days === 0) return text('vandrel.app.time.admin.tasks.due.today');
  if (days === 1) return text('vandrel.app.time.admin.tasks.due.tomorrow');
  return text('vandrel.app.time.admin.tasks.due.in', days);
}
