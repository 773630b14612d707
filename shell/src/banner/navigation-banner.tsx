import './navigation-banner.css';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { useController } from '@vandrel/framework/controller';
import {
  type ApplicationInfo,
  type GlobalState,
  GlobalStateService,
  openApp,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { pageVariables } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { Glyph } from '../frame/glyph';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { isDashboard } from '../state/app-definition';
import type { Key } from '../texts/en';

/** A banner of the firm that promotes an application. */
export interface Banner {
  id: string;
  bannerNavigatesTo: string;
  i18n: Record<string, { text: string; action: string }>;
  ga?: { onClick?: { eventName: string; eventData: Record<string, unknown> } };
}

const seenKey = 'vandrel.app.landing.seenBanners';

/**
 * Shows one banner at a time on the dashboards. It is shown only if the user has access to the
 * application and hasn't opened it since.
 */
export class NavigationBannerController {
  private readonly globalState = inject(GlobalStateService);
  private readonly storage = inject(LocalStorage);
  private state: GlobalState | undefined = undefined;
  private availableApps: readonly ApplicationInfo[] = [];
  private seenBannerIds: readonly string[] = [];

  constructor(
    private readonly banners: readonly Banner[] = compact<Banner>(
      pageVariables.get<any>('vandrelDynamic')?.landing?.banners ?? [],
    ),
  ) {
    observed(this);
  }

  connect() {
    this.seenBannerIds = [this.storage.get<string[]>(seenKey) ?? []].flat();
    return this.globalState.subscribe(this.onStateChange);
  }

  get currentBanner(): Banner | undefined {
    const app = this.state?.app;
    // No banners on the advisors' dashboard: no client is selected there, so the application would
    // open for the first one.
    if (!isDashboard(app) || app?.id === ApplicationConstants.DASHBOARD_CPA) return undefined;
    return this.banners.find(
      ({ id, bannerNavigatesTo }) =>
        !this.seenBannerIds.includes(id) &&
        this.availableApps.some((app) => app.id === bannerNavigatesTo),
    );
  }

  bannerActionClicked() {
    const banner = this.currentBanner;
    if (!banner) return;
    const { onClick } = banner.ga ?? {};
    if (onClick) Tracker.events.fire(onClick.eventName, structuredClone(onClick.eventData));
    inject(StageApplicationManagerService).cancelOpening();
    openApp(banner.bannerNavigatesTo);
  }

  dismiss() {
    const banner = this.currentBanner;
    if (banner) this.remember([banner]);
  }

  private onStateChange(state: GlobalState) {
    this.state = state;
    this.availableApps = this.globalState.getAvailable('app');
    const visited = this.banners.filter(
      ({ id, bannerNavigatesTo }) =>
        bannerNavigatesTo === state.app?.id && !this.seenBannerIds.includes(id),
    );
    if (visited.length > 0) this.remember(visited);
  }

  private remember(banners: readonly Banner[]) {
    this.seenBannerIds = [...this.seenBannerIds, ...banners.map(({ id }) => id)];
    this.storage.set(seenKey, this.seenBannerIds);
  }
}

export const NavigationBanner = observer(function NavigationBanner() {
  const text = useText<Key>();
  const banner = useController(() => new NavigationBannerController());
  const { currentBanner } = banner;
  const texts =
    currentBanner?.i18n[inject(LocaleService).getLocaleId()] ?? currentBanner?.i18n['en'];
  if (!texts) return null;
  return (
    <aside className="navigation-banner" aria-label={text('qel.landing.banner')}>
      <Glyph name="notification-info" />
      <p>{texts.text}</p>
      <ZrtButton data-variant="inline" onClick={banner.bannerActionClicked}>
        {texts.action}
      </ZrtButton>
      <button type="button" className="icon-button" onClick={banner.dismiss}>
        <Glyph name="cross-close" />
        <span className="sr-only">{text('qel.core.label.close')}</span>
      </button>
    </aside>
  );
});
