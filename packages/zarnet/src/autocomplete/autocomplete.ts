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
 * A text input with suggestions below it. The page fills them in as the person types, and closes
 * them after a choice by a `dismiss` event from the chosen one.
 *
 * @attr aria-disabled - nothing is suggested
 * @slot - the text input, or the container around it
 * @slot overlay - one element with the suggestions and their behaviours; while it is empty, nothing shows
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

      /* The container around it draws the frame. */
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

      /* The container takes the ring from its control, which its frame shows; the suggestions need theirs. */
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
    this.addEventListener('zrtEventTrigger', this.respond);
    this.addEventListener('input', this.write);
    this.addEventListener('keydown', this.reach);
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
    return (
      input &&
      ((ancestors(input).find((element) => element.matches('[part~="input"]')) as
        | HTMLElement
        | undefined) ??
        input)
    );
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
    return html`
      <slot class=${framed ? 'framed' : ''}></slot>
      <div part="overlay" class=${this.empty ? 'empty' : ''} tabindex="-1" data-focus-boundary hidden>
        <slot name="overlay" @slotchange=${this.watch}></slot>
      </div>
      <span class="sr-only" role="status">${this.open && !this.empty ? this.texts.current.aria.suggestions : ''}</span>
    `;
  }

  private watch() {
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
  private respond(event: HTMLElementEventMap['zrtEventTrigger']) {
    if (event.detail.from !== this.input) return;
    event.preventDefault();
    event.stopPropagation();
    if (!this.floating.closing) this.show();
  }

  private write({ target }: Event) {
    if (target === this.input) this.show();
  }

  private reach(event: KeyboardEvent) {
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
