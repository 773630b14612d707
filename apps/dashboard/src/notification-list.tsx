import './notification-list.css';
import { create } from '@vandrel/core/formatters';
import { inject } from '@vandrel/framework/injector';
import { QelRows } from '@vandrel/framework/kit/rows';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { useMemo } from 'react';
import type { Communication } from './communications';
import type { Key } from './texts/en';

/** Where nobody says so, it is no news. */
const isUnread = (state: Communication['interactionState']) => state !== undefined && !state.readDate;

export function NotificationList({ communications }: { communications: readonly Communication[] }) {
  const text = useText<Key>();
  const locale = inject(LocaleService).getLocaleId();
  const format = useMemo(() => create({ locale }), [locale]);
  return (
    <QelRows className="notifications">
      {communications.map(({ id, commContent: { title, description, firstVisibleDate } = {}, interactionState }, at) => (
        <li key={id ?? at}>
          <div data-unread={isUnread(interactionState) || undefined}>
            {isUnread(interactionState) && <span className="sr-only">{text('notifications.unread')} </span>}
            <strong>{title}</strong>
            <p>{description}</p>
          </div>
          <small>{format.toRelativeDateTime(Date.now(), firstVisibleDate)}</small>
        </li>
      ))}
    </QelRows>
  );
}
