import { css, html, LitElement } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { boxlessStyles } from '../element-styles/element-styles';
import {
  type Alignment,
  FloatingPanel,
  floatingStyles,
  type Placement,
  setARIARelationship,
  triggerIn,
} from '../floating/floating';
import '../focus-context/focus-context';
import { emit } from '../runtime/runtime';

/**
 * Shows a panel next to its trigger, above the rest of the page. Trigger behaviours inside it open
 * and close it.
 *
 * @fires zrtEventOverlayShow - the panel was opened
 * @fires zrtEventOverlayHide - the panel was closed
 * @slot trigger - the control next to the panel
 * @slot overlay - one element with the content of the panel. It scrolls if there isn't enough space
 * @csspart overlay - the panel
 * @csspart arrow - the arrow that points to the trigger
 */
@customElement('zrt-overlay')
export class ZrtOverlay extends LitElement {
  static override styles = [
    boxlessStyles,
    floatingStyles,
    css`
      ::slotted([slot='overlay']) {
        max-height: calc(var(--max-clipped-height) - 10px);
        overflow-y: auto;
      }
    `,
  ];

  @property() placement: Placement = 'below';
  /**
   * The edges that are aligned with the trigger: "flush" for the start, "center" for the middle,
   * "end" for the end.
   */
  @property() alignment: Alignment = 'flush';
  /** The distance to the trigger in pixels. */
  @property({ type: Number }) offset = 0;
  /** Keeps the focus inside the open panel when the user presses Tab. */
  @property({ type: Boolean, attribute: 'trap-focus' }) trapFocus = false;
  /** Leaves the trigger's ARIA attributes to the page. */
  @property({ type: Boolean, attribute: 'no-aria' }) noAria = false;
  @property({ type: Boolean, reflect: true }) open = false;
  @property({ type: Boolean }) arrow = false;

  @query('slot[name=trigger]') private readonly triggerSlot!: HTMLSlotElement | null;
  @query('slot[name=overlay]') private readonly overlaySlot!: HTMLSlotElement | null;
  @query('[part=overlay]') private readonly container!: HTMLElement;
  @query('[part=arrow]') private readonly arrowElement!: HTMLElement | null;

  private readonly floating = new FloatingPanel(this, {
    anchor: () => this.trigger,
    panel: () => this.overlay && this.container,
    arrow: () => this.arrowElement,
    position: () => this,
    onOpenChange: (open) => emit(this, open ? 'zrtEventOverlayShow' : 'zrtEventOverlayHide'),
  });

  constructor() {
    super();
    this.addEventListener('zrtEventTrigger', this.floating.onTriggerEvent);
  }

  private get trigger() {
    return triggerIn(this.triggerSlot);
  }

  private get overlay() {
    return this.overlaySlot?.assignedElements({ flatten: true })[0];
  }

  protected override updated(): void {
    if (!this.noAria) setARIARelationship(this.trigger, this.overlay, this.open);
  }

  protected override render() {
    const refresh = () => this.requestUpdate();
    return html`
      <zrt-focus-context .target=${this}>
        <slot name="trigger" @slotchange=${refresh}></slot>
        <zrt-focus-context .target=${this.overlay} ?trap=${this.trapFocus}>
          <div part="overlay" tabindex="-1" data-focus-boundary hidden>
            <slot name="overlay" @slotchange=${refresh}></slot>
            ${this.arrow ? html`<div part="arrow"></div>` : ''}
          </div>
        </zrt-focus-context>
      </zrt-focus-context>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-overlay': ZrtOverlay;
  }
  interface HTMLElementEventMap {
    zrtEventOverlayShow: CustomEvent<undefined>;
    zrtEventOverlayHide: CustomEvent<undefined>;
  }
}
