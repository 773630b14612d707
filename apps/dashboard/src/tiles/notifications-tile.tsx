import { inboxOf } from '@vandrel/framework/application-constants';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { CommunicationService } from '../communications';
import { NotificationList } from '../notification-list';
import type { Key } from '../texts/en';

const shownAtOnce = 3;

/** The latest that the firm has told the user. */
export function NotificationsTile() {
  const text = useText<Key>();
  const globalState = inject(GlobalStateService);
  const updates = useTile({
    load: () => inject(CommunicationService).updates(globalState.getState()),
  });
  if (!updates) return null;
  const showAll = () => void globalState.setState({ app: inboxOf(globalState.getState()) }).catch(() => undefined);
  const all = (
    <ZrtButton data-variant="tertiary" onClick={showAll}>
      {text('notifications.all')}
    </ZrtButton>
  );
  return (
    <QelCard header={text('notifications.title')} actions={updates.length > 0 && all}>
      {updates.length > 0 ? <NotificationList communications={updates.slice(0, shownAtOnce)} /> : <p>{text('notifications.empty')}</p>}
    </QelCard>
  );
}
