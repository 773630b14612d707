import { broadcast } from '@vandrel/framework/eventing';
import { startMeasure } from '@vandrel/framework/measured';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { computed, makeObservable, reaction } from 'mobx';
import type { IntegratedApplication } from '../records/applications';
import { TRACKING_EVENTS, type TrackingLabel } from './analytics';
import { linkedApplications, promotableApplications } from './applications-service';
import { type GroupedItems, groupItems } from './connections';

const applicationsChanged = 'vandrel.app.conappmgt.changed';
/**
 * Tells all lists to load again. Called after the user closes a partner's page, where they may have
 * connected the application.
 */
export const announceChange = () => broadcast(applicationsChanged);

const refreshIntervalMs = 10 * 60_000;

export interface ApplicationsOptions {
  caid: string;
  trackingLabel: TrackingLabel;
  /** Applications that the caller has already loaded. */
  applications?: readonly IntegratedApplication[];
  hasPromotable?: boolean;
}

/**
 * The applications of one company. They are connected outside the portal, on the partners' pages
 * and in the marketplace, so the list refreshes itself.
 */
export class ApplicationsController {
  readonly linked = new RefreshingLoad<readonly IntegratedApplication[], [caid: string]>(
    (caid) => {
      const { handedOver } = this;
      this.handedOver = undefined;
      return handedOver ?? linkedApplications(caid);
    },
    refreshIntervalMs,
    { follows: applicationsChanged },
  );
  readonly promotable = new RefreshingLoad(promotableApplications, refreshIntervalMs, {
    follows: applicationsChanged,
  });
  private handedOver: readonly IntegratedApplication[] | undefined;

  constructor(private readonly options: ApplicationsOptions) {
    this.handedOver = options.applications;
    makeObservable(this, { groupedItems: computed });
  }

  get groupedItems(): GroupedItems {
    return groupItems(this.linked.load.value ?? []);
  }

  connect() {
    return [
      ...this.loads.map((one) => one.start(this.options.caid)),
      this.renewOnReturn(),
      this.measureLoads(),
    ];
  }

  private get loads() {
    return this.options.hasPromotable ? [this.linked, this.promotable] : [this.linked];
  }
  private get isLoading(): boolean {
    return this.loads.some(({ load }) => load.state === 'loading');
  }

  /**
   * Loads the applications again when the user returns to this window. They may have connected one
   * in the marketplace.
   */
  private renewOnReturn() {
    const renew = () => {
      if (document.hidden || this.isLoading) return;
      for (const load of this.loads) void load.renew();
    };
    document.addEventListener('visibilitychange', renew);
    return () => document.removeEventListener('visibilitychange', renew);
  }

  private measureLoads() {
    const start = () =>
      startMeasure(`${this.options.trackingLabel} ${TRACKING_EVENTS.HEAP.ACTION_LOAD}`);
    let stop: (() => void) | undefined = start();
    return reaction(
      () => ({ isLoading: this.isLoading, applications: this.linked.load.value ?? [] }),
      ({ isLoading, applications }) => {
        if (isLoading) stop ??= start();
        else if (applications.length > 0) {
          stop?.();
          stop = undefined;
        }
      },
    );
  }
}
