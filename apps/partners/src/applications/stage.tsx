import '../banner.css';
import './applications.css';
import { openDrawer } from '@vandrel/framework/drawers';
import type { StateChange } from '@vandrel/framework/global-state';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { QuonHeroBanner } from '@vandrel/quon/react/hero-banner';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import { addressOf, OutsideButton } from '../outside-button';
import { partnerSiteIds, partnerSwitches } from '../records/codes';
import type { Key } from '../texts/en';
import { reportDisplay, TRACKING_EVENTS } from './analytics';
import { AppBanner } from './app-banner';
import { AppMessage } from './app-message';
import { IntegratedAppsContextProvider, useIntegratedApps } from './applications-context';
import { type CompanyAccess, loadAccess } from './applications-service';
import { IntegratedApplicationsListV2 } from './group-list';
import { GroupedApplications } from './grouped-applications';
import { testIdOf } from './test-ids';

const { LABEL, HEAP } = TRACKING_EVENTS;

function Stage(props: CompanyAccess) {
  const canRead = props.intAppsPermissions.READ;
  return (
    <IntegratedAppsContextProvider
      {...props}
      trackingLabel={LABEL.INTEGRATED_APPS_STAGE}
      hasPromotable
    >
      <PendingSetupBanner canRead={canRead} />
      <MarketplaceBanner />
      <PurchaserPermissionsMessage />
      {canRead ? <Lists /> : <AppMessage kind="noPermissions" />}
    </IntegratedAppsContextProvider>
  );
}

function Lists() {
  const { applications } = useIntegratedApps();
  return (
    <>
      <GroupedApplications
        emptyState={
          <IntegratedApplicationsListV2
            groupId="connected"
            appList={[]}
            empty="connectedApps.groupEmpty.connected"
          />
        }
      />
      <QelLoad
        load={applications.promotable.load}
        header="connectedApps.promotableFailed"
        skeleton={null}
      >
        {(promotable) => (
          <IntegratedApplicationsListV2
            groupId="promotable"
            appList={promotable}
            empty="connectedApps.groupEmpty.promotable"
          />
        )}
      </QelLoad>
    </>
  );
}

function MarketplaceBanner() {
  const text = useText<Key>();
  const testId = (part: string) => testIdOf('IntegratedApplicationsMarketplaceBannerV2', part);
  if (!addressOf(partnerSiteIds.marketplace)) return null;
  return (
    <QuonHeroBanner data-testid={testId('banner')}>
      <span
        slot="start"
        className="quon-illustration-circle partner-illustration"
        data-testid={testId('bannerIllustration')}
      >
        <svg zrt-icon="" aria-hidden="true">
          <use href="#quon-g-app-glyph-partners" />
        </svg>
      </span>
      <h2 slot="caption">{text('connectedApps.marketplace.bannerCaption')}</h2>
      <span slot="description">{text('connectedApps.marketplace.bannerDescription')}</span>
      <OutsideButton
        site={partnerSiteIds.marketplace}
        text={text('connectedApps.marketplace.linkButton')}
        testId={testId('button')}
      />
    </QuonHeroBanner>
  );
}

const PendingSetupBanner = observer(function PendingSetupBanner({ canRead }: { canRead: boolean }) {
  const text = useText<Key>();
  const { applications } = useIntegratedApps();
  const pending = applications.groupedItems.actionNeeded;
  const ids = pending.map(({ id }) => id).join();
  useEffect(() => {
    if (ids) reportDisplay(HEAP.TARGET_ACTION_NEEDED_BANNER);
  }, [ids]);
  if (!canRead || pending.length === 0) return null;
  const open = () =>
    openDrawer('IntegratedApplicationsDrawerV2', {
      drawerConfig: { drawerType: 'actionNeeded' },
      applications: applications.linked.load.value,
    });
  const id = 'pendingAppSetupNotificationBanner';
  return (
    <AppBanner
      id={id}
      variant="new"
      glyph="quon-g-app-glyph-messages"
      caption="connectedApps.pending.caption"
      description="connectedApps.pending.description"
    >
      <ZrtButton
        slot="top-end"
        className="partner-banner-action"
        data-variant="primary"
        data-testid={testIdOf(id, 'callToAction')}
        onClick={open}
      >
        {text('connectedApps.pending.cta')}
      </ZrtButton>
    </AppBanner>
  );
});

function PurchaserPermissionsMessage() {
  const text = useText<Key>();
  const isShown = isSwitchedOn(partnerSwitches.purchaserPermissionsMessage);
  useEffect(() => {
    if (isShown) reportDisplay(HEAP.TARGET_PURCH_PERM_MESSAGE);
  }, [isShown]);
  return (
    isShown && (
      <p data-testid={testIdOf('purchaserPermissionsMessage')}>
        {text('connectedApps.purchaserPermissions')}
      </p>
    )
  );
}

function Frame({ children }: { children?: ReactNode }) {
  const text = useText<Key>();
  return (
    <div className="partner-stage">
      <QelUnifiedHeader
        titleKey="connectedApps.title"
        information={text('connectedApps.description')}
      />
      {children}
    </div>
  );
}

const Busy = () => <QelSkeleton className="zrt-container" />;

export const IntegratedApplicationsAppV2 = withLazyloadBoundary(Stage, {
  Frame,
  mapLoadToProps: async ({ proposed }: StateChange): Promise<CompanyAccess> => {
    const access = await loadAccess(proposed);
    const { INTEGRATED_APPS_PERMISSIONS: may, NO_INTEGRATED_APPS_PERMISSIONS: mayNot } = HEAP;
    reportDisplay(HEAP.TARGET_APP_STAGE, {
      integratedAppsPermissions: access.intAppsPermissions.EDIT ? may : mayNot,
    });
    return access;
  },
  BusyComponent: Busy,
});
