import './notifications.css';
import { dayOf } from '@vandrel/core/day';
import { initials, standardFormatName } from '@vandrel/core/person-name';
import { useAction } from '@vandrel/framework/action';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type Communication, finishedTodoIdOf } from '../inbox/communication';
import type { DayFormatter } from '../inbox/day-formatter';
import { TimeAgo } from '../inbox/time-ago';
import type { Key } from '../texts/en';
import { dueDay } from '../todos/due-day';
import { DueStatus } from '../todos/due-status';
import type { NotificationsController } from './notifications-controller';

interface RowProps {
  notification: Communication;
  index: number;
  notifications: NotificationsController;
  formatDay: DayFormatter;
}

const idOf = (index: number) => `vandrel.app.notifications.update.list.item.${index}`;

export const NotificationRow = observer(function NotificationRow(props: RowProps) {
  const { notification, index, notifications } = props;
  return (
    <li data-unread={notifications.isNews(notification) || undefined} data-testid={idOf(index)}>
      {notification.type === 'TODO' ? <Todo {...props} /> : <Update {...props} />}
    </li>
  );
});

const Todo = ({ notification, index, notifications, formatDay }: RowProps) => (
  <button
    type="button"
    className="inbox-row notifications-row"
    data-testid={`${idOf(index)}.content-container`}
    onClick={() => notifications.open(notification)}
  >
    <QelIcon name="quon-g-app-glyph-tasks" autoId={`${idOf(index)}.comm-indicator`} />
    <NotificationText
      notification={notification}
      isNews={notifications.isNews(notification)}
      formatDay={formatDay}
      id={idOf(index)}
    />
  </button>
);

const Update = observer(function Update({
  notification,
  index,
  notifications,
  formatDay,
}: RowProps) {
  const text = useText<Key>();
  const dismissing = useAction(() => notifications.dismiss(notification), 'notifications');
  const { completedBy, title, isDismissed } = notification;
  const { viewing } = notifications;
  return (
    <>
      <div className="inbox-row notifications-row" data-testid={`${idOf(index)}.content-container`}>
        {completedBy ? (
          <QelAvatar
            size="small"
            autoId={`${idOf(index)}.comm-indicator`}
            imageId={completedBy.avatarId ?? undefined}
            initials={initials(completedBy.firstName, completedBy.lastName)}
          />
        ) : (
          <QelIcon name="document-note" autoId={`${idOf(index)}.comm-indicator`} />
        )}
        <NotificationText
          notification={notification}
          isNews={notifications.isNews(notification)}
          formatDay={formatDay}
          id={idOf(index)}
        />
      </div>
      <div className="inbox-tools" data-testid={`${idOf(index)}.end-section`}>
        {finishedTodoIdOf(notification) && (
          <QelButton
            kind="tertiary"
            size="small"
            loading={viewing.isRunningFor(notification)}
            onClick={() => void viewing.run(notification)}
            autoId={`${idOf(index)}.button.view`}
          >
            {text('notifications.view')}
            <span className="sr-only"> {title}</span>
          </QelButton>
        )}
        {!isDismissed && (
          <RowTool
            icon="cross-close"
            label={text('notifications.dismiss', title)}
            aria-busy={dismissing.isRunning || undefined}
            onClick={() => void dismissing.run()}
            data-testid={`${idOf(index)}.button.dismiss`}
          />
        )}
      </div>
    </>
  );
});

export function NotificationText({
  notification,
  isNews,
  formatDay,
  id,
}: {
  notification: Communication;
  isNews: boolean;
  formatDay: DayFormatter;
  id?: string;
}) {
  const text = useText<Key>();
  const { type, title, description, visibleSince, dueDate, doneDate, completedBy } = notification;
  const name =
    finishedTodoIdOf(notification) &&
    standardFormatName(completedBy?.firstName, completedBy?.lastName);
  const due = type === 'TODO' && !doneDate && formatDay(dueDay(dueDate));
  return (
    <>
      <strong data-testid={id && `${id}.title`}>
        {isNews && (
          <span className="sr-only" data-testid={id && `${id}.new-indicator`}>
            {text('notifications.unread')}{' '}
          </span>
        )}
        <span data-testid={id && `${id}.title-text`}>
          {name ? text('notifications.finished', name, title) : title}
        </span>
      </strong>
      <small data-testid={id && `${id}.date`}>
        {doneDate && text('todos.doneOn', formatDay(dayOf(doneDate)))}
        {due && text('notifications.due', due)}
        {type === 'UPDATE' && <TimeAgo since={visibleSince} />}
      </small>
      {type === 'TODO' && !doneDate && <DueStatus dueDate={dueDate} />}
      {description && <p data-testid={id && `${id}.description`}>{description}</p>}
    </>
  );
}
