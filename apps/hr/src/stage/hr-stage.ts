import { onBroadcast } from '@vandrel/framework/eventing';
import { GlobalStateService, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Steps, type StepsPlace } from '@vandrel/framework/steps';
import { keepScreenState, keptScreenState, trailTo } from '@vandrel/framework/way-back';
import { reaction } from 'mobx';
import { createContext, useContext } from 'react';
import { removeEmojis } from '../data/emojis';
import { isDeIdentified } from '../data/performance-service';
import {
  type Audience,
  deIdentifiedViewId,
  firstViews,
  isView,
  type ViewId,
  views,
} from '../views';
import {
  type HrCenterEntryContext,
  stepsPlaceOf,
  trailStopsIn,
  VIEW_ASKED,
  type ViewAsked,
} from './entry';
import { type TrailStop, trailStopsTo } from './ways-back';

/** What is stored with each entry of the browser's history. */
interface StoredTrail {
  /** The view that was shown. */
  at: TrailStop;
  /** The stops that lead back from it. */
  former: readonly TrailStop[];
}
const TRAIL = 'hr.ways';

/**
 * Controls which view the HR Center shows, and where the user can go back to. Both are restored
 * after a reload, after the browser's back button, and on return from another application.
 */
export class HrStage {
  readonly steps = new Steps<ViewId, HrCenterEntryContext>({
    address: 'hr',
    views,
    way: () => [],
    launch: stepsPlaceOf,
    enter: async (wished, { company, context }) => {
      this.entryContext = context;
      const step = wished && this.mayOpen(wished) ? wished : this.first;
      // Loads the code of the view while the request is running.
      void views[step].load().catch(() => undefined);
      if (company) this.deIdentifiedCheck ??= isDeIdentified(company.caid);
      if (await this.deIdentifiedCheck) return deIdentifiedViewId;
      return step;
    },
  });
  /** The view that is shown, and the stops that lead back from it. */
  private currentStop: TrailStop | undefined = undefined;
  private formerStops: readonly TrailStop[] = [];
  /** What another application or a link sent to open the view that is loading. */
  private entryContext: HrCenterEntryContext | undefined = undefined;
  private place: Place | undefined = undefined;
  private deIdentifiedCheck: Promise<boolean> | undefined = undefined;

  constructor(
    readonly audience: Audience,
    private readonly first: ViewId = firstViews[audience],
  ) {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.currentStop = undefined;
    this.formerStops = [];
    this.deIdentifiedCheck = undefined;
    const arrival = reaction(() => this.steps.currentStep && this.steps.place, this.arrive);
    const asked = onBroadcast<ViewAsked>(
      VIEW_ASKED,
      ({ view, subjectId }) => void this.open(view, subjectId),
    );
    return [arrival, asked, ...this.steps.connect(place)];
  }

  /** Opens another view. Users with unsaved changes are asked first, and can stay. */
  open(view: ViewId, subjectId?: string): Promise<void> {
    return this.steps.open(subjectId, view);
  }

  /**
   * Sets the text of links back to the current view, such as a review's title. Only for views that
   * show one record.
   */
  nameView(name: string): void {
    if (this.currentStop)
      this.currentStop = { ...this.currentStop, name: removeEmojis(name) || undefined };
  }

  /** Makes links back to the current view open this page. Only for views with several pages. */
  rememberPage(page: string | undefined): void {
    if (this.currentStop) this.currentStop = { ...this.currentStop, of: page };
  }

  /** True if the user has visited that view, and can go back to it. */
  hasWayBackTo(view: ViewId): boolean {
    return this.formerStops.some(({ id }) => id === view);
  }
  /** Removes a record from the way back, such as a deleted review. */
  forget(view: ViewId, subjectId: string): void {
    this.formerStops = this.formerStops.filter((stop) => stop.id !== view || stop.of !== subjectId);
  }

  /**
   * Undefined on the first view, and if another application opened the view. In that case,
   * `QelBackLink` leads back.
   */
  get back(): { text: string; open(): unknown } | undefined {
    const stop = this.formerStops.at(-1);
    if (!stop) return undefined;
    const { id, of, name } = stop;
    if (isView(id)) return { text: name ?? views[id].text, open: () => this.open(id, of) };
    const state = inject(GlobalStateService);
    // Right after a link was opened, the current state isn't set yet, so this uses the coming one.
    const app = state.getAvailable('app', state.getComingState()).find((one) => one.id === id);
    if (!app) return { text: views[this.first].text, open: () => this.open(this.first) };
    const text = app.i18n?.[inject(LocaleService).getLocaleId()]?.name ?? app.name;
    return { text, open: () => openApp(id, null) };
  }

  private mayOpen(view: ViewId): boolean {
    return (
      view !== deIdentifiedViewId &&
      (this.audience === 'administrators' || views[view].isForEmployees === true)
    );
  }

  private arrive(opened: StepsPlace<ViewId> | undefined) {
    const { place, entryContext, first } = this;
    if (!opened?.step || !place) return;
    const openedStop: TrailStop = { id: opened.step, of: opened.subjectId };
    const storedTrail = keptScreenState<StoredTrail>(TRAIL, place);
    const isStored =
      storedTrail && storedTrail.at.id === openedStop.id && storedTrail.at.of === openedStop.of;
    // The context can come from a link that was followed inside the HR Center. Stops at the HR
    // Center itself are removed, because only its first view leads back to it.
    const stopsOfLink = entryContext
      ? trailStopsIn(entryContext).filter(({ id }) => id !== place.id)
      : [];
    this.entryContext = undefined;
    if (stopsOfLink.length > 0) this.formerStops = trailStopsTo(openedStop, first, stopsOfLink);
    else if (isStored) this.formerStops = storedTrail.former;
    else if (!this.currentStop && trailTo(place)) this.formerStops = [];
    else this.formerStops = trailStopsTo(openedStop, first, this.formerStops, this.currentStop);
    this.currentStop = openedStop;
    keepScreenState(TRAIL, place, {
      at: openedStop,
      former: this.formerStops,
    } satisfies StoredTrail);
  }
}

export const StageContext = createContext<HrStage | undefined>(undefined);
export const useStage = (): HrStage => useContext(StageContext)!;
