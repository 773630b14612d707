import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import { IllegalArgumentError, UserCancellationError } from '../errors/errors';
import { broadcast, onBroadcast } from '../eventing/eventing';
import { requireConsent } from '../forms/forms';
import { type GlobalState, GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { NamedRegistry } from '../named-registry/named-registry';
import { type Remover, remover } from '../remover/remover';
import { tracked } from '../tracking/tracking';

/** The functions that are called when a view is shown or hidden. */
export interface ViewController {
  afterShow?(): unknown;
  afterHide?(): unknown;
  /** If it returns `false` or rejects, the view stays. */
  canHide?(): unknown;
  /** Called each time the view is hidden, and when it is removed. */
  unload?(state: GlobalState): unknown;
}

interface Showing {
  readonly viewId: string;
  readonly animate: boolean;
  /** Called when the view has been rendered with its payload. */
  drawn(): void;
}

/**
 * The number of the last request to show or hide a view. The latest request for a place wins, even
 * if an earlier one is still running.
 */
let requests = 0;

/**
 * A place on the page that shows one of several views. Views that were shown before stay rendered,
 * but hidden.
 */
export class MultiViewState {
  viewIds: readonly string[] = [];
  showing: Showing | undefined = undefined;
  /** The payload with which each view was last shown. */
  readonly payloads = observable.map<string, any>([], { deep: false });
  former?: string;

  private readonly controllers = new Map<string, Set<ViewController>>();
  private latest = 0;

  constructor() {
    makeObservable(this, { showing: observableRef });
  }

  /** Shows a view, and resolves when it has been rendered. */
  async activate(
    request: number,
    viewId: string,
    force: boolean,
    animate: boolean,
    payload: unknown,
  ): Promise<void> {
    if (!this.viewIds.includes(viewId))
      throw new IllegalArgumentError(`There is no view ${viewId}.`, { view: viewId });
    this.latest = Math.max(this.latest, request);
    this.mustBeLatest(request);
    if (!force)
      for (const controller of this.current()) await requireConsent(() => controller.canHide?.());
    this.mustBeLatest(request);
    await this.show(viewId, animate, payload);
    this.mustBeLatest(request);
  }

  async tellShown(): Promise<void> {
    await Promise.all(this.current().map((controller) => controller.afterShow?.()));
  }

  hideAll(): void {
    this.latest = ++requests;
    this.hide();
  }

  /**
   * Called when the place is removed from the page. Code that waits for a view to be rendered then
   * continues.
   */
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

  private mustBeLatest(request: number) {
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

  /** Errors are only logged, because the view is already hidden. */
  private tellHidden(controller: ViewController) {
    void tracked(async () => {
      await controller.afterHide?.();
      await controller.unload?.(inject(GlobalStateService).getState());
    });
  }
}

/**
 * Controls a multi-view place by its id, even before the place is on the page. If several places
 * have the same id, the last one counts.
 */
export class MultiView {
  /** A wizard replaces this function and the next one, because it knows the order of its steps. */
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
   * Shows a view. Resolves when it has been rendered and its `afterShow` has finished. If the place
   * isn't on the page yet, this waits for it. Rejects without an error message if the current view
   * can't be left, or if another view was requested meanwhile.
   */
  async setActiveView(viewId: string, force = false, animate = true, payload?: any): Promise<void> {
    const request = ++requests;
    const place = await this.places.coming(this.id);
    await place.activate(request, viewId, force, animate, payload);
    try {
      await place.tellShown();
    } finally {
      broadcast(this.changeEvent, { args: [viewId] });
    }
  }

  hideAllViews(): void {
    this.places.get(this.id)?.hideAll();
  }

  onViewChange(listener: (event: { args: [viewId: string] }) => void): Remover {
    return onBroadcast(this.changeEvent, listener);
  }

  private get changeEvent() {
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

  /** Registers a place that is on the page now. Returns a function that removes it. */
  attach(id: string, place: MultiViewState): () => void {
    const remove = this.places.add(id, place);
    return () => {
      remove();
      place.end();
    };
  }
}
