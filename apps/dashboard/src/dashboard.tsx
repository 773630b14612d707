import './dashboard.css';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { type GlobalState, type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { TileHost } from '@vandrel/framework/kit/tile-host';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { useText } from '@vandrel/framework/locale';
import { UserInfoService } from '@vandrel/framework/user';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

interface Props {
  firstName: string;
  state: GlobalState;
}

const { DASHBOARD_ADM, DASHBOARD_ADMINT, DASHBOARD_CPA, DASHBOARD_EMP } = ApplicationConstants;

/** What stands on each dashboard, in this order, as far as the user's applications offer it. */
const tilesOf: Record<string, readonly string[]> = {
  [DASHBOARD_ADM]: ['PAYROLL_TILE', 'TASKS_TILE', 'NOTIFICATIONS_TILE'],
  [DASHBOARD_ADMINT]: ['TASKS_TILE'],
  [DASHBOARD_CPA]: ['COMPANIES_TILE'],
  [DASHBOARD_EMP]: ['NOTIFICATIONS_TILE'],
};

function Dashboard({ firstName, state }: Props) {
  const text = useText<Key>();
  const { id = '' } = state.app ?? {};
  const isSearching = id === DASHBOARD_ADMINT && !state.selectedInternalClient;
  const empty = <p className="dashboard-empty">{text('dashboard.empty')}</p>;
  return (
    <>
      <h1>{text('dashboard.title', firstName)}</h1>
      {id !== DASHBOARD_CPA && <p className="dashboard-company">{workingCompany(state)?.getName()}</p>}
      {isSearching ? <ClientSearch /> : <TileHost tiles={tilesOf[id] ?? []} empty={empty} />}
    </>
  );
}

/** Staff begin with a client. */
function ClientSearch() {
  const text = useText<Key>();
  return (
    <div className="dashboard-empty">
      <p>{text('dashboard.search')}</p>
      <ZrtButton data-variant="primary" onClick={() => void inject('InternalClientService').selectClient()}>
        {text('dashboard.searchButton')}
      </ZrtButton>
    </div>
  );
}

const Frame = ({ children }: { children?: ReactNode }) => <div className="dashboard">{children}</div>;

export const DashboardApp = withLazyloadBoundary(
  Dashboard,
  Frame,
  async ({ proposed }: StateChange): Promise<Props> => {
    const { firstName } = await inject(UserInfoService).getUserInfo();
    // The header keeps what the company calls the user.
    const { preferredFirstName } = inject(LocalStorage).get(`${workingCompany(proposed)?.caid}UserPreferredName`) ?? {};
    return { firstName: preferredFirstName || firstName, state: proposed };
  },
  { BusyComponent: ZrtSkeletalLoader },
);
