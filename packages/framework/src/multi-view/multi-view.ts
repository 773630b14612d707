import { makeObservable, observable, observableRef, runInAction, when } from 'mobx';
import { IllegalArgumentError, UserCancellationError } from '../errors/errors';
import { broadcast, onBroadcast } from '../eventing/eventing';
import { consent } from '../forms/forms';
import { type GlobalState, GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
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

/** Several views in one place, of which one shows; those that have been shown live on while they are hidden. */
export class MultiView {
  showing: Showing | undefined = undefined;
  /** What each view was last shown with. */
  readonly payloads = observable.map<string, any>([], { deep: false });

  /** A wizard, which knows its steps, sets this and the next. */
  hasNextView: () => boolean = () => false;
  previousView = async (force?: boolean): Promise<void> => {
    if (this.former) await this.setActiveView(this.former, force);
  };

  private viewIds: readonly string[] | undefined = undefined;
  private readonly controllers = new Map<string, Set<ViewController>>();
  private former?: string;
  private requests = 0;

  constructor(private readonly id: string) {
    makeObservable<this, 'viewIds'>(this, { showing: observableRef, viewIds: observableRef });
  }

  /**
   * Resolves once the view is on the page and its `afterShow` has settled; waits for the views, if they are still to come.
   * Rejects quietly when the present view stays, or when another one was asked for meanwhile.
   */
  async setActiveView(viewId: string, force = false, animate = true, payload?: any): Promise<void> {
    this.requests += 1;
    const request = this.requests;
    await when(() => this.viewIds !== undefined);
    if (!this.viewIds?.includes(viewId)) throw new IllegalArgumentError(`${this.id} has no view ${viewId}.`, { view: viewId });
    if (request === this.requests && !force) for (const controller of this.current()) await consent(() => controller.canHide?.());
    this.insistOn(request);
    await this.show(viewId, animate, payload);
    this.insistOn(request);
    try {
      await Promise.all(this.current().map((controller) => controller.afterShow?.()));
    } finally {
      broadcast(this.changed, { args: [viewId] });
    }
  }

  hideAllViews(): void {
    this.requests += 1;
    this.hide();
  }

  onViewChange(listener: (event: { args: [viewId: string] }) => void): Remover {
    return onBroadcast(this.changed, listener);
  }

  /** For the place on the page: the views that stand there, or none when it goes. */
  offer(viewIds: readonly string[] | undefined): void {
    if (!viewIds) this.hideAllViews();
    runInAction(() => {
      this.viewIds = viewIds;
      if (!viewIds) this.payloads.clear();
    });
  }

  register(viewId: string, controller: ViewController): Remover {
    const all = this.controllers.get(viewId) ?? new Set();
    this.controllers.set(viewId, all.add(controller));
    return remover(() => {
      if (this.showing?.viewId === viewId) this.tellHidden(controller);
      all.delete(controller);
    });
  }

  private get changed() {
    return `MultiView.changed ${this.id}`;
  }

  private insistOn(request: number) {
    if (request !== this.requests) throw new UserCancellationError('Another view was asked for.');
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
    runInAction(() => {
      this.showing = undefined;
    });
  }

  /** The view has gone, whatever goes wrong here. */
  private tellHidden(controller: ViewController) {
    void tracked(async () => {
      await controller.afterHide?.();
      await controller.unload?.(inject(GlobalStateService).getState());
    });
  }
}

export class MultiViewManager {
  static readonly registeredName = 'MultiViewManager';
  private readonly multiViews = new Map<string, MultiView>();

  /** Can be asked for before it is on the page. */
  getMultiView(id: string): MultiView {
    const multiView = this.multiViews.get(id) ?? new MultiView(id);
    this.multiViews.set(id, multiView);
    return multiView;
  }
}
