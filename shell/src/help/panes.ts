import { ErrorHandler } from '@vandrel/framework/error-displays';
import { isQuiet } from '@vandrel/framework/errors';
import type { EventRecord } from '@vandrel/framework/eventing';
import type { HostedComponent } from '@vandrel/framework/hosted-component';
import { inject } from '@vandrel/framework/injector';
import { findOrFetchScreen, type LazyScreen, refuseUnavailable } from '@vandrel/framework/manifests';
import { type HelpPane, htmlregistry } from '@vandrel/framework/page';
import { placeOf } from '@vandrel/framework/place';
import { oneByOne } from '@vandrel/framework/queue';
import { OpenScreen } from '@vandrel/framework/screens';
import { delay, findKey, isEmptyObject } from 'es-toolkit';
import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { trackedPaneName, trackHelpClosed, trackHelpOpened, trackTop } from './analytics';
import { helpHomePaneId } from './help';

/** Says what could not be opened. */
export const helpMessageArea = 'vandrel.app.landing.fab.container.controller';
/** In milliseconds, until help has slid in or out, and the page beside it can lay itself out. */
const slideTime = 200;

/** With how it came to be opened, for the reports. */
export type ShowRequest = Partial<HelpPane> & { gaPayload?: Record<string, string> };
/** Of one pane on the stack. */
export class OpenPane extends OpenScreen {
  /** Set by its view once a component micro-application runs in it. */
  hosted?: HostedComponent;

  constructor(
    id: string,
    screen: LazyScreen,
    /** By which it is known again. */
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

/** The registry's own entry, by which a pane is known again. */
function registered(asked: HelpPane): HelpPane {
  const entry = Object.values(htmlregistry.fabContexts).find((one) => one.module === asked.module);
  return entry ? Object.assign(entry, { context: asked.context }) : asked;
}

/**
 * The stack of help's panes, of which the top one shows. It stays when help is closed, and when another page or company comes.
 * Whoever wants something of it announces one of the topics `VANDREL_HELPCENTER_…`; `help.ts` hears them.
 */
export class HelpPanes {
  private readonly errors = inject(ErrorHandler);
  panes: readonly OpenPane[] = [];
  isOpen = false;
  /** Help has been asked for, and its first pane is on its way. */
  isLoading = false;
  /** It slides in, or is there. */
  isVisible = false;
  private readonly queue = oneByOne();
  /** Of showing and hiding the last counts. */
  private turn = 0;

  constructor() {
    makeObservable(this, { panes: observableRef, isOpen: observable, isLoading: observable, isVisible: observable });
  }

  get topPane(): OpenPane | undefined {
    return this.panes.at(-1);
  }

  /** Puts a pane on top. Settles when its code is there, or its failure has been told. */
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

  /** Its pane counts only where there is none yet: who wants a certain one on top loads that before. */
  async show({ gaPayload, ...asked }: ShowRequest = {}): Promise<void> {
    const turn = ++this.turn;
    try {
      if (!this.topPane) {
        const entry = isEmptyObject(asked) ? htmlregistry.fabContexts[helpHomePaneId] : registered(asked as HelpPane);
        if (!entry) return;
        this.isLoading = true;
        await this.load(entry);
        if (turn !== this.turn) return;
      }
      trackTop(this.topPane);
      this.isOpen = true;
      trackHelpOpened(this.topPane, gaPayload);
      await delay(0);
      if (turn === this.turn) this.slide(true);
    } finally {
      // Not before it is there: out of sight for a moment, it would forget who had the focus.
      this.isLoading = false;
    }
    await this.settle();
  }

  async hide({ source, payload }: Partial<EventRecord<{ source?: string }>> = {}): Promise<void> {
    // Also of one that is only coming.
    const turn = ++this.turn;
    this.isLoading = false;
    if (!this.topPane && !this.isOpen) return;
    if (this.topPane) trackHelpClosed(source, payload?.source);
    this.slide(false);
    await delay(0);
    if (turn === this.turn) this.isOpen = false;
    await this.settle();
  }

  /** Goes back from the top pane, but never from the home pane. `reset`: it may have been the last. */
  async unload(payload?: { reset?: boolean }): Promise<void> {
    const { topPane } = this;
    if (!topPane || topPane.entry === htmlregistry.fabContexts[helpHomePaneId]) return;
    this.errors.hideErrorComponent(helpMessageArea);
    this.panes = this.panes.slice(0, -1);
    if (this.topPane) trackTop(this.topPane, true);
    else if (payload?.reset) trackedPaneName.clear();
    else await this.show();
  }

  /** Nothing of one user is there for the next. */
  clear(): void {
    this.turn += 1;
    this.slide(false);
    runInAction(() => Object.assign(this, { panes: [], isOpen: false, isLoading: false }));
    trackedPaneName.clear();
  }

  /** What a pane shows is about the company that the user has turned to. */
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
    // A copy of an entry is that pane, too.
    const id = findKey(htmlregistry.fabContexts, ({ module }) => module === entry.module) ?? entry.module.name;
    const screen = (await findOrFetchScreen('helpPanes', id)) ?? (await findOrFetchScreen('helpPanes', entry.module.name));
    if (!screen) throw refuseUnavailable({ pane: id });
    if (screen.kind === 'page') await screen.load();
    this.errors.hideErrorComponent(helpMessageArea);
    this.panes = [...this.panes, new OpenPane(id, screen, entry, context)];
    trackTop(this.topPane);
  }

  private slide(isIn: boolean) {
    this.isVisible = isIn;
    document.body.classList.toggle('fab-container-open', isIn);
  }

  private async settle() {
    await delay(slideTime);
    window.dispatchEvent(new Event('resize'));
  }
}
