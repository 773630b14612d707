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

/**
 * The result of a dialog. Compare `value` with the expected one instead of testing whether it is
 * set: the close button returns "$closeButton".
 */
export interface DialogAnswer<V = string> {
  value?: V;
}

export interface DialogProps<D = any, V = any> {
  /** The same object as in the definition, not a copy. */
  data: D;
  /** Closes the dialog with a result. */
  hide(value?: V): void;
  /** Closes the dialog without a result. Callers of `show` get `reason` as a rejection. */
  cancel(reason?: unknown): void;
  /**
   * Closes the dialog like its close button and Escape do: if there are unsaved changes, the user
   * is asked first.
   */
  leave(): void;
  /**
   * Prevents the user from closing the dialog, for example while a signature is being saved. With
   * "free", the user can close it at once without a question, and saving continues.
   */
  hold(held: boolean | 'free'): void;
}

export interface DialogDefinition<D = any> {
  view: ComponentType<DialogProps<D>>;
  data?: D;
  /** The id by which tests and automation find the dialog. */
  name?: string;
  appendClassName?: string;
  /** The colour of the dialog's upper edge. */
  variant?: 'info' | 'warning' | 'danger';
  /** Removes the space around the view. */
  plain?: boolean;
  /** In pixels. The dialog is narrower if the screen is. */
  width?: number;
  /** Shows a close button. Its result is "$closeButton". */
  showClose?: boolean;
  /** The id by which tests and automation find the close button. */
  closeId?: string;
  closeByEscape?: boolean;
  /** The user can close the dialog with a click outside it. */
  closeByDocument?: boolean;
  /**
   * The dialog is about the user, not about the current screen. It stays open when the user leaves
   * the screen.
   */
  isForPage?: boolean;
  /** Prevents the page behind the dialog from scrolling. The default is true. */
  lockScroll?: boolean;
}

export interface DialogHandle<V> {
  /** Resolves when the dialog is closed. Never rejects. */
  closePromise: Promise<DialogAnswer<V>>;
  close(value?: V): void;
}

export type DialogEnding = {
  by: 'choice' | 'closeButton' | 'dismissal';
  value?: any;
  reason?: unknown;
};

export interface OpenDialog {
  readonly key: number;
  readonly definition: DialogDefinition;
  end(ending: DialogEnding): void;
}

/**
 * Opens all dialogs of the portal. They lie above the page, its drawers and one another. A dialog
 * closes when the user leaves the screen that opened it, unless it has `isForPage`.
 */
export class IVandrelDialogService {
  static readonly registeredName = 'IVandrelDialogService';
  /** The open dialogs, the lowest first. */
  dialogs: readonly OpenDialog[] = [];
  private host: HTMLElement | undefined;
  private count = 0;

  constructor() {
    makeObservable(this, { dialogs: observableRef });
    // Added before the first dialog is drawn, because the heading of a dialog is also its
    // accessible name.
    inject(LocaleService).addTranslationPath(frameworkTexts);
    // Dialogs that the state change itself opens, for example to ask a question, stay open.
    let former: readonly OpenDialog[] = [];
    const execute = () => {
      former = this.dialogs;
    };
    const success = () => this.closeDialogsOfScreen(former);
    inject(GlobalStateService).registerStateChangeHandler(stateKeys, { execute, success }, 0);
  }

  /** Closes the dialogs of a screen that the user leaves. */
  closeDialogsOfScreen(left = this.dialogs): void {
    for (const dialog of left) if (!dialog.definition.isForPage) dialog.end({ by: 'dismissal' });
  }

  open<V = any>(definition: DialogDefinition): DialogHandle<V> {
    const { ended, dialog } = this.addDialog(definition);
    return {
      closePromise: ended.then(({ by, value }) => ({
        value: by === 'closeButton' ? '$closeButton' : value,
      })),
      close: (value) => dialog.end({ by: 'choice', value }),
    };
  }

  /**
   * Opens a dialog, and resolves with the result from its view. Rejects if the dialog is closed in
   * any other way.
   */
  async show<V = any>(definition: DialogDefinition): Promise<V> {
    const {
      by,
      value,
      reason = new UserCancellationError('The dialog was closed without an answer.'),
    } = await this.addDialog(definition).ended;
    if (by !== 'choice') throw reason;
    return value;
  }

  /**
   * Opens the standard dialog with a text and a button for each answer. Its result is the id of the
   * chosen action.
   */
  ask(
    question: Question,
    definition: Omit<DialogDefinition, 'view' | 'data'> = {},
  ): DialogHandle<string> {
    return this.open({ ...definition, view: QuestionView, data: question });
  }

  private addDialog(definition: DialogDefinition) {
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

  /**
   * Adds the dialogs to the application, or to the page while the sign-in covers the application.
   * The element isn't moved while dialogs are open, because that would close them.
   */
  private mount() {
    const place =
      document.querySelector('body:not(.login-visible) zrt-focus-manager') ?? document.body;
    const { host } = this;
    if (host?.isConnected) {
      if (host.parentElement !== place && this.dialogs.length === 0) place.append(host);
      return;
    }
    this.host = document.createElement('div');
    place.append(this.host);
    const root = createRoot(this.host);
    // Rendered at once, so that the first dialog also appears before everything else that a busy
    // page still has to draw.
    queueMicrotask(() =>
      flushSync(() => root.render(createElement(DialogArea, { service: this }))),
    );
  }
}

/**
 * Opens a view as a dialog that Escape closes as well. Resolves with the value that the view passes
 * to `hide`, or with undefined if the user closes the dialog:
 *
 *     const days = await openDialog(DaysDialog, shift, { width: 480 });
 */
export async function openDialog<D, V>(
  view: ComponentType<DialogProps<D, V>>,
  data: NoInfer<D>,
  look?: Omit<DialogDefinition, 'view' | 'data'>,
): Promise<V | undefined> {
  const { value } = await inject(IVandrelDialogService).open({
    closeByEscape: true,
    ...look,
    view,
    data,
  }).closePromise;
  return value === '$closeButton' ? undefined : value;
}
