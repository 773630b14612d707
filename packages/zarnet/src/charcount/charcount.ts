import { css, html, LitElement, type PropertyValues } from 'lit';
import { customElement, property, state } from 'lit/decorators.js';
import { followValue } from '../component-utils/form-values';
import { closest } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';
import { ElementTexts } from '../locale-utils/locale-utils';

const texts = {
  en: { messages: { characters: 'characters', words: 'words', remaining: 'remaining' } },
  es: { messages: { characters: 'caracteres', words: 'palabras', remaining: 'restantes' } },
};

type TextControl = HTMLInputElement | HTMLTextAreaElement;

const closestTextInput = (element: Element) =>
  closest(element, 'zrt-input-container, zrt-form-field')?.querySelector<TextControl>(
    'input, textarea',
  ) ?? null;

/**
 * Counts the text in the surrounding form field, and tells screen readers how much more the user
 * can enter.
 *
 * @attr title - the text for screen readers. The element sets it
 */
@customElement('zrt-charcount')
export class ZrtCharCount extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        color: var(--zrt-ink-3);
        font-size: var(--zrt-font-size-small);
        font-variant-numeric: tabular-nums;
        white-space: nowrap;
      }

      .over {
        color: var(--zrt-critical);
        font-weight: 600;
      }
    `,
  ];

  /** The highest number of characters or words. */
  @property({ type: Number }) max?: number;
  /** Counts words instead of characters. */
  @property({ type: Boolean }) words = false;
  /** The text field to count. By default, the one in the surrounding form field. */
  @property({ attribute: false }) target?: TextControl | null;

  /** The visible text, such as "12/100". */
  @state() count = '';

  private length = 0;
  private bound?: AbortController;
  private readonly texts = new ElementTexts(this, texts);

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.unbind();
  }

  private unbind() {
    this.bound?.abort();
    this.bound = undefined;
  }

  protected override willUpdate(changes: PropertyValues<this>): void {
    if (changes.has('target')) this.unbind();
    this.target ??= closestTextInput(this);
    if (this.target && !this.bound) this.bind(this.target);
    this.updateCount();
  }

  private bind(control: TextControl) {
    this.bound = new AbortController();
    followValue(control, () => this.requestUpdate(), this.bound.signal);
  }

  private updateCount() {
    const { messages } = this.texts.current;
    const value = this.target?.value ?? '';
    const unit = this.words ? messages.words : messages.characters;
    this.length = this.words ? (value.match(/[\w']+/g)?.length ?? 0) : value.length;
    this.count = this.max ? `${this.length}/${this.max}` : String(this.length);
    this.title = this.max
      ? `${this.max - this.length} ${unit} ${messages.remaining}`
      : `${this.length} ${unit}`;
  }

  protected override render() {
    const isOver = !!this.max && this.length > this.max;
    return html`
      <span class=${isOver ? 'over' : ''} aria-hidden="true">${this.count}</span>
      <span class="sr-only" aria-live="polite">${this.title}</span>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-charcount': ZrtCharCount;
  }
}
