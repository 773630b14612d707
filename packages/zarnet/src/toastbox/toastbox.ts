import { html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { announce } from '../announcer/announcer';
import { setDefaultAttribute } from '../component-utils/attributes';
import { activeElement } from '../component-utils/focus';
import { closest } from '../component-utils/tree';
import type { ZrtDialog } from '../dialog/dialog';
import { elementStyles } from '../element-styles/element-styles';
import { runInNextFrame } from '../runtime/runtime';
import { toastboxStyles } from './toastbox.styles';

/** The longest time that a toast is shown, in milliseconds. */
export const REMOVE_DELAY = 60_000;
export const HIDE_ANIMATION_DURATION = 800;

const dialogAround = (element: Element) => closest<ZrtDialog>(element, 'zrt-dialog');
export const isModal = (element: Element) => dialogAround(element)?.modal ?? false;
export const isOpen = (element: Element) => dialogAround(element)?.open ?? false;

export interface ToastToken {
  onClose(callback: () => void): void;
  /** Removes the toast early. If it isn't shown yet, it won't be. */
  close(): void;
}

/**
 * The area of the page that shows the toasts, with the newest last. It is also above open dialogs.
 * `zrt-toast` creates it if it is missing.
 *
 * @slot - copies of the visible toasts
 */
@customElement('zrt-toastbox')
export class ZrtToastbox extends LitElement {
  static override styles = [elementStyles, toastboxStyles];

  override connectedCallback(): void {
    super.connectedCallback();
    // Sets the role before the first message, because screen readers only read text that is added
    // to a live region they already know.
    setDefaultAttribute(this, 'role', 'status');
    setDefaultAttribute(this, 'aria-atomic', 'false');
    setDefaultAttribute(this, 'popover', 'manual');
    this.moveToTop();
    document.addEventListener('zrtEventDialogShow', this.moveToTop);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    document.removeEventListener('zrtEventDialogShow', this.moveToTop);
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  /** Shows an element in the next frame. `delay` is in milliseconds. */
  async appendToast(toast: HTMLElement, delay: number): Promise<ToastToken> {
    let state: 'waiting' | 'shown' | 'gone' = 'waiting';
    let timer = 0;
    const callbacks: (() => void)[] = [];

    const remove = () => {
      state = 'gone';
      toast.remove();
      for (const callback of callbacks) {
        try {
          callback();
        } catch {
          // An error in one callback must not stop the others.
        }
      }
    };
    const close = () => {
      clearTimeout(timer);
      if (state === 'waiting') remove();
      if (state === 'gone' || toast.dataset['leaving']) return;
      toast.dataset['leaving'] = 'true';
      setTimeout(remove, HIDE_ANIMATION_DURATION);
    };

    // The user has closed the message.
    toast.addEventListener('dismiss', close);
    runInNextFrame(() => {
      if (state === 'gone') return;
      state = 'shown';
      this.append(toast);
      this.moveToTop();
      const active = activeElement();
      // Announces the text separately, because screen readers ignore the toast box while a modal
      // dialog is open.
      if (active && isModal(active) && isOpen(active))
        announce(toast.textContent.trim(), toast.lang);
      timer = window.setTimeout(close, Math.min(delay, REMOVE_DELAY));
    });
    return { close, onClose: (callback) => callbacks.push(callback) };
  }

  /** Moves the toast box above dialogs that were opened later. */
  private readonly moveToTop = () => {
    // The toast box may have been removed in the meantime.
    if (!this.isConnected) return;
    if (this.matches(':popover-open')) this.hidePopover();
    this.showPopover();
  };
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-toastbox': ZrtToastbox;
  }
}
