import './dashboard.css';
import type { GlobalState, StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { UserInfoService } from '@vandrel/framework/user';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

interface Props {
  firstName: string;
  state: GlobalState;
}

function Dashboard({ firstName, state }: Props) {
  const text = useText<Key>();
  return (
    <>
      <h1>{text('dashboard.title', firstName)}</h1>
      <p className="dashboard-company">{state.clients.map((client) => client.getName()).join(', ')}</p>
      <p className="dashboard-empty">{text('dashboard.empty')}</p>
    </>
  );
}

const Frame = ({ children }: { children?: ReactNode }) => <div className="dashboard">{children}</div>;

export const DashboardApp = withLazyloadBoundary(Dashboard, Frame, async ({ proposed }: StateChange): Promise<Props> => {
  const { firstName } = await inject(UserInfoService).getUserInfo();
  return { firstName, state: proposed };
});
