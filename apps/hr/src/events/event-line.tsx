import './events.css';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { userInfo } from '@vandrel/framework/user';
import type { Key } from '../texts/en';
import { type DayLine, eventKindDetails, isCustom, nameOf } from './day-events';

/**
 * Returns the text of a line, such as "3 birthdays", "Ann Lee" or the title of a custom event. On
 * their own day, users are congratulated.
 */
export function useLineText(): (line: DayLine) => string {
  const text = useText<Key>();
  return ({ kind, events: [first, ...others] }) => {
    const { several, own } = eventKindDetails[kind];
    if (others.length > 0) return text(several, others.length + 1);
    if (isCustom(first)) return first.eventTitle ?? text('hr.event.untitled');
    const isOwn = first.worker?.user?.userId === userInfo().guid;
    return own && isOwn ? text(own) : nameOf(first);
  };
}

/** Shows one line of a day. The icon tells the event type, and screen readers get it as text. */
export function EventLine({ line }: { line: DayLine }) {
  const text = useText<Key>();
  const lineText = useLineText();
  const { icon, title } = eventKindDetails[line.kind];
  return (
    <span className="hr-event-line" data-kind={line.kind}>
      <QelIcon name={icon} />
      {title && line.events.length === 1 && <span className="sr-only">{text(title)}: </span>}
      <span>{lineText(line)}</span>
    </span>
  );
}
