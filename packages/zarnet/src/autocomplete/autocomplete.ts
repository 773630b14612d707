import { css, html, LitElement } from 'lit';
import { customElement, property, query, state } from 'lit/decorators.js';
import { ancestors, closest } from '../component-utils/tree';
import { disabled } from '../component-utils/visibility';
import { elementStyles } from '../element-styles/element-styles';
import { FloatingPanel, floatingStyles } from '../floating/floating';
import { ElementTexts } from '../locale-utils/locale-utils';

const texts = {
  en: { aria: { suggestions: 'Suggestions are shown. Press the down arrow to reach them.' } },
  es: {
    aria: {
      suggestions: 'Se muestran sugerencias. Presione la flecha hacia abajo para llegar a ellas.',
    },
  },
};

/**
 * A text input with suggestions below it. The page updates them while the user types. After a
 * choice, the page fires a `dismiss` event on the chosen suggestion to close the list.
 *
 * @attr aria-disabled - true to show no suggestions
 * @slot - the text input, or the container around it
 * @slot overlay - one element with the suggestions and their behaviours. If it is empty, the panel is hidden
 * @csspart overlay - the panel
 */
@customElement('zrt-autocomplete')
export class ZrtAutocomplete extends LitElement {
  static override styles = [
    elementStyles,
    floatingStyles,
    css`
      :host {
        display: block;
      }

      /* The surrounding input container has the frame. */
      .framed::slotted(input) {
        appearance: none;
        display: block;
        width: 100%;
        margin: -8px 0;
        padding: 8px 0;
        border: 0;
        outline: none;
        background: none;
        color: inherit;
        font: inherit;
      }

      /* The input container removes the focus ring of the input. The suggestions need it. */
      [part='overlay'] {
        --zrt-focus-edge: 1px solid var(--zrt-brand);
        --zrt-focus-ring: 0 0 0 3px color-mix(in srgb, var(--zrt-brand) 18%, transparent);
      }

      .empty {
        visibility: hidden;
      }

      ::slotted([slot='overlay']) {
        max-height: calc(min(360px, var(--max-clipped-height)) - 10px);
        overflow-y: auto;
      }
    `,
  ];

  @property({ type: Boolean, reflect: true }) open = false;

  @state() private empty = true;
  @query('[part=overlay]') private readonly panel!: HTMLElement;
  @query('slot[name=overlay]') private readonly slotted!: HTMLSlotElement;

  private readonly texts = new ElementTexts(this, texts);
  private readonly floating = new FloatingPanel(this, {
    anchor: () => this.anchor,
    panel: () => this.panel,
    position: () => ({ offset: 4 }),
  });
  private readonly sizes = new ResizeObserver(([entry]) => {
    this.empty = entry!.contentRect.height === 0;
  });

  constructor() {
    super();
    this.addEventListener('zrtEventTrigger', this.openOnClick);
    this.addEventListener('input', this.openOnInput);
    this.addEventListener('keydown', this.handleArrowDown);
  }

  private get input() {
    return this.querySelector<HTMLInputElement>('input');
  }

  /**
   * The element that the list is placed below: the frame around the input, or else the input
   * itself.
   */
  private get anchor() {
    const { input } = this;
    if (!input) return null;
    const frame = ancestors(input).find((element) => element.matches('[part~="input"]'));
    return (frame as HTMLElement | undefined) ?? input;
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.sizes.disconnect();
  }

  protected override updated(): void {
    if (this.open) this.panel.style.minWidth = `${this.anchor?.offsetWidth}px`;
  }

  protected override render() {
    const framed = closest(this, 'zrt-input-container') !== null;
    const hasSuggestions = this.open && !this.empty;
    return html`
      <slot class=${framed ? 'framed' : ''}></slot>
      <div part="overlay" class=${this.empty ? 'empty' : ''} tabindex="-1" data-focus-boundary hidden>
        <slot name="overlay" @slotchange=${this.observeSize}></slot>
      </div>
      <span class="sr-only" role="status">${hasSuggestions ? this.texts.current.aria.suggestions : ''}</span>
    `;
  }

  private observeSize() {
    this.sizes.disconnect();
    for (const element of this.slotted.assignedElements()) this.sizes.observe(element);
  }

  private show() {
    if (!disabled(this)) this.open = true;
  }

  /**
   * A click on the input opens the suggestions but never closes them, because it may only move the
   * cursor.
   */
  private openOnClick(event: HTMLElementEventMap['zrtEventTrigger']) {
    if (event.detail.from !== this.input) return;
    event.preventDefault();
    event.stopPropagation();
    if (!this.floating.isClosing) this.show();
  }

  private openOnInput({ target }: Event) {
    if (target === this.input) this.show();
  }

  private handleArrowDown(event: KeyboardEvent) {
    if (event.key !== 'ArrowDown' || event.target !== this.input || disabled(this)) return;
    event.preventDefault();
    // Moves the focus only if suggestions are visible.
    if (this.open && !this.empty) void this.floating.enter();
    else this.show();
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-autocomplete': ZrtAutocomplete;
  }
}
