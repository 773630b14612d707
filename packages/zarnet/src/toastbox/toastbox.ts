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

/** No toast stays longer, whatever delay it asks for. */
export const REMOVE_DELAY = 60_000;
export const HIDE_ANIMATION_DURATION = 800;

const dialogAround = (element: Element) => closest<ZrtDialog>(element, 'zrt-dialog');
export const isModal = (element: Element) => dialogAround(element)?.modal ?? false;
export const isOpen = (element: Element) => dialogAround(element)?.open ?? false;

/** What the giver of a toast holds of it. */
export interface ToastToken {
  /** Called once, when the toast is gone. */
  onClose(callback: () => void): void;
  /** Takes the toast away early; one that has not shown yet never will. */
  close(): void;
}

/**
 * The place of the page where toasts show, newest last, above open dialogs too. `zrt-toast` makes it when it is missing.
 *
 * @slot - copies of the toasts that show now
 */
@customElement('zrt-toastbox')
export class ZrtToastbox extends LitElement {
  static override styles = [elementStyles, toastboxStyles];

  override connectedCallback(): void {
    super.connectedCallback();
    // There before its first message: a screen reader reads only what is added to a region that it knows.
    setDefaultAttribute(this, 'role', 'status');
    setDefaultAttribute(this, 'aria-atomic', 'false');
    setDefaultAttribute(this, 'popover', 'manual');
    this.rise();
    document.addEventListener('zrtEventDialogShow', this.rise);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    document.removeEventListener('zrtEventDialogShow', this.rise);
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  /** Shows the element in the next frame for so many milliseconds. */
  async appendToast(toast: HTMLElement, delay: number): Promise<ToastToken> {
    let state: 'waiting' | 'shown' | 'gone' = 'waiting';
    let timer = 0;
    const callbacks: (() => void)[] = [];

    const leave = () => {
      state = 'gone';
      toast.remove();
      for (const callback of callbacks) {
        try {
          callback();
        } catch {
          // The others must hear of it too.
        }
      }
    };
    const close = () => {
      clearTimeout(timer);
      if (state === 'waiting') leave();
      if (state === 'gone' || toast.dataset['leaving']) return;
      toast.dataset['leaving'] = 'true';
      setTimeout(leave, HIDE_ANIMATION_DURATION);
    };

    // The user has read enough.
    toast.addEventListener('dismiss', close);
    runInNextFrame(() => {
      if (state === 'gone') return;
      state = 'shown';
      this.append(toast);
      this.rise();
      const active = activeElement();
      // It silences the box itself.
      if (active && isModal(active) && isOpen(active)) announce(toast.textContent.trim(), toast.lang);
      timer = window.setTimeout(close, Math.min(delay, REMOVE_DELAY));
    });
    return { close, onClose: (callback) => callbacks.push(callback) };
  }

  /** Above what was opened since. */
  private readonly rise = () => {
    // The page may have gone since the toast was asked for.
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
