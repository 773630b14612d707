import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { makeObservable, observableRef } from 'mobx';
import { type ComponentType, createElement } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { UserCancellationError } from '../errors/errors';
import { GlobalStateService, stateKeys } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { frameworkTexts } from '../texts/texts';
import { DialogArea } from './dialog-area';
import { type Question, QuestionView } from './question';

/** How a dialog was left. Callers compare the value, they don't test for truth. */
export interface DialogAnswer<V = string> {
  value?: V;
}

/** What the view of a dialog is given. */
export interface DialogProps<D = any, V = any> {
  /** The very object of the definition. */
  data: D;
  /** Closes it with an answer. */
  hide(value?: V): void;
  /** Closes it without one. Whoever used `show` gets the reason as a rejection. */
  cancel(reason?: unknown): void;
  /** The same once the user has agreed to lose what they have entered, as its cross and Escape do. */
  leave(): void;
  /**
   * While something must not be interrupted, such as a signature: neither its cross nor Escape closes it, nor a press outside. With
   * "free" they close it at once, and what it is saving goes on.
   */
  hold(held: boolean | 'free'): void;
}

export interface DialogDefinition<D = any> {
  view: ComponentType<DialogProps<D>>;
  data?: D;
  /** For tests and automation. */
  name?: string;
  appendClassName?: string;
  /** The accent of its upper edge. */
  variant?: 'info' | 'warning' | 'danger';
  /** The view reaches the edges; else there is space around it. */
  plain?: boolean;
  /** In pixels, as far as the screen has them. */
  width?: number;
  /** Draws a cross, which answers "$closeButton". */
  showClose?: boolean;
  /** For tests and automation: its cross. */
  closeId?: string;
  closeByEscape?: boolean;
  /** By a press outside. */
  closeByDocument?: boolean;
  /** About the user, not about the screen: it stays when that changes. */
  isForPage?: boolean;
  /** The page behind it doesn't scroll, unless this is false. */
  lockScroll?: boolean;
}

export interface DialogHandle<V> {
  /** Never rejects. */
  closePromise: Promise<DialogAnswer<V>>;
  close(value?: V): void;
}

export type DialogEnding = { by: 'choice' | 'closeButton' | 'dismissal'; value?: any; reason?: unknown };

/** A dialog on the page, as it is drawn. */
export interface OpenDialog {
  readonly key: number;
  readonly definition: DialogDefinition;
  end(ending: DialogEnding): void;
}

/** The one engine of dialogs. They lie over the page, its drawers and one another, and last no longer than the screen that opened them, unless they are for the page. */
export class IVandrelDialogService {
  static readonly registeredName = 'IVandrelDialogService';
  /** From the bottom up. */
  dialogs: readonly OpenDialog[] = [];
  private host: HTMLElement | undefined;
  private count = 0;

  constructor() {
    makeObservable(this, { dialogs: observableRef });
    // Before the first is drawn: its heading names it.
    inject(LocaleService).addTranslationPath(frameworkTexts);
    // Those that the change itself opens, to ask something, are not concerned.
    let former: readonly OpenDialog[] = [];
    const execute = () => {
      former = this.dialogs;
    };
    const success = () => this.leave(former);
    inject(GlobalStateService).registerStateChangeHandler(stateKeys, { execute, success }, 0);
  }

  /** Ends those of a screen that is left. */
  leave(left = this.dialogs): void {
    for (const dialog of left) if (!dialog.definition.isForPage) dialog.end({ by: 'dismissal' });
  }

  open<V = any>(definition: DialogDefinition): DialogHandle<V> {
    const { ended, dialog } = this.raise(definition);
    return {
      closePromise: ended.then(({ by, value }) => ({ value: by === 'closeButton' ? '$closeButton' : value })),
      close: (value) => dialog.end({ by: 'choice', value }),
    };
  }

  /** Resolves with what the view hides it with; any other way out is a refusal, and rejects. */
  async show<V = any>(definition: DialogDefinition): Promise<V> {
    const {
      by,
      value,
      reason = new UserCancellationError('The dialog was closed without an answer.'),
    } = await this.raise(definition).ended;
    if (by !== 'choice') throw reason;
    return value;
  }

  /** The usual dialog: a few words and the answers to them. Gives the id of the chosen one. */
  ask(question: Question, definition: Omit<DialogDefinition, 'view' | 'data'> = {}): DialogHandle<string> {
    return this.open({ ...definition, view: QuestionView, data: question });
  }

  private raise(definition: DialogDefinition) {
    const { promise: ended, resolve } = promiseWithResolvers<DialogEnding>();
    this.count += 1;
    const dialog: OpenDialog = {
      key: this.count,
      definition,
      end: (ending) => {
        this.dialogs = this.dialogs.filter((other) => other !== dialog);
        resolve(ending);
      },
    };
    this.mount();
    this.dialogs = [...this.dialogs, dialog];
    return { ended, dialog };
  }

  /** In the application, but not while the sign-in hides it. Moved with open dialogs in it, these would close. */
  private mount() {
    const place = document.querySelector('body:not(.login-visible) zrt-focus-manager') ?? document.body;
    const { host } = this;
    if (host?.isConnected) {
      if (host.parentElement !== place && this.dialogs.length === 0) place.append(host);
      return;
    }
    this.host = document.createElement('div');
    place.append(this.host);
    const root = createRoot(this.host);
    // The first one, too, comes before whatever else a busy page still has to draw.
    queueMicrotask(() => flushSync(() => root.render(createElement(DialogArea, { service: this }))));
  }
}

/**
 * Opens a view as a dialog, which Escape closes, too. Resolves with what the view hides it with, and with nothing where somebody leaves it:
 *
 *     const days = await openDialog(DaysDialog, shift, { width: 480 });
 */
export async function openDialog<D, V>(
  view: ComponentType<DialogProps<D, V>>,
  data: NoInfer<D>,
  look?: Omit<DialogDefinition, 'view' | 'data'>,
): Promise<V | undefined> {
  const { value } = await inject(IVandrelDialogService).open({ closeByEscape: true, ...look, view, data }).closePromise;
  return value === '$closeButton' ? undefined : value;
}
