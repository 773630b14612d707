import { html, LitElement, nothing } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { setDefaultAttribute } from '../component-utils/attributes';
import { disabled } from '../component-utils/visibility';
import { boxlessStyles } from '../element-styles/element-styles';
import {
  type Alignment,
  FloatingPanel,
  floatingStyles,
  type Placement,
  triggerIn,
} from '../floating/floating';
import { glyph, lineDrawing } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import { tooltipStyles } from './tooltip.styles';

const texts = {
  en: { aria: { trigger: 'More information' } },
  es: { aria: { trigger: 'Más información' } },
};

const InfoGlyph = lineDrawing('<circle cx="10" cy="10" r="7.5"/><path d="M10 9.5V14M10 6.5v.01"/>');
/**
 * How long the pointer must be on the trigger before the tooltip opens, and away from it before it
 * closes, in milliseconds.
 */
const HOVER_DELAY = { open: 250, close: 150 };
const controls = 'a, button, zrt-button, [role="button"]';

/**
 * A short text that is shown next to a control while the control has the pointer or the focus.
 *
 * @slot trigger - the control. By default, the tooltip has its own button
 * @slot - the text
 * @csspart overlay - the box around the text
 * @csspart arrow - the arrow that points to the control
 * @csspart trigger - the tooltip's own button
 */
@customElement('zrt-tooltip')
export class ZrtTooltip extends LitElement {
  static override styles = [boxlessStyles, floatingStyles, tooltipStyles];

  @property() placement: Placement = 'above';
  /**
   * The edges that are aligned with the trigger: "flush" for the start, "center" for the middle,
   * "end" for the end.
   */
  @property() alignment: Alignment = 'center';
  /** The size of the arrow in pixels. With 0 there is no arrow. */
  @property({ type: Number, attribute: 'beak-size' }) beakSize = 8;
  @property({ type: Boolean, reflect: true }) open = false;

  @query('slot[name=trigger]') private readonly triggerSlot!: HTMLSlotElement | null;
  @query('slot:not([name])') private readonly textSlot!: HTMLSlotElement | null;
  @query('button') private readonly ownTrigger!: HTMLElement | null;
  @query('[part=overlay]') private readonly panel!: HTMLElement | null;
  @query('[part=arrow]') private readonly arrow!: HTMLElement | null;
  private readonly texts = new ElementTexts(this, texts);
  private timer = 0;
  /**
   * The control that contains the tooltip, such as the button of a row. The tooltip opens when it
   * gets the focus, and needs no tab stop of its own.
   */
  private enclosingControl: Element | undefined;
  private readonly onFocusChange = (event: Event) => {
    if (event.type === 'focusout') this.setOpen(false);
    else if ((event.composedPath()[0] as Element).matches(':focus-visible')) this.setOpen(true);
  };

  private readonly floating = new FloatingPanel(this, {
    anchor: () => this.trigger,
    panel: () => this.panel,
    arrow: () => this.arrow,
    position: () => ({
      placement: this.placement,
      alignment: this.alignment,
      offset: 4 + this.beakSize / 2,
    }),
  });

  constructor() {
    super();
    this.addEventListener('pointerenter', ({ pointerType }) => {
      if (pointerType !== 'touch') this.setOpen(true, HOVER_DELAY.open);
    });
    this.addEventListener('pointerleave', ({ pointerType }) => {
      if (pointerType !== 'touch') this.setOpen(false, HOVER_DELAY.close);
    });
    this.addEventListener('focusin', this.onFocusChange);
    this.addEventListener('focusout', this.onFocusChange);
    this.addEventListener('click', (event) => {
      // On touch screens, a tap opens the tooltip, because there is no hover. With a mouse, the
      // click is left to the control.
      if (event.pointerType === 'touch') this.setOpen(!this.open);
      else if (!this.slottedTrigger) this.setOpen(true);
    });
    // Lets a trigger element open the tooltip.
    this.addEventListener('zrtEventTrigger', this.floating.onTriggerEvent);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    this.enclosingControl = this.parentElement?.closest(controls) ?? undefined;
    this.enclosingControl?.addEventListener('focusin', this.onFocusChange);
    this.enclosingControl?.addEventListener('focusout', this.onFocusChange);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    clearTimeout(this.timer);
    this.enclosingControl?.removeEventListener('focusin', this.onFocusChange);
    this.enclosingControl?.removeEventListener('focusout', this.onFocusChange);
  }

  protected override updated(): void {
    const { slottedTrigger } = this;
    if (!slottedTrigger) return;
    // Makes the trigger focusable. Otherwise keyboard users couldn't open the tooltip.
    if (!this.enclosingControl && slottedTrigger.tabIndex < 0 && !disabled(slottedTrigger))
      setDefaultAttribute(slottedTrigger, 'tabindex', '0');
    const text = this.text;
    if (!slottedTrigger.hasAttribute('aria-describedby') && slottedTrigger.ariaDescription !== text)
      slottedTrigger.ariaDescription = text;
  }

  protected override render() {
    const refresh = () => this.requestUpdate();
    return html`
      <slot name="trigger" @slotchange=${refresh}>
        <button type="button" part="trigger" aria-label=${this.texts.current.aria.trigger} aria-describedby="tip">${glyph(InfoGlyph)}</button>
      </slot>
      <div part="overlay" id="tip" role="tooltip" style="--beak-size: ${this.beakSize}px" hidden>
        <div part="content"><slot @slotchange=${refresh}></slot></div>
        ${this.beakSize > 0 ? html`<div part="arrow"></div>` : nothing}
      </div>
    `;
  }

  private get slottedTrigger() {
    return triggerIn(this.triggerSlot);
  }

  private get trigger() {
    return this.slottedTrigger ?? this.ownTrigger;
  }

  private get text() {
    const nodes = this.textSlot?.assignedNodes({ flatten: true }) ?? [];
    return nodes
      .map((node) => node.textContent)
      .join(' ')
      .replace(/\s+/g, ' ')
      .trim();
  }

  private setOpen(open: boolean, delay = 0) {
    clearTimeout(this.timer);
    if (delay === 0) this.open = open;
    else this.timer = window.setTimeout(() => this.setOpen(open), delay);
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-tooltip': ZrtTooltip;
  }
}
