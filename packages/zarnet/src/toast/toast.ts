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
 * A brief message that goes away by itself, or when the user dismisses it. The element shows
 * nothing where it stands: whenever it is opened, a copy of it goes to the page's toast box, so it
 * may be removed or changed at once.
 *
 * @attr data-variant - affirmative or success after something worked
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
    this.follow();
  }

  async hide(): Promise<void> {
    this.open = false;
    this.follow();
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('open')) this.follow();
  }

  protected override render() {
    // Keeps the focus where the user is typing. A click on the close button doesn't take it, and
    // after a key press it returns.
    const stay = (event: Event) => event.preventDefault();
    const note = ({ relatedTarget }: FocusEvent) => {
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
      ><button type="button" part="dismiss" aria-label=${label} @mousedown=${stay} @focus=${note} @click=${dismiss}>${cross}</button>`;
  }

  /** Shows or closes the message to match `open`. */
  private follow() {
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
