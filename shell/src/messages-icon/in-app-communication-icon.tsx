import { useController } from '@vandrel/framework/controller';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { Glyph } from '../frame/glyph';
import type { Key } from '../texts/en';
import { InAppCommunicationController } from './in-app-communication-controller';

export const InAppCommunicationIcon = observer(function InAppCommunicationIcon() {
  const text = useText<Key>();
  const icon = useController(() => new InAppCommunicationController());
  if (!icon.isVisible) return null;
  return (
    <button
      type="button"
      className="icon-button"
      aria-current={icon.isInInbox ? 'page' : undefined}
      aria-busy={icon.badgeIsLoading}
      onClick={() => void icon.openApp()}
    >
      <Glyph app="messages" />
      {icon.hasBadge && <span className="unread-dot" />}
      <span className="sr-only">
        {text(icon.hasBadge ? 'qel.landing.inbox.unread' : 'qel.landing.inbox')}
      </span>
    </button>
  );
});
