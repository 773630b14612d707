import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import { FreshLoad } from '@vandrel/framework/fresh-load';
import { startMeasure } from '@vandrel/framework/measured';
import { type Remover, remover } from '@vandrel/framework/remover';
import { computed, makeObservable, reaction } from 'mobx';
import type { IntegratedApplication } from '../records/applications';
import { linkedApplications, promotableApplications } from './applications-service';
import { type GroupedItems, groupItems } from './connections';
import { TRACKING_EVENTS, type TrackingLabel } from './reports';

const changed = 'vandrel.app.conappmgt.changed';
/** On its own page a partner may have been connected, or somebody may have gone on with that. */
export const announceChange = () => broadcast(changed);

const refreshAfter = 10 * 60_000;

export interface ApplicationsOptions {
  caid: string;
  trackingLabel: TrackingLabel;
  /** What whoever opens the view knows already. */
  applications?: readonly IntegratedApplication[];
  hasPromotable?: boolean;
}

/** The applications of one company, kept up to date: they are connected elsewhere, on the partners' pages and in the marketplace. */
export class ApplicationsController {
  readonly linked = new FreshLoad<readonly IntegratedApplication[], [caid: string]>(
    (caid) => this.handedOver() ?? linkedApplications(caid),
    refreshAfter,
  );
  readonly promotable = new FreshLoad(promotableApplications, refreshAfter);
  private known: readonly IntegratedApplication[] | undefined;

  constructor(private readonly options: ApplicationsOptions) {
    this.known = options.applications;
    makeObservable(this, { groupedItems: computed });
  }

  get groupedItems(): GroupedItems {
    return groupItems(this.linked.load.value ?? []);
  }

  get isLoading(): boolean {
    const loads = this.options.hasPromotable ? [this.linked, this.promotable] : [this.linked];
    return loads.some(({ load }) => load.state === 'loading');
  }

  connect() {
    const { caid, hasPromotable } = this.options;
    return [
      ...this.linked.start(caid),
      ...(hasPromotable ? this.promotable.start(caid) : []),
      onBroadcast(changed, this.renew),
      this.renewOnReturn(),
      this.measureLoads(),
    ];
  }

  private readonly renew = () => {
    void this.linked.renew();
    if (this.options.hasPromotable) void this.promotable.renew();
  };

  /** Whoever comes back from the marketplace wants to see what they have connected there. */
  private renewOnReturn(): Remover {
    const look = () => {
      if (!document.hidden && !this.isLoading) this.renew();
    };
    document.addEventListener('visibilitychange', look);
    return remover(() => document.removeEventListener('visibilitychange', look));
  }

  /** From the first moment, or from a reload, until there is something to see. */
  private measureLoads(): Remover {
    const start = () => startMeasure(`${this.options.trackingLabel} ${TRACKING_EVENTS.HEAP.ACTION_LOAD}`);
    let stop: (() => void) | undefined = start();
    return remover(
      reaction(
        () => [this.isLoading, this.linked.load.value] as const,
        ([isOn, applications = []]) => {
          if (!isOn && applications.length > 0) {
            stop?.();
            stop = undefined;
          } else if (isOn) stop ??= start();
        },
      ),
    );
  }

  private handedOver(): readonly IntegratedApplication[] | undefined {
    const { known } = this;
    this.known = undefined;
    return known;
  }
}
