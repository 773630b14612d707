import { makeObservable, observableRef } from 'mobx';
import {
  type DrawerCloseRequest,
  type DrawerContext,
  type DrawerId,
  type DrawerLifecycle,
  DrawerManager,
  type DrawerTarget,
  type OpenDrawer,
} from '../drawers/drawers';
import { isQuiet } from '../errors/errors';
import { type FormIds, FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import type { VandrelMessage } from '../messages/messages';
import type { Place } from '../place/place';

/** Why a drawer is left: a press on the overlay, what else the area was asked, or the drawer's own word, such as "cancel". */
export type LeaveCause = 'overlay' | 'closeButton' | 'back' | 'escape' | 'stateChange' | (string & {});

/** One attempt to leave, as the drawer's reports get it. */
export interface DrawerLeave {
  /** Absent when neither the user nor the drawer gave one, as when another drawer comes over it. */
  cause?: LeaveCause;
  /** The drawers below close, too. */
  all: boolean;
  wasDirty: boolean;
}

export interface DrawerOptions<C = any> {
  /** Whose unsaved work is asked about: forms, and guards under names of their own. */
  forms?: FormIds;
  /** In place of the usual question. */
  message?: VandrelMessage;
  /** For a drawer that has to ask in its own way: rejects when the user stays. */
  askToLeave?(cause: LeaveCause | undefined): Promise<unknown>;
  /** Unsaved work that is on its way to the server is not reported as asked about. */
  isSaving?(): boolean;
  /** The question is about to show. */
  onAsked?(leave: DrawerLeave, context: C): void;
  onAnswered?(stays: boolean, context: C, leave: DrawerLeave): void;
  /** The drawer may go; there may have been nothing to ask. */
  onLeft?(leave: DrawerLeave, context: C): void;
}

/**
 * What most drawers need beside their own work: the context they were opened with, also after a return that brings none; why
 * they close; and the question about unsaved work with its reports. A controller holds one:
 *
 *     readonly drawer = new DrawerBase<BuyoutContext>({ forms: 'buyout', onAsked: ({ cause }) => this.tracker.asked(cause) });
 *     connect({ id }: Place) { void this.drawer.register(this, { id, init: this.init }); }
 *
 * A drawer that edits a record and saves it stands on `EditDrawer`, which does the rest as well.
 */
export class DrawerBase<C = any> {
  private readonly drawers = inject(DrawerManager);
  private readonly forms = inject(FormManager);
  context: C | undefined = undefined;
  private controller?: object;
  private cause?: LeaveCause;
  private all = false;
  private isCovering = false;

  constructor(private readonly options: DrawerOptions<C> = {}) {
    makeObservable(this, { context: observableRef });
  }

  /** For a drawer that only shows something: it is its own controller, `useController(() => new DrawerBase<StubContext>())`. */
  connect({ id }: Place): void {
    void this.register(this, { id });
  }

  /** Where the drawer is open. */
  get target(): DrawerTarget {
    return this.place?.target ?? 'appDrawer';
  }

  /**
   * The steps given take the place of those here, except that `context` is set before any of them. Coming back changes nothing: only
   * with another context the drawer begins anew, unless a `resume` takes what the drawer above has handed back.
   */
  register(controller: object, steps: DrawerLifecycle): Promise<void> {
    this.controller = controller;
    return this.drawers.registerDrawer(controller, {
      navigateCheck: () => this.mayLeave(),
      ...steps,
      init: (state, context, saved) => {
        this.context = context ?? this.context ?? (steps.pause ? undefined : saved);
        return steps.init?.(state, context, saved);
      },
      resume: (state, context, saved) => {
        if (steps.resume) return steps.resume(state, context, saved);
        if (context === undefined) return undefined;
        this.context = context;
        return steps.init?.(state, context, saved);
      },
      closeRequested: (request) => {
        this.hear(request);
        steps.closeRequested?.(request);
      },
    });
  }

  /** The check of the drawer, which it may also run itself, as before it shows the next person. */
  async mayLeave(): Promise<void> {
    // What this drawer lays over itself takes nothing from it. Once that is there, it may be left like any other.
    if (this.isCovering && this.isOnTop) return;
    const { forms = [], message, askToLeave, isSaving, onAsked, onAnswered, onLeft } = this.options;
    const leave: DrawerLeave = { cause: this.cause, all: this.all, wasDirty: this.forms.isDirty(forms) };
    const context = (this.context ?? {}) as C;
    if (this.forms.mustAsk(forms) && !isSaving?.()) onAsked?.(leave, context);
    try {
      await askToLeave?.(leave.cause);
      await this.forms.dirtyPrompt(forms, message);
    } catch (reason) {
      if (leave.wasDirty && isQuiet(reason)) onAnswered?.(true, context, leave);
      throw reason;
    } finally {
      this.cause = undefined;
      this.all = false;
    }
    if (leave.wasDirty) onAnswered?.(false, context, leave);
    onLeft?.(leave, context);
  }

  // The next three are often called when a service has answered. By then the user may have gone on to another drawer, perhaps of
  // the same kind: it is left alone.

  /** What its forms hold is saved. */
  setPristine(): void {
    if (this.place) for (const form of [this.options.forms ?? []].flat()) this.forms.setPristine(form);
  }
  /** Closes it, with the drawers below. */
  async close(cause?: LeaveCause): Promise<void> {
    if (!this.place) return;
    this.cause = cause;
    await this.drawers.closeDrawer(this.place.id, this.target);
  }
  /** Back to the drawer below, which gets the context. */
  async goBack(context?: unknown, cause: LeaveCause = 'back'): Promise<void> {
    if (!this.isOnTop) return;
    this.cause = cause;
    await this.drawers.popDrawer(this.target, { incomingDrawerContext: context });
  }

  /** Opens another drawer over it, which stays as it is. */
  async open<const I extends DrawerId>(id: I, context?: DrawerContext<I>): Promise<void> {
    this.isCovering = true;
    try {
      await this.drawers.pushDrawer(id, this.target, { incomingDrawerContext: context });
    } finally {
      this.isCovering = false;
    }
  }

  private get place(): OpenDrawer | undefined {
    return this.controller && this.drawers.drawerOf(this.controller);
  }
  private get isOnTop(): boolean {
    return this.place !== undefined && this.place === this.drawers.stacks[this.target].at(-1);
  }

  private hear({ all, payload: { requestedBy } }: DrawerCloseRequest) {
    this.cause = requestedBy === 'appDrawer' || requestedBy === 'listPanelDrawer' ? 'overlay' : requestedBy;
    this.all = all;
  }
}
