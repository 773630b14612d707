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
 * A brief message that goes away by itself, or when the user dismisses it. The element shows nothing where it stands: whenever it
 * is opened, a copy of it goes to the page's toast box, so it may be removed or changed at once.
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

  /** True until its message is gone. */
  @property({ type: Boolean }) open = false;
  /** How long the message shows, in milliseconds. */
  @property({ type: Number, attribute: 'hide-delay' }) hideDelay = HIDE_DELAY;

  /** Given to `show`; the element's own children belong to whoever draws it. */
  private text?: string;
  private token?: Promise<ToastToken>;
  private origin?: HTMLElement | null;
  private readonly texts = new ElementTexts(this, texts);

  /** Shows the text, or without one the same message again; an earlier copy goes away. */
  async show(text?: string): Promise<void> {
    // Without waiting: of two messages at once the latter counts.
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
    // Whoever was typing goes on: a press takes no focus, and after a key it goes back to where it came from.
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
    // Nothing belongs to the message but its own words, not even a space.
    return html`<slot></slot
      ><button type="button" part="dismiss" aria-label=${label} @mousedown=${stay} @focus=${note} @click=${dismiss}>${cross}</button>`;
  }

  /** Brings the toast box in line with `open`. */
  private follow() {
    if (this.open === Boolean(this.token)) return;
    if (!this.open) {
      // Also when the box has not answered yet.
      void this.token?.then((token) => token.close());
      this.token = undefined;
      return;
    }
    const token = toastbox().appendToast(this.copy(), this.hideDelay);
    this.token = token;
    void token.then(({ onClose }) =>
      onClose(() => {
        // Not the end of a message that the next one has replaced.
        if (this.token === token) this.open = false;
      }),
    );
  }

  private copy() {
    const copy = this.cloneNode(true) as ZrtToast;
    copy.open = false;
    for (const name of ['open', 'id', 'slot']) copy.removeAttribute(name);
    // One that stands nowhere speaks as the page does.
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
