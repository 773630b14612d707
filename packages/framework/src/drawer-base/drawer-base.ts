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

/**
 * Why a drawer is left: the control that the user pressed, a state change, or a cause that the
 * drawer itself gives, such as "cancel".
 */
export type LeaveCause =
  'overlay' | 'closeButton' | 'back' | 'escape' | 'stateChange' | (string & {});

/** One attempt to leave a drawer, as its analytics callbacks get it. */
export interface DrawerLeave {
  /**
   * Missing if neither the user nor the drawer gave a cause, for example when another drawer covers
   * this one.
   */
  cause?: LeaveCause;
  /** Whether the drawers below close, too. */
  all: boolean;
  wasDirty: boolean;
}

export interface DrawerOptions<C = any> {
  /** The ids of the forms and guards with unsaved changes that the user has to be asked about. */
  forms?: FormIds;
  /** Replaces the default question about unsaved changes. */
  message?: VandrelMessage;
  /** Asks the drawer's own question before it closes. Rejects if the user stays. */
  askToLeave?(cause: LeaveCause | undefined): Promise<unknown>;
  /** Returns whether the changes are being saved. `onLeaveQuestion` isn't called then. */
  isSaving?(): boolean;
  /** Called before the question about unsaved changes appears. */
  onLeaveQuestion?(leave: DrawerLeave, context: C): void;
  onLeaveAnswer?(stays: boolean, context: C, leave: DrawerLeave): void;
  /** Called when the drawer may be left, even if there was nothing to ask. */
  onLeave?(leave: DrawerLeave, context: C): void;
}

/**
 * The common part of most drawers: the context with which the drawer was opened, the cause for
 * which it closes, and the question about unsaved changes with its analytics. The context is kept
 * when the user comes back from another drawer. A controller contains one:
 *
 *     readonly drawer = new DrawerBase<BuyoutContext>({ forms: 'buyout', onLeaveQuestion: ({ cause }) => this.tracker.asked(cause) });
 *     connect({ id }: Place) { void this.drawer.register(this, { id, init: this.init }); }
 *
 * For a drawer that edits and saves a record, use `EditDrawer`, which does the rest as well.
 */
export class DrawerBase<C = any> {
  private readonly drawers = inject(DrawerManager);
  private readonly forms = inject(FormManager);
  context: C | undefined = undefined;
  private controller?: object;
  private cause?: LeaveCause;
  private closesAll = false;
  private isCovering = false;

  constructor(private readonly options: DrawerOptions<C> = {}) {
    makeObservable(this, { context: observableRef });
  }

  /**
   * Registers the drawer. A drawer that only shows data can use this class as its controller:
   * `useController(() => new DrawerBase<StubContext>())`.
   */
  connect({ id }: Place): void {
    void this.register(this, { id });
  }

  /** The area in which the drawer is open. */
  get target(): DrawerTarget {
    return this.openDrawer?.target ?? 'appDrawer';
  }

  /**
   * Registers the drawer. `steps` replace the default ones, and `context` is set before `init`
   * runs. When the drawer above closes, `resume` runs. Without a `resume`, `init` runs again, but
   * only if that drawer has passed a new context.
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
        this.rememberCause(request);
        steps.closeRequested?.(request);
      },
    });
  }

  /**
   * Asks whether the drawer may be left. The drawer may also call this itself, for example before
   * it shows the next person.
   */
  async mayLeave(): Promise<void> {
    // Opening another drawer above this one loses no changes. Once that drawer is open, the usual
    // check applies.
    if (this.isCovering && this.isOnTop) return;
    const {
      forms = [],
      message,
      askToLeave,
      isSaving,
      onLeaveQuestion,
      onLeaveAnswer,
      onLeave,
    } = this.options;
    const leave: DrawerLeave = {
      cause: this.cause,
      all: this.closesAll,
      wasDirty: this.forms.isDirty(forms),
    };
    const context = (this.context ?? {}) as C;
    if (this.forms.mustAsk(forms) && !isSaving?.()) onLeaveQuestion?.(leave, context);
    try {
      await askToLeave?.(leave.cause);
      await this.forms.dirtyPrompt(forms, message);
    } catch (reason) {
      if (leave.wasDirty && isQuiet(reason)) onLeaveAnswer?.(true, context, leave);
      throw reason;
    } finally {
      this.cause = undefined;
      this.closesAll = false;
    }
    if (leave.wasDirty) onLeaveAnswer?.(false, context, leave);
    onLeave?.(leave, context);
  }

  // The next three methods are often called after a response. By then the user may have opened
  // another drawer, perhaps of the same kind. That drawer isn't affected.

  /** Marks the changes in the drawer's forms as saved. */
  setPristine(): void {
    if (this.openDrawer)
      for (const form of [this.options.forms ?? []].flat()) this.forms.setPristine(form);
  }
  /** Closes the drawer and all others in its area. */
  async close(cause?: LeaveCause): Promise<void> {
    if (!this.openDrawer) return;
    this.cause = cause;
    await this.drawers.closeDrawer(this.openDrawer.id, this.target);
  }
  /** Closes the drawer, and passes the context to the one below. */
  async goBack(context?: unknown, cause: LeaveCause = 'back'): Promise<void> {
    if (!this.isOnTop) return;
    this.cause = cause;
    await this.drawers.popDrawer(this.target, { incomingDrawerContext: context });
  }

  /** Opens another drawer above this one, which stays open. */
  async open<const I extends DrawerId>(id: I, context?: DrawerContext<I>): Promise<void> {
    this.isCovering = true;
    try {
      await this.drawers.pushDrawer(id, this.target, { incomingDrawerContext: context });
    } finally {
      this.isCovering = false;
    }
  }

  private get openDrawer(): OpenDrawer | undefined {
    return this.controller && this.drawers.drawerOf(this.controller);
  }
  private get isOnTop(): boolean {
    return (
      this.openDrawer !== undefined && this.openDrawer === this.drawers.stacks[this.target].at(-1)
    );
  }

  private rememberCause({ all, payload: { requestedBy } }: DrawerCloseRequest) {
    this.cause =
      requestedBy === 'appDrawer' || requestedBy === 'listPanelDrawer' ? 'overlay' : requestedBy;
    this.closesAll = all;
  }
}
