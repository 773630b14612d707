import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { inboxOf } from '@vandrel/framework/application-constants';
import { useController } from '@vandrel/framework/controller';
import { type CustomDashboard, useCustomDashboard } from '@vandrel/framework/dashboard-tiles';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { makeAutoObservable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type Communication, CommunicationService } from './communications';
import { NotificationList } from './notification-list';
import type { Key } from './texts/en';

const shownAtOnce = 3;

/** The latest that the firm has told the user. */
export class NotificationsTileController {
  updates: readonly Communication[] = [];
  private readonly loads = latest();

  constructor(
    private readonly dashboard: CustomDashboard | undefined,
    private readonly service = inject(CommunicationService),
    private readonly globalState = inject(GlobalStateService),
  ) {
    makeAutoObservable<this, 'loads'>(this, { loads: false }, { autoBind: true, deep: false });
  }

  connect() {
    const { canDisplay, load } = this;
    return [
      this.dashboard?.attachTileController(this, { id: 'NOTIFICATIONS_TILE', title: 'notifications.title', canDisplay, load }),
      this.loads.end,
    ];
  }

  get newest() {
    return this.updates.slice(0, shownAtOnce);
  }

  canDisplay() {
    const inbox = inboxOf(this.globalState.getState());
    return this.globalState.getAvailable('app').some(({ id }) => id === inbox);
  }

  async load() {
    const updates = await this.loads.take(this.service.updates(this.globalState.getState()));
    if (updates === OVERTAKEN) return;
    runInAction(() => {
      this.updates = updates;
    });
  }

  showAll() {
    this.globalState.setState({ app: inboxOf(this.globalState.getState()) }).catch(() => undefined);
  }
}

export const NotificationsTile = observer(function NotificationsTile() {
  const text = useText<Key>();
  const dashboard = useCustomDashboard();
  const { newest, showAll } = useController(() => new NotificationsTileController(dashboard));
  const all = (
    <ZrtButton data-variant="tertiary" onClick={showAll}>
      {text('notifications.all')}
    </ZrtButton>
  );
  return (
    <QelCard header={text('notifications.title')} actions={newest.length > 0 && all}>
      {newest.length > 0 ? <NotificationList communications={newest} /> : <p>{text('notifications.empty')}</p>}
    </QelCard>
  );
});
