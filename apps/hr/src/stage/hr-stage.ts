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
import { type Audience, deIdentifiedViewId, firstViews, isView, type ViewId, views } from '../views';
import { type HrCenterEntryContext, stepsPlaceOf, trailStopsIn, VIEW_ASKED, type ViewAsked } from './entry';
import { type TrailStop, trailStopsTo } from './ways-back';

/** What each entry of the browser's history keeps. */
interface Kept {
  at: TrailStop;
  former: readonly TrailStop[];
}
const KEPT = 'hr.ways';

/**
 * What stands on the stage of the HR Center, and how the way leads back from there. Reloads, the browser's buttons and whoever returns
 * from another application find both as they were.
 */
export class HrStage {
  readonly steps = new Steps<ViewId, HrCenterEntryContext>({
    address: 'hr',
    views,
    way: () => [],
    launch: stepsPlaceOf,
    enter: async (wished, { company, context }) => {
      this.entry = context;
      const step = wished && this.isOpen(wished) ? wished : this.first;
      // Its code comes beside the answer.
      void views[step].load().catch(() => undefined);
      if (company) this.isWithheld ??= isDeIdentified(company.caid);
      if (await this.isWithheld) return deIdentifiedViewId;
      return step;
    },
  });
  private at: TrailStop | undefined = undefined;
  private former: readonly TrailStop[] = [];
  /** What the view that is on its way has been opened with, from outside. */
  private entry: HrCenterEntryContext | undefined = undefined;
  private place: Place | undefined = undefined;
  private isWithheld: Promise<boolean> | undefined = undefined;

  constructor(
    readonly audience: Audience,
    private readonly first: ViewId = firstViews[audience],
  ) {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.at = undefined;
    this.former = [];
    this.isWithheld = undefined;
    const arrival = reaction(() => this.steps.shown && this.steps.place, this.arrive);
    const asked = onBroadcast<ViewAsked>(VIEW_ASKED, ({ view, subjectId }) => void this.open(view, subjectId));
    return [arrival, asked, ...this.steps.connect(place)];
  }

  /** Shows another view. Whoever has unsaved work is asked first, and may stay. */
  open(view: ViewId, of?: string): Promise<void> {
    return this.steps.open(of, view);
  }

  /** For a view that shows one record: the way back to it goes by this name, such as a review's title. */
  nameView(name: string): void {
    if (this.at) this.at = { ...this.at, name: removeEmojis(name) || undefined };
  }

  /** For a view with several pages: the way back to it leads to this one. */
  rememberPage(of: string | undefined): void {
    if (this.at) this.at = { ...this.at, of };
  }

  /** Somebody has come by that view, and can go back to it. */
  hasWayBackTo(view: ViewId): boolean {
    return this.former.some(({ id }) => id === view);
  }
  /** For what there is no more, such as a deleted review: nothing leads back to it. */
  forget(view: ViewId, of: string): void {
    this.former = this.former.filter((stop) => stop.id !== view || stop.of !== of);
  }

  /** None on the first view, and where a view was opened from another application: `QelTrail` leads back there. */
  get back(): { text: string; open(): unknown } | undefined {
    const stop = this.former.at(-1);
    if (!stop) return undefined;
    const { id, of, name } = stop;
    if (isView(id)) return { text: name ?? views[id].text, open: () => this.open(id, of) };
    const state = inject(GlobalStateService);
    // A page that a link has just opened asks before it stands.
    const app = state.getAvailable('app', state.getComingState()).find((one) => one.id === id);
    if (!app) return { text: views[this.first].text, open: () => this.open(this.first) };
    const text = app.i18n?.[inject(LocaleService).getLocaleId()]?.name ?? app.name;
    return { text, open: () => openApp(id, null) };
  }

  private isOpen(view: ViewId): boolean {
    return view !== deIdentifiedViewId && (this.audience === 'administrators' || views[view].isForEmployees === true);
  }

  private arrive(there: StepsPlace<ViewId> | undefined) {
    const { place, entry, first } = this;
    if (!there?.step || !place) return;
    const at: TrailStop = { id: there.step, of: there.subjectId };
    const left = keptScreenState<Kept>(KEPT, place);
    // A link may be followed here: nothing leads back to the HR Center but its first view.
    const ways = entry ? trailStopsIn(entry).filter(({ id }) => id !== place.id) : [];
    this.entry = undefined;
    if (ways.length > 0) this.former = trailStopsTo(at, first, ways);
    else if (left && left.at.id === at.id && left.at.of === at.of) this.former = left.former;
    else if (!this.at && trailTo(place)) this.former = [];
    else this.former = trailStopsTo(at, first, this.former, this.at);
    this.at = at;
    keepScreenState(KEPT, place, { at, former: this.former } satisfies Kept);
  }
}

export const StageContext = createContext<HrStage | undefined>(undefined);
export const useStage = (): HrStage => useContext(StageContext)!;
