import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import { IllegalArgumentError, UserCancellationError } from '../errors/errors';
import { broadcast, onBroadcast } from '../eventing/eventing';
import { requireConsent } from '../forms/forms';
import { type GlobalState, GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { NamedRegistry } from '../named-registry/named-registry';
import { type Remover, remover } from '../remover/remover';
import { tracked } from '../tracking/tracking';

/** How the controller of a view takes part when views change places. */
export interface ViewController {
  /** Each time the view is shown. */
  afterShow?(): unknown;
  afterHide?(): unknown;
  /** `false` or a rejection keeps the view. */
  canHide?(): unknown;
  /** Each time the view is hidden, also for good. */
  unload?(state: GlobalState): unknown;
}

interface Showing {
  readonly viewId: string;
  readonly animate: boolean;
  /** The page has drawn it, with its payload. */
  drawn(): void;
}

/** Requests to show or hide are numbered: of those for one place the latest wins, wherever the others have got to. */
let requests = 0;

/** One place on the page with several views, of which one shows; those that have been shown live on while they are hidden. */
export class MultiViewState {
  viewIds: readonly string[] = [];
  showing: Showing | undefined = undefined;
  /** What each view was last shown with. */
  readonly payloads = observable.map<string, any>([], { deep: false });
  former?: string;

  private readonly controllers = new Map<string, Set<ViewController>>();
  private latest = 0;

  constructor() {
    makeObservable(this, { showing: observableRef });
  }

  /** Resolves once the view is on the page. */
  async activate(request: number, viewId: string, force: boolean, animate: boolean, payload: unknown): Promise<void> {
    if (!this.viewIds.includes(viewId)) throw new IllegalArgumentError(`There is no view ${viewId}.`, { view: viewId });
    this.latest = Math.max(this.latest, request);
    this.insistOn(request);
    if (!force) for (const controller of this.current()) await requireConsent(() => controller.canHide?.());
    this.insistOn(request);
    await this.show(viewId, animate, payload);
    this.insistOn(request);
  }

  async tellShown(): Promise<void> {
    await Promise.all(this.current().map((controller) => controller.afterShow?.()));
  }

  hideAll(): void {
    this.latest = ++requests;
    this.hide();
  }

  /** The place leaves the page: nobody waits any longer for what it will not draw. */
  end(): void {
    this.latest = ++requests;
    this.showing?.drawn();
  }

  register(viewId: string, controller: ViewController): Remover {
    const all = this.controllers.get(viewId) ?? new Set();
    this.controllers.set(viewId, all.add(controller));
    return remover(() => {
      if (this.showing?.viewId === viewId) this.tellHidden(controller);
      all.delete(controller);
    });
  }

  private insistOn(request: number) {
    if (request !== this.latest) throw new UserCancellationError('Another view was asked for.');
  }

  private show(viewId: string, animate: boolean, payload: unknown): Promise<void> {
    if (this.showing?.viewId !== viewId) this.hide();
    this.showing?.drawn();
    return new Promise((drawn) => {
      runInAction(() => {
        this.payloads.set(viewId, payload);
        this.showing = { viewId, animate, drawn };
      });
    });
  }

  private current(): ViewController[] {
    return [...(this.controllers.get(this.showing?.viewId ?? '') ?? [])];
  }

  private hide() {
    const { showing } = this;
    if (!showing) return;
    for (const controller of this.current()) this.tellHidden(controller);
    this.former = showing.viewId;
    showing.drawn();
    this.showing = undefined;
  }

  /** The view has gone, whatever goes wrong here. */
  private tellHidden(controller: ViewController) {
    void tracked(async () => {
      await controller.afterHide?.();
      await controller.unload?.(inject(GlobalStateService).getState());
    });
  }
}

/** What callers know by its id, also before its place is on the page. Of several places with that id the last one counts. */
export class MultiView {
  /** A wizard, which knows its steps, sets this and the next. */
  hasNextView: () => boolean = () => false;
  previousView = async (force?: boolean): Promise<void> => {
    const former = this.places.get(this.id)?.former;
    if (former) await this.setActiveView(former, force);
  };

  constructor(
    private readonly id: string,
    private readonly places: NamedRegistry<MultiViewState>,
  ) {}

  /**
   * Resolves once the view is on the page and its `afterShow` has settled; waits for the views, if they are still to come.
   * Rejects quietly when the present view stays, or when another one was asked for meanwhile.
   */
  async setActiveView(viewId: string, force = false, animate = true, payload?: any): Promise<void> {
    const request = ++requests;
    const place = await this.places.coming(this.id);
    await place.activate(request, viewId, force, animate, payload);
    try {
      await place.tellShown();
    } finally {
      broadcast(this.changed, { args: [viewId] });
    }
  }

  hideAllViews(): void {
    this.places.get(this.id)?.hideAll();
  }

  onViewChange(listener: (event: { args: [viewId: string] }) => void): Remover {
    return onBroadcast(this.changed, listener);
  }

  private get changed() {
    return `MultiView.changed ${this.id}`;
  }
}

export class MultiViewManager {
  static readonly registeredName = 'MultiViewManager';
  private readonly multiViews = new Map<string, MultiView>();
  private readonly places = new NamedRegistry<MultiViewState>();

  getMultiView(id: string): MultiView {
    const multiView = this.multiViews.get(id) ?? new MultiView(id, this.places);
    this.multiViews.set(id, multiView);
    return multiView;
  }

  /** For a place that is on the page now, until it goes. */
  attach(id: string, place: MultiViewState): () => void {
    const remove = this.places.add(id, place);
    return () => {
      remove();
      place.end();
    };
  }
}
