import './dashboard.css';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import type { TileChoice } from '@vandrel/framework/arrangement';
import { DrawerManager } from '@vandrel/framework/drawers';
import { onEvent, topics } from '@vandrel/framework/eventing';
import {
  type GlobalState,
  type StateChange,
  workingCompany,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type ReactNode, useSyncExternalStore } from 'react';
import type { Key } from './texts/en';

interface Props {
  firstName: string;
  state: GlobalState;
}

const { DASHBOARD_ADM, DASHBOARD_ADMINT, DASHBOARD_CPA } = ApplicationConstants;

const arrange = (tiles: readonly TileChoice[]) =>
  void inject(DrawerManager)
    .openDrawer('vandrel.app.drawer.customDashboardDrawer', 'appDrawer', {
      page: DASHBOARD_ADM,
      tiles,
    })
    .catch(() => undefined);

const onNameChange = (listener: () => void) => onEvent(topics.QEL_AVATAR_CHANGE, listener);

/**
 * Returns the user's preferred first name in this company. The header loads and stores it, perhaps
 * after the dashboard is drawn.
 */
const usePreferredFirstName = (caid: string | undefined): string | undefined =>
  useSyncExternalStore(
    onNameChange,
    () => inject(LocalStorage).get(`${caid}UserPreferredName`)?.preferredFirstName,
  );

function Dashboard({ firstName, state }: Props) {
  const text = useText<Key>();
  const company = workingCompany(state);
  const preferredFirstName = usePreferredFirstName(company?.caid);
  const { id } = usePlace();
  const isSearching = id === DASHBOARD_ADMINT && !state.selectedInternalClient;
  const empty = <p className="dashboard-empty">{text('dashboard.empty')}</p>;
  return (
    <>
      <h1>{text('dashboard.title', preferredFirstName || firstName)}</h1>
      {id !== DASHBOARD_CPA && !isSearching && (
        <p className="dashboard-company">{company?.getName()}</p>
      )}
      {isSearching ? (
        <ClientSearch />
      ) : (
        <DashboardTiles empty={empty} onArrange={id === DASHBOARD_ADM ? arrange : undefined} />
      )}
    </>
  );
}

/** Shown to the firm's staff until they choose a client. */
function ClientSearch() {
  const text = useText<Key>();
  return (
    <div className="dashboard-empty">
      <p>{text('dashboard.search')}</p>
      <ZrtButton
        data-variant="primary"
        onClick={() => void inject('InternalClientService').selectClient()}
      >
        {text('dashboard.searchButton')}
      </ZrtButton>
    </div>
  );
}

const Frame = ({ children }: { children?: ReactNode }) => (
  <div className="dashboard">{children}</div>
);

export const DashboardApp = withLazyloadBoundary(Dashboard, {
  Frame,
  mapLoadToProps: ({ proposed }: StateChange): Props => ({
    firstName: userInfo().firstName,
    state: proposed,
  }),
});
