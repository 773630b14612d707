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
import { Arrived } from '../inbox/arrived';
import { type Communication, finishedTodoOf } from '../inbox/communication';
import type { DayTexts } from '../inbox/day-texts';
import type { Key } from '../texts/en';
import { dueDay } from '../todos/due-day';
import { DueStatus } from '../todos/due-status';
import type { NotificationsController } from './notifications-controller';

interface RowProps {
  one: Communication;
  index: number;
  notifications: NotificationsController;
  days: DayTexts;
}

const idOf = (index: number) => `vandrel.app.notifications.update.list.item.${index}`;

export const NotificationRow = observer(function NotificationRow(props: RowProps) {
  const { one, index, notifications } = props;
  return (
    <li data-unread={notifications.isNews(one) || undefined} data-testid={idOf(index)}>
      {one.type === 'TODO' ? <Todo {...props} /> : <Update {...props} />}
    </li>
  );
});

const Todo = ({ one, index, notifications, days }: RowProps) => (
  <button
    type="button"
    className="inbox-row notifications-row"
    data-testid={`${idOf(index)}.content-container`}
    onClick={() => notifications.open(one)}
  >
    <QelIcon name="quon-g-app-glyph-tasks" autoId={`${idOf(index)}.comm-indicator`} />
    <Told one={one} isNews={notifications.isNews(one)} days={days} id={idOf(index)} />
  </button>
);

const Update = observer(function Update({ one, index, notifications, days }: RowProps) {
  const text = useText<Key>();
  const dismissing = useAction(() => notifications.dismiss(one), 'notifications');
  const { completedBy, title, isDismissed } = one;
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
        <Told one={one} isNews={notifications.isNews(one)} days={days} id={idOf(index)} />
      </div>
      <div className="inbox-tools" data-testid={`${idOf(index)}.end-section`}>
        {finishedTodoOf(one) && (
          <QelButton
            kind="tertiary"
            size="small"
            loading={viewing.isOnFor(one)}
            onClick={() => void viewing.run(one)}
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
            aria-busy={dismissing.isOn || undefined}
            onClick={() => void dismissing.run()}
            data-testid={`${idOf(index)}.button.dismiss`}
          />
        )}
      </div>
    </>
  );
});

/** What it says, and when it matters. */
export function Told({ one, isNews, days, id }: { one: Communication; isNews: boolean; days: DayTexts; id?: string }) {
  const text = useText<Key>();
  const { type, title, description, since, dueDate, doneDate, completedBy } = one;
  const name = finishedTodoOf(one) && standardFormatName(completedBy?.firstName, completedBy?.lastName);
  const due = type === 'TODO' && !doneDate && days(dueDay(dueDate));
  return (
    <>
      <strong data-testid={id && `${id}.title`}>
        {isNews && (
          <span className="sr-only" data-testid={id && `${id}.new-indicator`}>
            {text('notifications.unread')}{' '}
          </span>
        )}
        <span data-testid={id && `${id}.title-text`}>{name ? text('notifications.finished', name, title) : title}</span>
      </strong>
      <small data-testid={id && `${id}.date`}>
        {doneDate && text('todos.doneOn', days(dayOf(doneDate)))}
        {due && text('notifications.due', due)}
        {type === 'UPDATE' && <Arrived since={since} />}
      </small>
      {type === 'TODO' && !doneDate && <DueStatus dueDate={dueDate} />}
      {description && <p data-testid={id && `${id}.description`}>{description}</p>}
    </>
  );
}
