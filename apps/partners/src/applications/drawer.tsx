import './applications.css';
import type { StateChange } from '@vandrel/framework/global-state';
import { useText } from '@vandrel/framework/locale';
import { QuonCloseBehavior } from '@vandrel/quon/react/close-behavior';
import { QuonError } from '@vandrel/quon/react/error';
import { QuonHeader } from '@vandrel/quon/react/header';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { addressOf, OutsideButton } from '../outside-button';
import type { IntegratedApplication } from '../records/applications';
import { partnerSiteIds } from '../records/codes';
import type { Key } from '../texts/en';
import { TRACKING_EVENTS } from './analytics';
import { AppBanner } from './app-banner';
import { AppMessage } from './app-message';
import { IntegratedAppsContextProvider, useIntegratedApps } from './applications-context';
import { type CompanyAccess, loadAccess } from './applications-service';
import { GroupedApplications } from './grouped-applications';
import { testIdOf } from './test-ids';

/**
 * `appList` shows all applications, `actionNeeded` only those that wait for an action of the user.
 */
type DrawerType = 'appList' | 'actionNeeded';

export interface ApplicationsDrawerContext {
  drawerConfig?: { drawerType?: DrawerType };
  /** Applications that the caller has already loaded. */
  applications?: readonly IntegratedApplication[];
}

interface DrawerProps extends CompanyAccess {
  context: ApplicationsDrawerContext | undefined;
}

function Drawer({ context, ...props }: DrawerProps) {
  const [drawerType, setDrawerType] = useState<DrawerType>(
    context?.drawerConfig?.drawerType ?? 'appList',
  );
  const content = () => {
    if (!props.intAppsPermissions.READ) return <AppMessage kind="noPermissions" />;
    if (drawerType === 'appList')
      return <GroupedApplications emptyState={<AppMessage kind="fullDrawerEmptyState" />} />;
    return (
      <GroupedApplications
        groups={[drawerType]}
        emptyState={<AllDone onShowAll={() => setDrawerType('appList')} />}
      />
    );
  };
  return (
    <IntegratedAppsContextProvider
      {...props}
      trackingLabel={TRACKING_EVENTS.LABEL.INTEGRATED_APPS_DRAWER}
      applications={context?.applications}
    >
      <Header />
      <div className="partner-drawer-body">
        {drawerType === 'appList' && <MarketplaceBanner />}
        {content()}
      </div>
    </IntegratedAppsContextProvider>
  );
}

const Header = observer(function Header() {
  const { applications } = useIntegratedApps();
  const { value: appsList, state } = applications.linked.load;
  return (
    <Title
      context={JSON.stringify({
        emitter: 'IntegratedApplicationsDrawerV2',
        appsList,
        loading: state === 'loading',
      })}
    />
  );
});

function Title({ context }: { context?: string }) {
  const text = useText<Key>();
  const testId = (part: string) => testIdOf('integratedApplicationsDrawerV2', part);
  return (
    <QuonHeader className="partner-drawer-header" data-testid={testId('header')}>
      <h2 slot="caption" className="quon-heading-04">
        {text('connectedApps.drawerTitle')}
      </h2>
      <ZrtButton slot="end" data-variant="compact-nobg" data-testid={testId('button')}>
        <QuonCloseBehavior context={context} data-testid={testId('closeButton')} />
      </ZrtButton>
    </QuonHeader>
  );
}

function MarketplaceBanner() {
  const text = useText<Key>();
  if (!addressOf(partnerSiteIds.marketplace)) return null;
  const id = 'integratedApplicationsBannerV2';
  return (
    <AppBanner
      id={id}
      variant="monetary"
      glyph="zarnet-g-glyph-notification-info"
      caption="connectedApps.drawer.bannerCaption"
      description="connectedApps.drawer.bannerDescription"
    >
      <OutsideButton
        isLink
        site={partnerSiteIds.marketplace}
        text={text('connectedApps.marketplace.linkButton')}
        testId={testIdOf(id, 'button')}
      />
    </AppBanner>
  );
}

function AllDone({ onShowAll }: { onShowAll(): void }) {
  const text = useText<Key>();
  return (
    <AppMessage kind="fullDrawerAllDone">
      <ZrtButton
        data-variant="inline"
        data-testid={testIdOf('fullDrawerAllDone', 'allDoneCta')}
        onClick={onShowAll}
      >
        {text('connectedApps.fullDrawerAllDone.cta')}
      </ZrtButton>
    </AppMessage>
  );
}

/** Shows an error with a title, because the title contains the button that closes the drawer. */
const Failure = ({ error, children }: { error: unknown; children?: ReactNode }) => (
  <>
    {Boolean(error) && <Title />}
    <QuonError error={error}>{children}</QuonError>
  </>
);

export const IntegratedApplicationsDrawerV2 = withLazyloadBoundary(Drawer, {
  mapLoadToProps: async (
    { proposed }: StateChange,
    context: ApplicationsDrawerContext | undefined,
  ): Promise<DrawerProps> => ({
    ...(await loadAccess(proposed)),
    context,
  }),
  ErrorComponent: Failure,
});
