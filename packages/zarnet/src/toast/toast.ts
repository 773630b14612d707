import { css, html, LitElement, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { CrossGlyph, glyph } from '../glyphs/glyphs';
import { ElementTexts, getLocale } from '../locale-utils/locale-utils';
import '../toastbox/toastbox';
import type { ToastToken, ZrtToastbox } from '../toastbox/toastbox';

export const HIDE_DELAY = 6000;
export const DEFAULT_TOASTBOX_ID = 'toastbox';

const texts = {
  en: { dismiss: 'Dismiss' },
  es: { dismiss: 'Descartar' },
};

/**
 * A short message that disappears by itself, or when the user closes it. The element itself is
 * invisible. When it opens, a copy of it is shown in the page's toast box. The element can then be
 * removed or changed immediately.
 *
 * @attr data-variant - affirmative or success after a successful action
 * @slot - the message: text, or a glyph and text
 */
@customElement('zrt-toast')
export class ZrtToast extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: none;
      }

      button {
        display: grid;
        flex: none;
        place-items: center;
        width: 28px;
        height: 28px;
        margin-block: -4px;
        margin-inline: auto -8px;
        padding: 0;
        border: 0;
        border-radius: var(--zrt-radius);
        background: none;
        color: inherit;
        cursor: pointer;
      }

      button [zrt-glyph] {
        width: 16px;
        height: 16px;
      }
    `,
  ];

  @property({ type: Boolean }) open = false;
  /** How long the message is shown, in milliseconds. */
  @property({ type: Number, attribute: 'hide-delay' }) hideDelay = HIDE_DELAY;

  /** The text from `show`. It is stored here, because the element's children belong to the view. */
  private text?: string;
  private token?: Promise<ToastToken>;
  /** The element that had the focus before the close button. */
  private origin?: HTMLElement | null;
  private readonly texts = new ElementTexts(this, texts);

  /**
   * Shows a text. Without one, it shows the last message again. A message that is still visible is
   * replaced.
   */
  async show(text?: string): Promise<void> {
    // Doesn't wait for the old message to close. If `show` is called twice, only the latter message
    // stays.
    void this.hide();
    if (text !== undefined) this.text = text;
    this.open = true;
    this.showOrClose();
  }

  async hide(): Promise<void> {
    this.open = false;
    this.showOrClose();
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('open')) this.showOrClose();
  }

  protected override render() {
    // Keeps the focus where the user is typing. A click on the close button doesn't take it, and
    // after a key press it returns.
    const keepFocus = (event: Event) => event.preventDefault();
    const rememberOrigin = ({ relatedTarget }: FocusEvent) => {
      this.origin = relatedTarget as HTMLElement | null;
    };
    const dismiss = () => {
      if (this.matches(':focus-within')) this.origin?.focus();
      this.dispatchEvent(new Event('dismiss'));
    };
    const label = this.texts.current.dismiss;
    const cross = glyph(CrossGlyph);
    // There must be no spaces between the tags, because they would become part of the message.
    return html`<slot></slot
      ><button type="button" part="dismiss" aria-label=${label} @mousedown=${keepFocus} @focus=${rememberOrigin} @click=${dismiss}>${cross}</button>`;
  }

  /** Shows or closes the message to match `open`. */
  private showOrClose() {
    if (this.open === Boolean(this.token)) return;
    if (!this.open) {
      // Also closes a message that is still being added.
      void this.token?.then((token) => token.close());
      this.token = undefined;
      return;
    }
    const token = toastbox().appendToast(this.copy(), this.hideDelay);
    this.token = token;
    void token.then(({ onClose }) =>
      onClose(() => {
        // Ignores the end of a message that was already replaced.
        if (this.token === token) this.open = false;
      }),
    );
  }

  private copy() {
    const copy = this.cloneNode(true) as ZrtToast;
    copy.open = false;
    for (const name of ['open', 'id', 'slot']) copy.removeAttribute(name);
    // A message that isn't in the page has no language of its own, and uses the language of the
    // page.
    if (this.isConnected) copy.lang ||= getLocale(this);
    if (this.text !== undefined) copy.textContent = this.text;
    return copy;
  }
}

function toastbox(): ZrtToastbox {
  const found = document.getElementById(DEFAULT_TOASTBOX_ID) as ZrtToastbox | null;
  if (found) return found;
  const box = Object.assign(document.createElement('zrt-toastbox'), { id: DEFAULT_TOASTBOX_ID });
  document.body.prepend(box);
  return box;
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-toast': ZrtToast;
  }
}
