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

  constructor(
    private readonly dashboard: CustomDashboard | undefined,
    private readonly service = inject(CommunicationService),
    private readonly globalState = inject(GlobalStateService),
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    const { canDisplay, load } = this;
    return this.dashboard?.attachTileController(this, { id: 'NOTIFICATIONS_TILE', title: 'notifications.title', canDisplay, load });
  }

  get latest() {
    return this.updates.slice(0, shownAtOnce);
  }

  canDisplay() {
    return this.globalState.getAvailable('app').some(({ id }) => id === this.inbox);
  }

  async load() {
    const updates = await this.service.updates(this.globalState.getState());
    runInAction(() => {
      this.updates = updates;
    });
  }

  showAll() {
    this.globalState.setState({ app: this.inbox }).catch(() => undefined);
  }

  private get inbox() {
    return this.globalState.getState().mode === 'admin' ? 'InAppCommNotificationsAdmApp' : 'InAppCommNotificationsApp';
  }
}

export const NotificationsTile = observer(function NotificationsTile() {
  const text = useText<Key>();
  const dashboard = useCustomDashboard();
  const { latest, showAll } = useController(() => new NotificationsTileController(dashboard));
  const all = (
    <ZrtButton data-variant="tertiary" onClick={showAll}>
      {text('notifications.all')}
    </ZrtButton>
  );
  return (
    <QelCard header={text('notifications.title')} actions={latest.length > 0 && all}>
      {latest.length > 0 ? <NotificationList communications={latest} /> : <p>{text('notifications.empty')}</p>}
    </QelCard>
  );
});
