import { ErrorHandler } from '@vandrel/framework/error-displays';
import { isQuiet } from '@vandrel/framework/errors';
import type { EventRecord } from '@vandrel/framework/eventing';
import type { HostedComponent } from '@vandrel/framework/hosted-component';
import { inject } from '@vandrel/framework/injector';
import {
  findOrFetchScreen,
  type LazyScreen,
  refuseUnavailable,
} from '@vandrel/framework/manifests';
import { type HelpPane, htmlregistry } from '@vandrel/framework/page';
import { placeOf } from '@vandrel/framework/place';
import { oneByOne } from '@vandrel/framework/queue';
import { OpenScreen } from '@vandrel/framework/screens';
import { delay, findKey, isEmptyObject } from 'es-toolkit';
import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { trackedPaneName, trackHelpClosed, trackHelpOpened, trackTop } from './analytics';
import { helpHomePaneId } from './help';

export const helpMessageArea = 'vandrel.app.landing.fab.container.controller';
/** How long the slide animation takes, in milliseconds. After that, the page adjusts its layout. */
const slideTime = 200;

/** `gaPayload` tells analytics how help was opened. */
export type ShowRequest = Partial<HelpPane> & { gaPayload?: Record<string, string> };
export class OpenPane extends OpenScreen {
  /** The micro-application in this pane, set by its view. */
  hosted?: HostedComponent;

  constructor(
    id: string,
    screen: LazyScreen,
    readonly entry: HelpPane,
    public context: unknown,
  ) {
    super(id, screen);
    makeObservable(this, { context: observableRef, changeContext: action });
  }

  changeContext(context: unknown): void {
    this.context = context;
  }
}

/** Returns the registry's own entry, because panes are compared by identity. */
function registered(requested: HelpPane): HelpPane {
  const entry = Object.values(htmlregistry.fabContexts).find(
    (one) => one.module === requested.module,
  );
  return entry ? Object.assign(entry, { context: requested.context }) : requested;
}

/**
 * The stack of help panes, of which only the top one is visible. It is kept when help is closed,
 * and when the application or company changes. Other code controls it by the events
 * `VANDREL_HELPCENTER_…`, which `help.ts` handles.
 */
export class HelpPanes {
  private readonly errors = inject(ErrorHandler);
  panes: readonly OpenPane[] = [];
  isOpen = false;
  isLoading = false;
  /** True while help is visible or slides in. */
  isVisible = false;
  private readonly queue = oneByOne();
  /** Counts calls of `show` and `hide`. Only the last one takes effect. */
  private callCount = 0;

  constructor() {
    makeObservable(this, {
      panes: observableRef,
      isOpen: observable,
      isLoading: observable,
      isVisible: observable,
    });
  }

  get topPane(): OpenPane | undefined {
    return this.panes.at(-1);
  }

  /**
   * Puts a pane on top of the stack. Resolves when its code is loaded, or when an error is shown.
   */
  load(entry: HelpPane): Promise<void> {
    return this.queue(async () => {
      try {
        await this.push(entry);
      } catch (error) {
        if (isQuiet(error)) throw error;
        this.errors.createErrorHandler(helpMessageArea)(error);
      }
    });
  }

  /**
   * Opens help. The pane in the argument is only used if the stack is empty. To show a certain
   * pane, call `load` first.
   */
  async show({ gaPayload, ...requested }: ShowRequest = {}): Promise<void> {
    const call = ++this.callCount;
    try {
      if (!this.topPane) {
        const entry = isEmptyObject(requested)
          ? htmlregistry.fabContexts[helpHomePaneId]
          : registered(requested as HelpPane);
        if (!entry) return;
        this.isLoading = true;
        await this.load(entry);
        if (call !== this.callCount) return;
      }
      trackTop(this.topPane);
      this.isOpen = true;
      trackHelpOpened(this.topPane, gaPayload);
      await delay(0);
      if (call === this.callCount) this.slideIn();
    } finally {
      // Keeps the loading state until help is visible. If it were hidden for a moment, the focus
      // couldn't be restored later.
      this.isLoading = false;
    }
    await this.adjustLayout();
  }

  async hide({ source, payload }: Partial<EventRecord<{ source?: string }>> = {}): Promise<void> {
    // Also cancels a `show` that is still loading.
    const call = ++this.callCount;
    this.isLoading = false;
    if (!this.topPane && !this.isOpen) return;
    if (this.topPane) trackHelpClosed(source, payload?.source);
    this.slideOut();
    await delay(0);
    if (call === this.callCount) this.isOpen = false;
    await this.adjustLayout();
  }

  /**
   * Closes the top pane, but never the home pane. With `reset`, help may be left without any pane.
   */
  async unload(payload?: { reset?: boolean }): Promise<void> {
    const { topPane } = this;
    if (!topPane || topPane.entry === htmlregistry.fabContexts[helpHomePaneId]) return;
    this.errors.hideErrorComponent(helpMessageArea);
    this.panes = this.panes.slice(0, -1);
    if (this.topPane) trackTop(this.topPane, { isBack: true });
    else if (payload?.reset) trackedPaneName.clear();
    else await this.show();
  }

  /** Removes all panes, so that the next user doesn't see them. */
  clear(): void {
    this.callCount += 1;
    this.slideOut();
    runInAction(() => Object.assign(this, { panes: [], isOpen: false, isLoading: false }));
    trackedPaneName.clear();
  }

  followCompany = (): void => {
    for (const pane of this.panes) pane.moveTo(placeOf(pane.id));
  };

  private async push(entry: HelpPane) {
    const { context } = entry;
    delete entry.context;
    if (this.topPane?.entry === entry) {
      if (context !== undefined) this.topPane.changeContext(context);
      return;
    }
    // The entry may be a copy, so it is compared by its module.
    const id =
      findKey(htmlregistry.fabContexts, ({ module }) => module === entry.module) ??
      entry.module.name;
    const screen =
      (await findOrFetchScreen('helpPanes', id)) ??
      (await findOrFetchScreen('helpPanes', entry.module.name));
    if (!screen) throw refuseUnavailable({ pane: id });
    if (screen.kind === 'page') await screen.load();
    this.errors.hideErrorComponent(helpMessageArea);
    this.panes = [...this.panes, new OpenPane(id, screen, entry, context)];
    trackTop(this.topPane);
  }

  private slideIn() {
    this.isVisible = true;
    document.body.classList.add('fab-container-open');
  }
  private slideOut() {
    this.isVisible = false;
    document.body.classList.remove('fab-container-open');
  }

  private async adjustLayout() {
    await delay(slideTime);
    window.dispatchEvent(new Event('resize'));
  }
}
