import '../inbox/inbox.css';
import { dayOf } from '@vandrel/core/day';
import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { MoreRows } from '@vandrel/framework/kit/more-rows';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { isPage, scrollerOf } from '@vandrel/framework/scroller';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { notificationsAppId } from '../inbox/app-ids';
import { type Communication, isUnread } from '../inbox/communication';
import { type DayFormatter, useDayFormatter } from '../inbox/day-formatter';
import { useKeptFocus } from '../inbox/kept-focus';
import { NoCommunications } from '../inbox/no-communications';
import type { Key } from '../texts/en';
import { showMessage } from './message-dialog';
import type { MessageList } from './message-list';
import { MessagesController } from './messages-controller';

const id = 'vandrel.app.messages';

/** The page with the firm's messages to the user. Each company has its own messages. */
export function MessagesApp() {
  return <Messages key={usePlace().company?.caid} />;
}

const Messages = observer(function Messages() {
  const messages = useController(() => new MessagesController());
  const { list, deletingAll, canDeleteAll, hasFailedToDeleteAll } = messages;
  const { rows, isEmpty } = list;
  const formatDay = useDayFormatter();
  const focusProps = useKeptFocus<HTMLDivElement>(rows);
  const notificationsApp = notificationsAppId();
  const backToNotifications = notificationsApp
    ? { title: 'notifications.title', open: () => openApp(notificationsApp) }
    : undefined;
  return (
    <div className="inbox">
      <QelUnifiedHeader
        titleKey="messages.title"
        autoId={`${id}.header`}
        breadcrumb={<QelBackLink otherwise={backToNotifications} />}
        actions={
          rows.length > 0 && (
            <QelButton
              kind="tertiary"
              destructive
              text="messages.deleteAll"
              autoId={`${id}.header.button.deleteAll`}
              disabled={!canDeleteAll}
              loading={deletingAll.isRunning}
              onClick={() => void messages.askToDeleteAll()}
            />
          )
        }
      />
      <QelMessages id="messages" />
      {hasFailedToDeleteAll && !isEmpty && (
        <QelAlert
          status="ERROR"
          autoId={`${id}.deleteAll.error`}
          header="messages.notDeletedAll"
          text={canDeleteAll ? 'messages.notDeletedAllText' : 'messages.notDeletedAllLater'}
        />
      )}
      <div {...focusProps} className="inbox-list" data-testid={`${id}.list`}>
        {isEmpty ? (
          <NoCommunications title="messages.none" description="messages.noneText" />
        ) : (
          <div className="inbox-card" hidden={rows.length === 0}>
            <QelCardList>
              {rows.map((message, index) => (
                <Row
                  key={message.id}
                  message={message}
                  index={index}
                  messages={messages}
                  formatDay={formatDay}
                />
              ))}
            </QelCardList>
          </div>
        )}
        <NextPages list={list} />
      </div>
    </div>
  );
});

interface RowProps {
  message: Communication;
  index: number;
  messages: MessagesController;
  formatDay: DayFormatter;
}

const Row = observer(function Row({ message, index, messages, formatDay }: RowProps) {
  const text = useText<Key>();
  const deleting = useAction(() => messages.delete(message), 'messages');
  const title = message.title || text('messages.untitled');
  const idOf = (part = '') => `${id}.list.item.${index}${part}`;
  const open = () => {
    void messages.markAsRead(message);
    showMessage({ message, index, onDelete: messages.delete });
  };
  return (
    <li data-unread={isUnread(message) || undefined} data-testid={idOf()}>
      <button type="button" className="inbox-row" onClick={open} data-testid={idOf('.button.view')}>
        <span className="sr-only" data-testid={idOf('.start')}>
          {isUnread(message) && (
            <span data-testid={idOf('.unread.icon')}>{text('notifications.unread')} </span>
          )}
        </span>
        <strong data-testid={idOf('.title')}>{title}</strong>
        <small data-testid={idOf('.caption.firstVisibleDate')}>
          {formatDay(dayOf(message.visibleSince))}
        </small>
        {message.preview && (
          <span className="inbox-preview" data-testid={idOf('.previewText')}>
            {message.preview}
          </span>
        )}
      </button>
      <div className="inbox-tools">
        <RowTool
          icon="cross-close"
          label={text('messages.deleteOne', title)}
          aria-busy={deleting.isRunning || undefined}
          onClick={() => void deleting.run()}
          data-testid={idOf('.icon.delete')}
        />
      </div>
    </li>
  );
});

/**
 * Loads the next page when the user scrolls to the end. The button is for users who don't scroll.
 */
const NextPages = observer(function NextPages({ list }: { list: MessageList }) {
  const place = useRef<HTMLDivElement>(null);
  const { state, hasMore } = list;
  useEffect(() => {
    if (state !== 'loaded' || !hasMore) return;
    const scroller = scrollerOf(place.current);
    const loadIfNear = (changes: readonly IntersectionObserverEntry[]) => {
      if (changes.some((change) => change.isIntersecting)) void list.more();
    };
    const endObserver = new IntersectionObserver(loadIfNear, {
      root: isPage(scroller) ? null : scroller,
      rootMargin: '1000px',
    });
    endObserver.observe(place.current!);
    return () => endObserver.disconnect();
  }, [list, state, hasMore]);
  return (
    <div ref={place}>
      <MoreRows pages={list} failed="messages.notLoaded" />
    </div>
  );
});
